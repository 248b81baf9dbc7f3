import type { FieldValues } from 'react-hook-form';
import { FieldCell, type FieldCellProps } from './FieldCell';
import type { FieldBinding } from './formPort';
import { KsTextInput, type KsTextInputProps } from './KsTextInput';
import { useField } from './useField';

type Props<Values extends FieldValues> = FieldBinding<Values> &
  FieldCellProps &
  Omit<KsTextInputProps, 'value' | 'error'>;

export function KsFormTextInput<Values extends FieldValues>({
  control,
  name,
  xs,
  withGrid,
  onChangeText,
  ...props
}: Props<Values>) {
  const { value, error, isLocked, set, ref } = useField({ control, name });
  const change = (text: string) => {
    onChangeText?.(text);
    set(text);
  };
  return (
    <FieldCell xs={xs} withGrid={withGrid} isLocked={isLocked}>
      <KsTextInput
        ref={ref}
        {...props}
        value={value as KsTextInputProps['value']}
        error={error}
        onChangeText={change}
      />
    </FieldCell>
  );
}
