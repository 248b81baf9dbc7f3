import { clientKinds } from './client/clientKinds';
import type { Kinds } from './frame/kinds';

/** The components behind the cards, one line for each product line. Cards that are forms need none. */
export const elementKinds: Kinds = {
  ...clientKinds,
};
