import type { Kinds } from '../frame/kinds';
import { ComparatorOffers } from './ComparatorOffers';
import { ProductTicks } from './ProductTicks';

export const comparatorKinds: Kinds = {
  'vendor-products-selector': ProductTicks,
  'comparator-house-vendor-selector': ProductTicks,
  'comparator-travel-offers': ComparatorOffers,
  'comparator-house-offers': ComparatorOffers,
};
