import { useAlike } from '../useAlike';
import { useForm } from './formContext';
import type { Context, Loose } from './rows';

/** A piece of the form around this component, which is drawn again when it differs. `key`: what the piece depends on. */
export function useRead<T>(key: string, read: (v: Loose, c: Context) => T): T {
  const form = useForm();
  return useAlike(
    (tell) => form.listen(key, tell),
    () => read(form.values(), form.context()),
  );
}
