import type { View } from 'react-native';

/** Remembers where the keyboard is; gives what leads it back. Phones do it by themselves. */
export const keepFocus = (): (() => void) => () => undefined;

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
