import type { Kinds } from '../frame/kinds';
import { NewProductDriversElement } from './NewProductDriversElement';
import { NewProductLeasingElement } from './NewProductLeasingElement';
import { NewProductRCAOffersElement } from './NewProductRCAOffersElement';
import { NewProductRCAVendorSelector } from './NewProductRCAVendorSelector';
import { NewProductUserElement } from './NewProductUserElement';
import { NewProductValidityMonthsSelector } from './NewProductValidityMonthsSelector';
import { NewProductVehicleElement } from './NewProductVehicleElement';

export const motorKinds: Kinds = {
  leasing: NewProductLeasingElement,
  user: NewProductUserElement,
  drivers: NewProductDriversElement,
  vehicle: NewProductVehicleElement,
  'rca-validity': NewProductValidityMonthsSelector,
  'vendor-selector': NewProductRCAVendorSelector,
  'rca-offers': NewProductRCAOffersElement,
};
