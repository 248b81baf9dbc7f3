import { type RefObject, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { focusOn, keepFocus } from '@/platform/focus';

/** The view that takes the keyboard's focus while `taken` holds, and gives it back. */
export function useTakenFocus(taken: boolean): RefObject<View | null> {
  const view = useRef<View>(null);
  useEffect(() => {
    if (!taken) return;
    const giveBack = keepFocus();
    focusOn(view.current);
    return giveBack;
  }, [taken]);
  return view;
}
