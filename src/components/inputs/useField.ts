import { useSyncExternalStore } from 'react';
import type { FieldValues } from 'react-hook-form';
import { type FieldBinding, type Focusable, portOf } from './formPort';

/** One field of a form. Only the component that asks is drawn again when its value or error changes. */
export function useField<Values extends FieldValues>({ control, name }: FieldBinding<Values>) {
  const port = portOf(control);
  const listen = (listener: () => void) => port.listen(name, listener);
  const value = useSyncExternalStore(listen, () => port.get(name));
  const error = useSyncExternalStore(listen, () => port.error(name));
  // A moment later: a form that is found incomplete never locks, which would close a phone's keyboard.
  const listenLate = (listener: () => void) => listen(() => setTimeout(listener));
  const isLocked = useSyncExternalStore(listenLate, () => !!port.isSubmitting?.());
  return {
    value,
    error,
    isLocked,
    set: (next: unknown) => port.set(name, next),
    /** For the input, so that the form can lead the user to it. */
    ref: (input: Focusable | null) => port.attach?.(name, input),
  };
}
