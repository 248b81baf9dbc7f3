import type { VendorProductType } from '@/api/records/products';

/** Maps the app's slug for each type of insurance to the backend's product type. */
export const VENDOR_PRODUCT_TYPE_MAP: { [slug: string]: VendorProductType | 'VIGNETTE' | undefined } = {
  rca: 'RCA',
  locuinte: 'HOUSE',
  pad: 'PAD',
  travel: 'TRAVEL',
  casco: 'CASCO',
  'acc-pers': 'ACC_PERS',
  'road-assist': 'ROAD_ASSIST',
  rot: 'ROT',
  cmr: 'CMR',
  malpraxis: 'MALPRAXIS',
  goods: 'GOODS',
  health: 'HEALTH',
  'comparator-travel': 'TRAVEL',
  'comparator-house': 'HOUSE',
  vignette: 'VIGNETTE',
};
