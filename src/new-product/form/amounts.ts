import { formatToLocaleNumber } from '@/api/values';

/** Sums to choose from. */
export const amounts = (sums: readonly number[] | undefined) =>
  sums?.map((sum) => ({ value: String(sum), label: formatToLocaleNumber(sum) }));
