import type { QueryKey } from '@tanstack/react-query';

/** Converts query options to a source for a form's `dictionary`. The form then shares the query's cache entry. */
export const dictionarySource = <T>({ queryKey, queryFn }: { queryKey: QueryKey; queryFn?: unknown }) => ({
  key: queryKey,
  read: queryFn as () => Promise<T>,
});
