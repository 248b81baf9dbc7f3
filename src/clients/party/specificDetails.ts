import type { PartySpecificDetails } from './partyForm';

/** Products with an additional question about each insured person, and the field that stores the answer. */
const DETAILS: { [vendorProductId: number]: keyof PartySpecificDetails | undefined } = {
  46: 'roleGroupama',
  1171: 'isExtremeSportsUniqa',
  1162: 'priceForTraveler',
  1232: 'priceForTraveler',
  1194: 'questionResponseSignal',
};

export const specificDetailOf = (vendorProductId?: number) => DETAILS[vendorProductId ?? 0];

export const GROUPAMA_ROLES = [
  { value: '2', label: 'Sot/Sotie' },
  { value: '3', label: 'Copil' },
];
