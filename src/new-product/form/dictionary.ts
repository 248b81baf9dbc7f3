import { type UseQueryResult, useQueries } from '@tanstack/react-query';
import { productService } from '@/api/services/product';
import type { AnyForm, Asked, Loose, Reading } from './rows';

type Products = typeof productService;
/** Operations that read an insurer's lists, without the "FO" or "BO" at the end of their names. */
type ListName = {
  [Key in keyof Products]: Key extends `get${infer Name}UtilsFO`
    ? `get${Name}UtilsBO` extends keyof Products
      ? `get${Name}Utils`
      : never
    : never;
}[keyof Products];
type Read = (vendorApiVersion?: string) => Promise<Loose>;

/** The lists that the insurer keeps for this product. */
export const utils =
  (name: ListName) =>
  ({ platform, sale }: Asked<unknown>): Reading<Loose> => {
    const version = sale.product?.vendorApiVersion;
    return { key: [name, version], read: () => (productService[`${name}${platform}`] as Read)(version) };
  };

interface Dictionary {
  dict: object;
  isLoading: boolean;
  /** The sources that couldn't be read. */
  failed: { refetch: () => unknown }[];
}

export const readingsOf = (form: AnyForm, asked: Asked<Loose>): Reading<Loose>[] =>
  (form.dictionary ?? []).map((source) => source(asked)).filter((reading) => !!reading);

/** Reads all that a form's lists come from. What is in the cache isn't asked for again. */
export const useDictionary = (readings: Reading<Loose>[]) =>
  useQueries({
    queries: readings.map(({ key, read }) => ({ queryKey: key, queryFn: read, refetchOnMount: false })),
    combine: joined,
  });

const joined = (answers: UseQueryResult<Loose>[]): Dictionary => ({
  dict: Object.assign({}, ...answers.map(({ data }) => data)),
  isLoading: answers.some((answer) => answer.isLoading),
  failed: answers.filter((answer) => answer.isError),
});
