import type { View } from 'react-native';

const elementOf = (view: View | null) => view as unknown as HTMLElement | null;

export function keepFocus(): () => void {
  const held = document.activeElement;
  return () => {
    if (held instanceof HTMLElement && held.isConnected) held.focus({ preventScroll: true });
  };
}

export function focusOn(view: View | null): void {
  const element = elementOf(view);
  if (!element?.contains(document.activeElement)) element?.focus({ preventScroll: true });
}

export function takeFocus(view: View | null): () => void {
  const giveBack = keepFocus();
  focusOn(view);
  return () => {
    const now = document.activeElement;
    if (!now || now === document.body || elementOf(view)?.contains(now)) giveBack();
  };
}

export function stepInMenu(view: View | null, step: 1 | -1): boolean {
  const items = [...(elementOf(view)?.querySelectorAll<HTMLElement>('[role=menuitem][tabindex="0"]') ?? [])];
  items[items.indexOf(document.activeElement as HTMLElement) + step]?.focus();
  return items.length > 0;
}

export function setInert(view: View | null, inert: boolean): void {
  elementOf(view)?.toggleAttribute('inert', inert);
}
