import { clientKinds } from './client/clientKinds';
import { comparatorKinds } from './comparators/comparatorKinds';
import type { Kinds } from './frame/kinds';
import { manualKinds } from './manual/manualKinds';
import { motorKinds } from './motor/motorKinds';
import { portalKinds } from './portal/portalKinds';
import { productKinds } from './product/productKinds';

/** The component of each card, collected from the feature folders. Cards that only show a form have none. */
export const elementKinds: Kinds = {
  ...clientKinds,
  ...productKinds,
  ...motorKinds,
  ...comparatorKinds,
  ...manualKinds,
  ...portalKinds,
};
