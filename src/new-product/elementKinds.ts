import { clientKinds } from './client/clientKinds';
import { comparatorKinds } from './comparators/comparatorKinds';
import type { Kinds } from './frame/kinds';
import { houseKinds } from './house/houseKinds';
import { manualKinds } from './manual/manualKinds';
import { motorKinds } from './motor/motorKinds';
import { portalKinds } from './portal/portalKinds';
import { productKinds } from './product/productKinds';

/** The components behind the cards, one line for each product line. Cards that are forms need none. */
export const elementKinds: Kinds = {
  ...clientKinds,
  ...productKinds,
  ...motorKinds,
  ...houseKinds,
  ...comparatorKinds,
  ...manualKinds,
  ...portalKinds,
};
