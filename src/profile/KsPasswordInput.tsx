import type { FieldValues } from 'react-hook-form';
import type { FieldBinding } from '@/components/inputs/formPort';
import { KsFormTextInput } from '@/components/inputs/KsFormTextInput';
import { useField } from '@/components/inputs/useField';
import { PasswordField, type PasswordFieldProps } from './PasswordField';
import { PasswordStrengthChecker } from './PasswordStrengthChecker';

type Props<Values extends FieldValues> = PasswordFieldProps<Values> & {
  /** The user may look at what he types, and sees how strong it is. */
  withStrength?: boolean;
  /** The second input, for the same password again. */
  confirmationProps?: PasswordFieldProps<Values>;
};

export function KsPasswordInput<Values extends FieldValues>({
  withStrength = false,
  confirmationProps,
  ...input
}: Props<Values>) {
  const { disabled, textContentType } = input;
  return (
    <>
      {withStrength ? <PasswordField {...input} /> : <KsFormTextInput {...input} secureTextEntry icon="lock" />}
      {withStrength && <Strength {...input} />}
      {confirmationProps && <PasswordField {...{ disabled, textContentType }} {...confirmationProps} />}
    </>
  );
}

function Strength<Values extends FieldValues>({ control, name }: FieldBinding<Values>) {
  const password = String(useField({ control, name }).value ?? '');
  return password ? <PasswordStrengthChecker password={password} /> : null;
}
