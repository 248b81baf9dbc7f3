import type { Kinds } from '../frame/kinds';
import { NewProductGoodElement } from './NewProductGoodElement';
import { NewProductManualVendorElement } from './NewProductManualVendorElement';

export const manualKinds: Kinds = {
  'manual-vendor': NewProductManualVendorElement,
  good: NewProductGoodElement,
};
