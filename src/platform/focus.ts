import type { View } from 'react-native';

/** Remembers where the keyboard is; gives what leads it back. Phones do it by themselves. */
export const keepFocus = (): (() => void) => () => undefined;

export function focusOn(_view: View | null): void {}

/** Keeps keyboard and pointer out of what lies under a dialog. */
export function setInert(_view: View | null, _inert: boolean): void {}
