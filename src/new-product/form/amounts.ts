import { formatToLocaleNumber } from '@/api/values';

/** Dropdown options for a list of sums. */
export const amounts = (sums: readonly number[] | undefined) =>
  sums?.map((sum) => ({ value: String(sum), label: formatToLocaleNumber(sum) }));
