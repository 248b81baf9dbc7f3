import type { Ref } from 'react';
import type { View } from 'react-native';
import { ActionIcon } from '../ActionIcon';
import { useId } from '../useId';
import { FIELD_ICON_SIZE, type FieldFrameProps, InputLayout } from './InputLayout';
import { SelectComponent } from './SelectComponent';

type Props = Omit<FieldFrameProps, 'onPressIcon'> & {
  value?: string;
  placeHolder?: string;
  /** `false` hides the label. Screen readers still read it out. */
  withLabel?: boolean;
  onPress: () => void;
  /** Clears the field. If set, a trash can replaces `icon`, because a field on a narrow phone has no space for both. */
  onClear?: () => void;
  ref?: Ref<View>;
};

/** A field that opens a sheet when pressed, and shows the value that was selected in the sheet. */
export function SheetField({
  value,
  placeHolder,
  label,
  withLabel = true,
  onPress,
  onClear,
  icon,
  ref,
  ...frame
}: Props) {
  const errorId = useId();
  return (
    <InputLayout
      {...frame}
      errorId={errorId}
      label={withLabel ? label : undefined}
      value={value}
      onPress={onPress}
      icon={onClear ? <ActionIcon name="trash-can" color="red" size={FIELD_ICON_SIZE} onPress={onClear} /> : icon}
    >
      <SelectComponent
        ref={ref}
        value={value}
        placeHolder={placeHolder}
        label={label}
        disabled={frame.disabled}
        required={frame.required}
        error={frame.error}
        errorId={errorId}
        loading={frame.loading}
        onPress={onPress}
      />
    </InputLayout>
  );
}
