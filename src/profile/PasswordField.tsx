import { type ComponentProps, useState } from 'react';
import type { FieldValues } from 'react-hook-form';
import { KsFormTextInput } from '@/components/inputs/KsFormTextInput';

export type PasswordFieldProps<Values extends FieldValues> = ComponentProps<typeof KsFormTextInput<Values>>;

/** Hides what is typed until the user presses the eye. */
export function PasswordField<Values extends FieldValues>(props: PasswordFieldProps<Values>) {
  const [shown, setShown] = useState(false);
  return (
    <KsFormTextInput
      {...props}
      secureTextEntry={!shown}
      icon={shown ? 'eye' : 'eye-off'}
      onPressIcon={() => setShown(!shown)}
    />
  );
}
