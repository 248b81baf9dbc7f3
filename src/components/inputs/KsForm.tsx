import { createContext, type PropsWithChildren, use, useRef } from 'react';
import { Platform } from 'react-native';
import { PressCounter } from '../usePress';

const FormSubmit = createContext<(() => unknown) | undefined>(undefined);

/**
 * In browsers, pressing Enter in one of the form's text fields calls `onSubmit`. Enter is ignored while an earlier
 * press in the form is still being handled, so that the form isn't sent twice.
 */
export function KsForm({ onSubmit, children }: PropsWithChildren<{ onSubmit: () => unknown }>) {
  const pendingPresses = useRef(0);
  const countInParent = use(PressCounter);
  const countPress = (change: 1 | -1) => {
    pendingPresses.current += change;
    countInParent(change);
  };
  const submit = () => (pendingPresses.current ? undefined : onSubmit());
  return (
    <PressCounter value={countPress}>
      <FormSubmit value={Platform.OS === 'web' ? submit : undefined}>{children}</FormSubmit>
    </PressCounter>
  );
}

export const useFormSubmit = () => use(FormSubmit);
