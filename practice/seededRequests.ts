// Creates the requests that are stored with the sample offers. The app reads an offer's request when the user changes
// the offer or renews its policy. The product-specific part is in `insurers`, next to the product's option lists.
import type { UnknownRecord } from '@/api/records/search';
import { caminulMeuRequest } from './insurers/asiromCaminulMeu';
import { asiromMalpraxisRequest } from './insurers/asiromMalpraxis';
import { easyTravelRequest } from './insurers/asiromTravel';
import { eurolifeTravelRequest } from './insurers/eurolifeTravel';
import { eurocasaRequest } from './insurers/generaliEurocasa';
import { generaliTravelRequest } from './insurers/generaliTravel';
import { graweBasicRequest } from './insurers/graweHouse';
import { alexaRequest } from './insurers/groupamaAlexa';
import { groupamaTravelRequest } from './insurers/groupamaTravel';
import { garantAmplusRequest } from './insurers/omniasigGarantAmplus';
import { signalTravelRequest, travelSupportRequest } from './insurers/signalIdunaTravel';
import { uniqaTravelRequest } from './insurers/uniqaTravel';
import type { Row } from './store';

/** The data from which the request for an offer is built. */
type OfferData = Pick<Row<'offers'>, 'createdDate' | 'policyStartDate' | 'policyEndDate'> & {
  client: Row<'clients'>;
  padAlong?: Row<'offers'>;
};

const traveller = ({ cif, firstName, lastName, dateOfBirth }: Row<'clients'>) => {
  return { cnp: cif, firstName, lastName, isResident: true, birthDate: dateOfBirth };
};

/** The part of the request that differs by product. The keys are the products' `vendorProductId`. */
const PRODUCTS: { [vendorProductId: number]: (offerData: OfferData) => UnknownRecord } = {
  25: () => easyTravelRequest,
  27: ({ policyStartDate, policyEndDate }) => generaliTravelRequest(policyStartDate, policyEndDate),
  46: () => groupamaTravelRequest,
  1147: () => signalTravelRequest,
  1244: ({ policyStartDate, policyEndDate }) => travelSupportRequest(policyStartDate, policyEndDate),
  1155: ({ client, createdDate }) => eurolifeTravelRequest([traveller(client)], createdDate),
  1171: () => uniqaTravelRequest,
  22: ({ policyStartDate, client }) => ({
    ...asiromMalpraxisRequest(policyStartDate),
    policyParty: { policyPartyType: 'CONTRACTOR', clientPersonId: client.id },
  }),
  11: () => garantAmplusRequest,
  14: () => caminulMeuRequest,
  29: () => eurocasaRequest,
  47: () => alexaRequest,
  1172: () => graweBasicRequest,
  1145: () => ({ offerDetails: { cesionari: [] } }),
};

/** Adds the details about compulsory home insurance (PAD) that home insurers require. */
function withPad({ offerDetails, ...request }: UnknownRecord, pad?: Row<'offers'>): UnknownRecord {
  const { insuredGoodDetails, ...details } = offerDetails as { insuredGoodDetails: UnknownRecord };
  const period = pad && { padPolicyStartDate: pad.policyStartDate, padPolicyEndDate: pad.policyEndDate };
  const home = { ...insuredGoodDetails, hasPad: 'false', ...period };
  return { ...request, requestPAD: !!pad, offerDetails: { ...details, insuredGoodDetails: home } };
}

/**
 * Returns the request that is stored with an offer, or `undefined` if the product isn't in `PRODUCTS`. A request for
 * motor liability insurance goes to several insurers at once, so it is stored with the order instead.
 */
export function seededRequest(
  { vendorProductId, vendorProductType }: Row<'products'>,
  offerData: OfferData,
): UnknownRecord | undefined {
  const productPart = PRODUCTS[vendorProductId]?.(offerData);
  const { policyStartDate, policyEndDate, client, padAlong } = offerData;
  if (!productPart) return undefined;
  const commonPart = { clientId: client.id, policyStartDate };
  // Homes are insured for whole years, so their requests have no end date.
  return vendorProductType === 'HOUSE'
    ? { ...commonPart, ...withPad(productPart, padAlong) }
    : { ...commonPart, policyEndDate, ...productPart };
}
