import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { formatDateTime } from '@/api/dates';

/** Returns the start of the current day, for event handlers. While rendering, use `useToday`. */
export const today = () => formatDateTime(dayjs().startOf('day'));

/** In ms. The date is checked regularly, because a single timer set to midnight would stop while the device sleeps. */
const CHECK_INTERVAL = 60_000;

function watch(notify: () => void) {
  const listener = AppState.addEventListener('change', notify);
  const timer = setInterval(notify, CHECK_INTERVAL);
  return () => {
    listener.remove();
    clearInterval(timer);
  };
}

/**
 * Returns the start of the current day, and re-renders the component when a new day begins. Calling `today()` while
 * rendering isn't enough: the React Compiler memoizes its result, so the date would never change.
 */
export const useToday = (): string => useSyncExternalStore(watch, today);
