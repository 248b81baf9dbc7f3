import { createContext, type PropsWithChildren, useContext } from 'react';
import { Platform } from 'react-native';

const FormSubmit = createContext<(() => unknown) | undefined>(undefined);

/** In a browser, Enter in any text field inside submits the form, as people expect there. */
export function KsForm({ onSubmit, children }: PropsWithChildren<{ onSubmit: () => unknown }>) {
  return <FormSubmit value={Platform.OS === 'web' ? onSubmit : undefined}>{children}</FormSubmit>;
}

export const useFormSubmit = () => useContext(FormSubmit);
