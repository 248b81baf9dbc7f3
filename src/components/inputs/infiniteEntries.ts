import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import type { HttpError } from '@/api/client';
import { onKsErrorFormatter } from '@/api/errors';
import type { FieldType, PageResponse, SearchFilter, SearchRequest, SearchSort } from '@/api/records/search';
import { generateInfiniteSelectLabel, type LabelSpec } from '@/api/values';
import { isSameValue, type OptionValue, type SelectOption } from './options';

/** What a list of the backend needs to become a select. Presets of it are handed to `InfiniteSelect` as properties. */
export type InfiniteSelectConfig<Row> = {
  label: string;
  placeHolder?: string;
  /**
   * Another function is another list, read anew. Only a component keeps one that it makes while drawing: a form's
   * `renderFormComponents` is handed it.
   */
  queryFn: (search: SearchRequest) => Promise<PageResponse<Row>>;
  /** The field, or fields, that name a row. */
  itemLabel: LabelSpec<Row> | LabelSpec<Row>[];
  /** The field that identifies a row. */
  itemValue: keyof Row & string;
  itemFieldType?: FieldType;
  /** Takes the search text as its value; without it there is no search box. */
  searchFilter?: SearchFilter;
  /** What the search box says where rows aren't found by a name. */
  searchHint?: string;
  sorts?: SearchSort[];
};

/** A chosen entry. One that was picked from the list carries its row. */
export type InfiniteEntry<Row = unknown> = SelectOption & { item?: Row };

type GivenEntry<Row> = Omit<InfiniteEntry<Row>, 'label' | 'value'> & { value?: OptionValue | null; label?: string };

/** Entries may come without their label, as records hold them. */
export type InfiniteValue<Row> = readonly (GivenEntry<Row> | null | undefined)[] | null;

export const entryOf = <Row>(row: Row, { itemLabel, itemValue }: InfiniteSelectConfig<Row>): InfiniteEntry<Row> => ({
  label: String(generateInfiniteSelectLabel(itemLabel, row)),
  value: (row[itemValue] as OptionValue) ?? '',
  item: row,
});

const numbers = new WeakMap<object, number>();
let last = 0;
/**
 * By it the cache knows what a list is read with. A function made for one occasion has a number of its own: what it adds
 * to the search, such as whose rows are meant, nobody else can see.
 */
export function numberOf(queryFn: object): number {
  const known = numbers.get(queryFn);
  if (known) return known;
  numbers.set(queryFn, ++last);
  return last;
}

type Props<Row> = InfiniteSelectConfig<Row> & {
  value?: InfiniteValue<Row>;
  /** Entries whose labels are known already. */
  known?: InfiniteEntry<Row>[];
  onInitialize?: (row: Row) => void;
};

const UNKNOWN = 'N/A';

/** The chosen entries with their labels. Those that come without one are looked up together, once. */
export function useInfiniteSelect<Row>(props: Props<Row>) {
  const { value, known = [], onInitialize, ...config } = props;
  const entries = (value ?? [])
    .filter((entry): entry is InfiniteEntry<Row> => !!entry?.value)
    .map((entry) => (entry.label ? entry : (known.find((one) => isSameValue(one.value, entry.value)) ?? entry)));
  const nameless = entries.filter(({ label }) => !label).map((entry) => entry.value);
  const { data, error, isFetching } = useQuery({
    queryKey: ['infinite-select-labels', numberOf(config.queryFn), config.itemValue, nameless],
    queryFn: () => config.queryFn({ filters: [lookupOf(nameless, config)] }),
    enabled: nameless.length > 0,
    staleTime: Number.POSITIVE_INFINITY,
  });
  // Labels that are known stay when they can't be read again.
  const failure = data ? null : error;
  useEffect(() => {
    if (failure) onKsErrorFormatter(failure as HttpError);
  }, [failure]);
  useOnlyRow(data?.content, onInitialize);

  const found = data?.content.map((row) => entryOf(row, config));
  const itemsSelected = entries.map((entry): InfiniteEntry<Row> => {
    if (entry.label) return entry;
    const named = found?.find((other) => isSameValue(other.value, entry.value));
    return { value: entry.value, label: named?.label ?? (found ? UNKNOWN : '') };
  });
  return { itemsSelected, isLoadingGetItemDefault: isFetching };
}

const lookupOf = <Row>(values: OptionValue[], { label, itemValue, itemFieldType }: InfiniteSelectConfig<Row>) =>
  ({
    field_type: itemFieldType,
    key: itemValue,
    accesorKey: itemValue,
    label: `Label for ${label}`,
    operator: 'IN',
    values,
  }) satisfies SearchFilter;

/** Hands over the row of a lookup that found exactly one. */
function useOnlyRow<Row>(rows: Row[] | undefined, onInitialize?: (row: Row) => void) {
  const tell = useEffectEvent((row: Row) => onInitialize?.(row));
  useEffect(() => {
    if (rows?.length === 1) tell(rows[0]);
  }, [rows]);
}
