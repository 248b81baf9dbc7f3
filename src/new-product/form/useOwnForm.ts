import { useEffect, useState } from 'react';
import { type OpenForm, ownForm } from './open';
import type { AnyForm, Around, Values } from './rows';

/**
 * A form in a home of its own, outside any sale. It opens with `start`, once; what changes around it later mends its
 * values and never replaces them.
 */
export function useOwnForm(form: AnyForm, start: Values, around: Around): OpenForm {
  const [own] = useState(() => ownForm(form, start, around));
  useEffect(() => own.surround(around), [own, around]);
  return own.open;
}
