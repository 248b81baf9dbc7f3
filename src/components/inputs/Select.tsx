import { type ReactNode, type Ref, useState } from 'react';
import type { View } from 'react-native';
import { KsModal } from '../dialogs/KsModal';
import { KsTouchableOpacity } from '../KsTouchableOpacity';
import type { FieldFrameProps } from './InputLayout';
import { OptionPicker, type OptionPickerProps } from './OptionPicker';
import { type SelectOption, type SelectValue, selectionOf, selectionText } from './options';
import { SheetField } from './SheetField';

/** The common field props that `Select` and `InfiniteSelect` support. */
export type SelectFrameProps = Pick<
  FieldFrameProps,
  | 'disabled'
  | 'error'
  | 'extraIcons'
  | 'fallbackComponent'
  | 'info'
  | 'infoColor'
  | 'label'
  | 'labelColor'
  | 'required'
  | 'withCopyButton'
>;

export type SelectProps<Option extends SelectOption = SelectOption> = SelectFrameProps &
  Pick<OptionPickerProps<Option>, 'onSearchItem' | 'onSubmitSearchValue'> & {
    items?: readonly Option[];
    value?: SelectValue<Option>;
    multiSelect?: boolean;
    onSelection?: OptionPickerProps<Option>['onSelection'];
    /** `false` hides the label above the field, but not the title of the sheet, which has the same text. */
    withLabel?: boolean;
    placeHolder?: string;
    isLoading?: boolean;
    /** Set this only if the options failed to load. The field then shows an error, and calls `onRetry` when pressed. */
    onRetry?: () => unknown;
    clearable?: boolean;
    onClear?: () => void;
    /** Shown instead of the field. Pressing this element opens the sheet. */
    anchor?: ReactNode;
    withUnknownList?: boolean;
    onClose?: () => void;
    ref?: Ref<View>;
  };

const LOADING_ERROR = { info: 'Lista nu s-a încărcat. Apasă pentru a încerca din nou.', infoColor: 'red' } as const;

/** A dropdown that gets all its options as `items`. See `InfiniteSelect` for options from a backend search. */
export function Select<Option extends SelectOption = SelectOption>({
  items = [],
  value,
  multiSelect = false,
  onSelection,
  label,
  withLabel = true,
  placeHolder,
  disabled = false,
  isLoading = false,
  onRetry,
  clearable = false,
  onClear,
  anchor,
  withUnknownList = false,
  onSearchItem,
  onSubmitSearchValue,
  onClose,
  ref,
  ...frame
}: SelectProps<Option>) {
  const [opened, setOpened] = useState(false);
  const selection = selectionOf(value, items);
  const text = selectionText(selection);
  const canOpen = !disabled && !isLoading && (items.length > 0 || withUnknownList);
  const hasFailed = !!onRetry && !isLoading;
  const open = () => (hasFailed ? onRetry() : setOpened(canOpen));
  const close = () => {
    setOpened(false);
    onClose?.();
  };
  const canClear = clearable && !disabled && selection.length > 0;

  return (
    <>
      {anchor ? (
        <KsTouchableOpacity onPress={open} disabled={disabled}>
          {anchor}
        </KsTouchableOpacity>
      ) : (
        <SheetField
          {...frame}
          {...(hasFailed && LOADING_ERROR)}
          ref={ref}
          label={label}
          withLabel={withLabel}
          value={text}
          placeHolder={placeHolder}
          // Stays enabled until the options have loaded. Before that, the selected value has no label, and a disabled
          // field would show "Nespecificat" (not specified).
          disabled={disabled && !isLoading && !hasFailed}
          loading={isLoading}
          icon="chevron-down"
          onPress={open}
          onClear={canClear ? onClear : undefined}
        />
      )}
      <KsModal visible={opened} title={label} toggleModal={close} withScroll={false}>
        <OptionPicker
          options={items}
          chosen={selection}
          multiSelect={multiSelect}
          withUnknownList={withUnknownList}
          onSearchItem={onSearchItem}
          onSubmitSearchValue={onSubmitSearchValue}
          onClose={close}
          onSelection={(chosen) => {
            onSelection?.(chosen);
            close();
          }}
        />
      </KsModal>
    </>
  );
}
