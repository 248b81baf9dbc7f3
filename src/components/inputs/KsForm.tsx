import { createContext, type PropsWithChildren, use, useRef } from 'react';
import { Platform } from 'react-native';
import { RunningPresses } from '../usePress';

const FormSubmit = createContext<(() => unknown) | undefined>(undefined);

/**
 * In a browser, Enter in any text field inside submits the form, as people expect there. While a press inside still runs,
 * be it another Enter or the button, it does nothing: what was sent isn't sent again.
 */
export function KsForm({ onSubmit, children }: PropsWithChildren<{ onSubmit: () => unknown }>) {
  const running = useRef(0);
  const tell = use(RunningPresses);
  const watch = (change: 1 | -1) => {
    running.current += change;
    tell(change);
  };
  const submit = () => (running.current ? undefined : onSubmit());
  return (
    <RunningPresses value={watch}>
      <FormSubmit value={Platform.OS === 'web' ? submit : undefined}>{children}</FormSubmit>
    </RunningPresses>
  );
}

export const useFormSubmit = () => use(FormSubmit);
