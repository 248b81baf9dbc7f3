import { clientKinds } from './client/clientKinds';
import { comparatorKinds } from './comparators/comparatorKinds';
import type { Kinds } from './frame/kinds';
import { manualKinds } from './manual/manualKinds';
import { motorKinds } from './motor/motorKinds';
import { portalKinds } from './portal/portalKinds';
import { productKinds } from './product/productKinds';

/** The components behind the cards, one line for each folder that has any. Cards that are forms need none. */
export const elementKinds: Kinds = {
  ...clientKinds,
  ...productKinds,
  ...motorKinds,
  ...comparatorKinds,
  ...manualKinds,
  ...portalKinds,
};
