import { Col } from '@/components/Grid';
import type { FormPort } from '@/components/inputs/formPort';
import { InfiniteSelect, type InfiniteSelectProps } from '@/components/inputs/InfiniteSelect';
import { useField } from '@/components/inputs/useField';
import type { AnyRow, Loose } from './rows';

type Props = Omit<InfiniteSelectProps<Loose>, keyof SearchRow['from']> & {
  row: SearchRow;
  control: FormPort;
  name: string;
  xs: number;
  label: string;
};
type SearchRow = Extract<AnyRow, { kind: 'search' }>;

/** A choice from a search of the backend. The form keeps its value alone; the name is looked up. */
export function SearchField({ row, control, name, xs, ...props }: Props) {
  const { value, error, set } = useField({ control, name });
  const values = (row.many ? value : [value]) as Loose[] | undefined;
  return (
    <Col xs={xs}>
      <InfiniteSelect
        {...row.from}
        {...props}
        value={values?.map((one) => ({ value: one }))}
        multiSelect={row.many}
        error={error}
        clearable={row.clearable}
        onClear={() => set(undefined)}
        onSelection={({ selectedData }) => {
          const chosen = selectedData.map((entry) => entry.value);
          set(row.many ? chosen : chosen[0]);
        }}
      />
    </Col>
  );
}
