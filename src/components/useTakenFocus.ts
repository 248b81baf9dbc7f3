import { type RefObject, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { focusOn, giveFocusBack } from '@/platform/focus';

/**
 * Returns a ref for a view. In browsers, the view gets the keyboard focus when `taken` becomes `true`. When `taken`
 * becomes `false`, the focus returns to the previous element.
 */
export function useTakenFocus(taken: boolean): RefObject<View | null> {
  const view = useRef<View>(null);
  useEffect(() => {
    if (!taken) return;
    focusOn(view.current);
    return giveFocusBack;
  }, [taken]);
  return view;
}
