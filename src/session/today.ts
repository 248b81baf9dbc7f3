import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { formatDateTime } from '@/api/dates';

/** While drawing, `useToday` gives it. */
export const today = () => formatDateTime(dayjs().startOf('day'));

/** A timer set to midnight would sleep with the device. */
const LOOK_EVERY = 60_000;

function watch(tell: () => void) {
  const listener = AppState.addEventListener('change', tell);
  const timer = setInterval(tell, LOOK_EVERY);
  return () => {
    listener.remove();
    clearInterval(timer);
  };
}

/**
 * The day that it is now, at its beginning. An app stays open over midnight, and a date taken while drawing would stay
 * that of the first time.
 */
export const useToday = (): string => useSyncExternalStore(watch, today);
