import dayjs from 'dayjs';
import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { formatDateTime } from '@/api/dates';

const today = () => formatDateTime(dayjs().startOf('day'));

const onReturn = (tell: () => void) => {
  const listener = AppState.addEventListener('change', tell);
  return () => listener.remove();
};

/**
 * The day that it is now, at its beginning. An app stays open over midnight, and a date taken while drawing would stay
 * that of the first time.
 */
export const useToday = (): string => useSyncExternalStore(onReturn, today);
