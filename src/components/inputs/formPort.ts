import { type Control, type FieldPath, type FieldValues, get } from 'react-hook-form';

/** What an input needs of a form, whoever keeps it. Keys may hold dots. */
export type FormPort = {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  error(key: string): string | undefined;
  /** Calls back when the value or the error of this key changes; gives the way to stop. */
  listen(key: string, listener: () => void): () => void;
};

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
  return {
    get: (key) => get(control._formValues, key),
    set: (key, value) => {
      control.register(key).onChange({ target: { name: key, value }, type: 'change' });
    },
    error: (key) => control.getFieldState(key).error?.message,
    listen: (name, callback) => {
      control.register(name);
      return control._subscribe({ name, exact: true, formState: { values: true, errors: true }, callback });
    },
  };
}
