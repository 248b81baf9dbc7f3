import type { FieldValues } from 'react-hook-form';
import { FieldCell, type FieldCellProps } from './FieldCell';
import type { FieldBinding } from './formPort';
import { KsCheckBox, type KsCheckBoxProps } from './KsCheckBox';
import { useField } from './useField';

type Props<Values extends FieldValues> = FieldBinding<Values> &
  FieldCellProps &
  Omit<KsCheckBoxProps, 'isChecked' | 'error' | 'onPress'>;

export function KsFormCheckBoxInput<Values extends FieldValues>({
  control,
  name,
  xs,
  withGrid,
  ...props
}: Props<Values>) {
  const { value, error, isLocked, set, ref } = useField({ control, name });
  const isChecked = value === true || value === 1 || value === '1';
  return (
    <FieldCell xs={xs} withGrid={withGrid} isLocked={isLocked}>
      <KsCheckBox ref={ref} {...props} isChecked={isChecked} error={error} onPress={() => set(!isChecked)} />
    </FieldCell>
  );
}
