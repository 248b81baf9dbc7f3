import { useSyncExternalStore } from 'react';
import type { FieldValues } from 'react-hook-form';
import { type FieldBinding, type Focusable, type FormControl, portOf } from './formPort';

const never = () => () => {};

/** Whether the form is being stored: its fields lock by themselves, and what else is entered there has to wait, too. */
export function useIsSubmitting<Values extends FieldValues>(control: FormControl<Values>): boolean {
  const { submitting } = portOf(control);
  // A moment later: a form that is found incomplete never locks, which would close a phone's keyboard.
  const listen = (listener: () => void) => submitting?.listen(() => setTimeout(listener)) ?? never();
  return useSyncExternalStore(listen, () => !!submitting?.now());
}

/** One field of a form. Only the component that asks is drawn again when its value or error changes. */
export function useField<Values extends FieldValues>({ control, name }: FieldBinding<Values>) {
  const port = portOf(control);
  const listen = (listener: () => void) => port.listen(name, listener);
  const value = useSyncExternalStore(listen, () => port.get(name));
  const error = useSyncExternalStore(listen, () => port.error(name));
  return {
    value,
    error,
    isLocked: useIsSubmitting(control),
    set: (next: unknown) => port.set(name, next),
    /** For the input, so that the form can lead the user to it. */
    ref: (input: Focusable | null) => port.attach?.(name, input),
  };
}
