import type { View } from 'react-native';

const elementOf = (view: View | null) => view as unknown as HTMLElement | null;

/**
 * Elements that were focused or clicked, newest last. Clicks count too, because some browsers don't focus a clicked
 * button.
 */
let usedElements: HTMLElement[] = [];

function rememberElement({ target }: Event): void {
  const element = (target as Element).closest<HTMLElement>('a, button, input, textarea, [tabindex]');
  if (element) usedElements = [...usedElements.filter((other) => other !== element && other.isConnected), element];
}
for (const kind of ['focusin', 'click']) document.addEventListener(kind, rememberElement, true);

export function giveFocusBack(): void {
  usedElements.findLast((element) => {
    if (element.closest('[inert]')) return false;
    element.focus({ preventScroll: true });
    return element === document.activeElement;
  });
}

export function focusOn(view: View | null): void {
  const element = elementOf(view);
  if (!element?.contains(document.activeElement)) element?.focus({ preventScroll: true });
}

export function stepInMenu(view: View | null, step: 1 | -1): boolean {
  const items = [...(elementOf(view)?.querySelectorAll<HTMLElement>('[role=menuitem][tabindex="0"]') ?? [])];
  items[items.indexOf(document.activeElement as HTMLElement) + step]?.focus();
  return items.length > 0;
}

export function setInert(view: View | null, inert: boolean): void {
  elementOf(view)?.toggleAttribute('inert', inert);
}
