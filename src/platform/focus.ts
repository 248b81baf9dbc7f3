import { Keyboard, type View } from 'react-native';

/**
 * Remembers where the keyboard is; gives what leads it back. A phone's lies over half of the screen: it closes for what
 * is opened now, and stays closed.
 */
export function keepFocus(): () => void {
  Keyboard.dismiss();
  return () => undefined;
}

export function focusOn(_view: View | null): void {}

/** Leads the keyboard into the view; gives what leads it back, unless it was taken elsewhere meanwhile. */
export const takeFocus =
  (_view: View | null): (() => void) =>
  () =>
    undefined;

/** Leads the keyboard to the next item of the menu in the view, or to the one before. Gives false without a menu. */
export const stepInMenu = (_view: View | null, _step: 1 | -1): boolean => false;

/** Keeps keyboard and pointer out of what lies under a dialog. */
export function setInert(_view: View | null, _inert: boolean): void {}
