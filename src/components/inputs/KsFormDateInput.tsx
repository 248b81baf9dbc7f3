import type { FieldValues } from 'react-hook-form';
import { FieldCell, type FieldCellProps } from './FieldCell';
import type { FieldBinding } from './formPort';
import { KsDateTimePicker, type KsDateTimePickerProps } from './KsDateTimePicker';
import { useField } from './useField';

type Props<Values extends FieldValues> = FieldBinding<Values> &
  FieldCellProps &
  Omit<KsDateTimePickerProps, 'propsValue' | 'onChangeProps' | 'onClear'>;

/** A date field for forms. Stores the date in the backend's format, or `null` when cleared. */
export function KsFormDateInput<Values extends FieldValues>({ control, name, xs, withGrid, ...props }: Props<Values>) {
  const { value, error, isLocked, set, ref } = useField({ control, name });
  return (
    <FieldCell xs={xs} withGrid={withGrid} isLocked={isLocked}>
      <KsDateTimePicker
        ref={ref}
        {...props}
        propsValue={value as KsDateTimePickerProps['propsValue']}
        error={props.error ?? error}
        onChangeProps={set}
        onClear={() => set(null)}
      />
    </FieldCell>
  );
}
