import { createContext, use } from 'react';
import { useWindowDimensions } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { APPLICATION_HORIZONTAL_PADDING } from './constants';

/** Wider lines are hard to follow. Tables use the whole window. */
const WIDEST_PAGE = 760;

/** How far the content of the screen around keeps from both edges. */
export const Inset = createContext(APPLICATION_HORIZONTAL_PADDING);
export const useInset = () => use(Inset);

/** How far everything keeps from both edges of the window. A phone on its side has its camera or its keys there. */
export function useLeastInset(): number {
  const { left = 0, right = 0 } = use(SafeAreaInsetsContext) ?? {};
  return Math.max(APPLICATION_HORIZONTAL_PADDING, left, right);
}

/** How far forms and texts keep from both edges of the window. */
export function usePageInset(): number {
  const { width } = useWindowDimensions();
  return Math.max(useLeastInset(), (width - WIDEST_PAGE) / 2);
}
