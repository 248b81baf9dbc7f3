import { Platform, type TextInputProps } from 'react-native';
import type { Bounds } from './decimal';

type Wishes = Pick<TextInputProps, 'keyboardType' | 'multiline' | 'textContentType'> &
  Pick<Bounds, 'min'> & { uppercase?: boolean };

/** What a password keeper may fill in. Everything else is a client's data, which no browser should offer again. */
const FILLED_IN: Partial<Record<string, TextInputProps['autoComplete']>> = {
  username: 'username',
  emailAddress: 'email',
  password: 'current-password',
  newPassword: 'new-password',
  oneTimeCode: 'one-time-code',
};

/** Phones turn names, streets and codes that they don't know into other words. Only several lines are prose. */
const PLAIN = { autoCorrect: false, spellCheck: false } as const;

/** Phones have no minus beside the digits of a decimal number. */
const WITH_MINUS = Platform.select<TextInputProps>({
  ios: { keyboardType: 'numbers-and-punctuation' },
  android: { keyboardType: 'numeric' },
  default: { inputMode: 'text' },
});

export function keyboardOf({ keyboardType, textContentType, multiline, min = 0, uppercase }: Wishes): TextInputProps {
  if (uppercase) {
    // Android's word suggestions return after the text has been turned to upper case, unless the keyboard has none.
    const plainKeyboard = Platform.OS === 'android' ? 'visible-password' : 'default';
    return { ...PLAIN, keyboardType: plainKeyboard, autoCapitalize: 'characters', autoComplete: 'off' };
  }
  const autoComplete = FILLED_IN[textContentType ?? ''] ?? 'off';
  if (keyboardType === 'numbers-and-punctuation') return { ...PLAIN, ...WITH_MINUS, autoComplete };
  if (keyboardType === 'numeric') {
    return { ...PLAIN, ...(min < 0 ? WITH_MINUS : { inputMode: 'decimal' }), autoComplete };
  }
  const isCode = autoComplete !== 'off' || keyboardType === 'email-address';
  return {
    keyboardType,
    textContentType,
    autoComplete,
    ...(!multiline && PLAIN),
    ...(isCode && { autoCapitalize: 'none' }),
  };
}

type ChangeEvent = Parameters<NonNullable<TextInputProps['onChange']>>[0];

/** A browser moves the caret to the end when another text is put into a field: this puts it in beforehand. */
export function upperCaseInPlace(event: ChangeEvent): void {
  if (Platform.OS !== 'web') return;
  const input = event.target as unknown as HTMLInputElement;
  // A "ß" becomes two letters.
  const caret = input.value.slice(0, input.selectionStart!).toUpperCase().length;
  input.value = input.value.toUpperCase();
  input.setSelectionRange(caret, caret);
}
