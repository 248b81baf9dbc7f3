import { useIsFocused } from '@react-navigation/native';
import { type DefaultError, type QueryKey, type UseQueryOptions, useQuery } from '@tanstack/react-query';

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
