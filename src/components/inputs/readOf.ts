import type { UseQueryResult } from '@tanstack/react-query';

/** What a select shows of the read that its options come from: `<Select items={types.data} {...readOf(types)} />`. */
export const readOf = ({ data, isFetching, isError, refetch }: UseQueryResult<unknown>) => ({
  isLoading: isFetching && !data,
  onRetry: isError && !data ? () => refetch() : undefined,
});
