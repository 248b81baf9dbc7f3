import type { View } from 'react-native';

/** Called when a dialog or a screen has closed. In a browser, focuses the last used element that is still there. */
export function giveFocusBack(): void {}

/** In a browser, moves the keyboard focus into the view. */
export function focusOn(_view: View | null): void {}

/** In a browser, focuses the next or previous item of the menu in the view. Returns `false` if there is no menu. */
export const stepInMenu = (_view: View | null, _step: 1 | -1): boolean => false;

/** In a browser, `inert` makes the view ignore keyboard and pointer, for example while a dialog covers it. */
export function setInert(_view: View | null, _inert: boolean): void {}
