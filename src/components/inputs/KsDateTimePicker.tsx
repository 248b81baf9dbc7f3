import dayjs, { type Dayjs } from 'dayjs';
import { type ReactNode, type Ref, useState } from 'react';
import { Keyboard, type View } from 'react-native';
import { formatDateTime, formatValueFormatToRomanianDates } from '@/api/dates';
import { pressMargin } from '@/theme/space';
import { KsModal } from '../dialogs/KsModal';
import { KsTouchableOpacity } from '../KsTouchableOpacity';
import type { DateLimits } from './Calendar';
import { DatePicker } from './DatePicker';
import type { FieldFrameProps } from './InputLayout';
import { SheetField } from './SheetField';

type GivenDate = Date | string | null | undefined;

export type KsDateTimePickerProps = DateLimits &
  Pick<FieldFrameProps, 'disabled' | 'error' | 'info' | 'infoColor' | 'label' | 'required'> & {
    /** The date shown. The field follows it whenever it changes. */
    propsValue?: GivenDate;
    /** Told the wire text of each date that the user confirms. */
    onChangeProps?: (date: string) => void;
    /** Shown each time it changes to a date. */
    defaultValue?: GivenDate;
    clearable?: boolean;
    onClear?: () => void;
    placeHolder?: string;
    valueFormat?: string;
    /** The picker's title. */
    title?: string;
    /** Replaces the field; a press on it opens the picker. */
    anchor?: ReactNode;
    /** Days alone can be picked. */
    mode?: 'date';
    ref?: Ref<View>;
  };

/** Texts such as "undefined" name no date either. */
const wireTextOf = (date: GivenDate) => formatDateTime(date);

export function KsDateTimePicker({
  propsValue,
  onChangeProps,
  defaultValue,
  clearable = false,
  onClear,
  placeHolder,
  valueFormat = 'DD/MM/YYYY',
  title = 'Selectează data',
  anchor,
  minimumDate,
  maximumDate,
  mode: _,
  ref,
  ...frame
}: KsDateTimePickerProps) {
  const [shown, setShown] = useShownDate(wireTextOf(propsValue), wireTextOf(defaultValue));
  const [opened, setOpened] = useState(false);
  const { disabled = false } = frame;
  const text = formatDateTime(shown, 'DD-MM-YYYY');

  const open = () => setOpened(!disabled);
  const cancel = () => {
    setOpened(false);
    Keyboard.dismiss();
  };
  const confirm = (date: Dayjs) => {
    const picked = formatDateTime(date);
    setOpened(false);
    setShown(picked);
    onChangeProps?.(picked);
  };
  const clear = () => {
    onClear?.();
    setShown('');
  };

  return (
    <>
      {anchor ? (
        <KsTouchableOpacity onPress={open} disabled={disabled} margin={pressMargin(20)}>
          {anchor}
        </KsTouchableOpacity>
      ) : (
        <SheetField
          {...frame}
          ref={ref}
          value={text}
          placeHolder={placeHolder ?? formatValueFormatToRomanianDates(valueFormat)}
          icon="calendar-month-outline"
          onPress={open}
          onClear={clearable && onClear && !disabled && text ? clear : undefined}
        />
      )}
      <KsModal visible={opened} title={title} toggleModal={cancel}>
        <DatePicker
          openedOn={shown ? dayjs(shown) : undefined}
          minimumDate={minimumDate}
          maximumDate={maximumDate}
          onConfirm={confirm}
          onCancel={cancel}
        />
      </KsModal>
    </>
  );
}

/** The date in the field: what the user picked last, or what the screen has given since. */
function useShownDate(value: string, defaultValue: string) {
  const [shown, setShown] = useState(defaultValue || value);
  const [followed, setFollowed] = useState({ value, defaultValue });
  if (followed.value !== value || followed.defaultValue !== defaultValue) {
    setFollowed({ value, defaultValue });
    if (followed.value !== value) setShown(value);
    if (followed.defaultValue !== defaultValue && defaultValue) setShown(defaultValue);
  }
  return [shown, setShown] as const;
}
