import type { FieldValues } from 'react-hook-form';
import { KsFormTextInput } from '@/components/inputs/KsFormTextInput';
import { useField } from '@/components/inputs/useField';
import { PasswordField, type PasswordFieldProps } from './PasswordField';
import { PasswordStrengthChecker } from './PasswordStrengthChecker';

type Props<Values extends FieldValues> = PasswordFieldProps<Values> & {
  /** Told how strong the typed password is, from 0 to 5. The strength is then shown too. */
  onStrengthChange?: (score: number) => void;
  /** The second input, for the same password again. */
  confirmationProps?: PasswordFieldProps<Values>;
};

export function KsPasswordInput<Values extends FieldValues>({
  onStrengthChange,
  confirmationProps,
  ...input
}: Props<Values>) {
  const { disabled, textContentType } = input;
  return (
    <>
      {onStrengthChange ? <PasswordField {...input} /> : <KsFormTextInput {...input} secureTextEntry icon="lock" />}
      {onStrengthChange && <Strength {...input} onStrengthChange={onStrengthChange} />}
      {confirmationProps && <PasswordField {...{ disabled, textContentType }} {...confirmationProps} />}
    </>
  );
}

type StrengthProps<Values extends FieldValues> = Pick<PasswordFieldProps<Values>, 'control' | 'name'> & {
  onStrengthChange: (score: number) => void;
};

function Strength<Values extends FieldValues>({ onStrengthChange, ...binding }: StrengthProps<Values>) {
  const password = String(useField(binding).value ?? '');
  return password ? <PasswordStrengthChecker password={password} onStrengthChange={onStrengthChange} /> : null;
}
