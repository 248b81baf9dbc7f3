import { type Control, type Field, type FieldPath, type FieldValues, get } from 'react-hook-form';

/** What an input needs of a form, whoever keeps it. Keys may hold dots. */
export type FormPort = {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  error(key: string): string | undefined;
  /** Calls back when the value or the error of this key changes; gives the way to stop. */
  listen(key: string, listener: () => void): () => void;
  /** Whether it is being submitted: what is entered meanwhile would be lost. */
  submitting?: { now(): boolean; listen(listener: () => void): () => void };
  /** Takes the input that edits this key, to lead the user to the first field with an error. */
  attach?(key: string, input: Focusable | null): void;
};

export type Focusable = { focus(): void };

// biome-ignore lint/suspicious/noExplicitAny: what a form makes of its values on submit is nothing to its fields.
export type FormControl<Values extends FieldValues> = FormPort | Control<Values, any, any>;

/** The two properties that bind an input to a field of a form. */
export type FieldBinding<Values extends FieldValues> = { control: FormControl<Values>; name: FieldPath<Values> };

const ports = new WeakMap<object, FormPort>();

export function portOf<Values extends FieldValues>(control: FormControl<Values>): FormPort {
  if ('listen' in control) return control;
  const known = ports.get(control);
  if (known) return known;
  const port = portOfHookForm(control as unknown as Control);
  ports.set(control, port);
  return port;
}

/** The form library binds fields with hooks of its own; this binds them from outside, by the same means. */
function portOfHookForm(control: Control): FormPort {
  const inputs = new Map<string, Focusable>();
  /** The library's own types leave it out. */
  const submission = { errors: true, isSubmitting: true };
  const register = (key: string) => {
    const field = control.register(key);
    const input = inputs.get(key);
    // The form writes into what it holds of an input, so it gets a record of its own.
    if (input) (get(control._fields, key) as Field)._f.ref = { name: key, focus: () => input.focus() };
    return field;
  };
  return {
    get: (key) => get(control._formValues, key),
    set: (key, value) => {
      void register(key).onChange({ target: { name: key, value }, type: 'change' });
    },
    error: (key) => control.getFieldState(key).error?.message,
    submitting: {
      now: () => control._formState.isSubmitting,
      listen: (callback) => control._subscribe({ formState: submission, callback }),
    },
    listen: (name, listener) => {
      register(name);
      const callback = () => {
        // A reset forgets its fields.
        if (!get(control._fields, name)) register(name);
        listener();
      };
      return control._subscribe({ name, exact: true, formState: { values: true, errors: true }, callback });
    },
    attach: (key, input) => {
      if (input) inputs.set(key, input);
      else inputs.delete(key);
    },
  };
}
