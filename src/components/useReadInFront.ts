import { useIsFocused } from '@react-navigation/native';
import {
  type DefaultError,
  type QueryKey,
  type UseQueryOptions,
  type UseQueryResult,
  useQuery,
} from '@tanstack/react-query';

/**
 * A read of a page that others are opened from. When the user comes back to the page, it is read again in the background:
 * he may have changed there what it shows here.
 */
export function useReadInFront<Data, Shown = Data, Key extends QueryKey = QueryKey>(
  read: UseQueryOptions<Data, DefaultError, Shown, Key>,
) {
  // Holds on to what the page shows while another one is in front: without it, what was typed here would go, too.
  useQuery({ ...read, enabled: false, notifyOnChangeProps: [] });
  return useQuery({ ...read, subscribed: useIsFocused() });
}

/**
 * For what a page can do without: it waits for the first answer alone. Asked for again after a failure, this takes nothing
 * off the screen that is being typed there.
 */
export const isFirstRead = ({ isLoading, isFetchedAfterMount }: UseQueryResult): boolean =>
  isLoading && !isFetchedAfterMount;
