import type { QueryKey } from '@tanstack/react-query';

/** A read of the backend as the source of a form's lists. Both share what has been read. */
export const listsOf = <T>({ queryKey, queryFn }: { queryKey: QueryKey; queryFn?: unknown }) => ({
  key: queryKey,
  read: queryFn as () => Promise<T>,
});
