import type { QueryKey } from '@tanstack/react-query';

/** Converts a query to the format of a form's `dictionary`, which loads the form's option lists. */
export const dictionarySource = <T>({ queryKey, queryFn }: { queryKey: QueryKey; queryFn?: unknown }) => ({
  key: queryKey,
  read: queryFn as () => Promise<T>,
});
