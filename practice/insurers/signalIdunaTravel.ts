import type { Paths } from '../domain';
import { typed, valued } from '../lists';

const TRAVEL = {
  peopleGroup: typed({ FAMILIE: 'Familie', GRUP: 'Grup', FARA: 'Nu face parte dintr-un grup' }),
  travelScope: [
    { type: 'TURISM', name: 'Turism', travelPlan: typed({ EUROPA: 'Europa', LUME: 'Toată lumea' }) },
    { type: 'AFACERI', name: 'Afaceri', travelPlan: typed({ LUME: 'Toată lumea' }) },
  ],
};

/** An example of the data that the app sends to request an offer for this product. */
export const signalTravelRequest = {
  offerDetails: { peopleGroup: 'FARA', travelScope: 'TURISM', travelPlan: 'EUROPA', luggageInsuredAmount: '1000' },
};

/** Returns a sample request for an add-on policy, which extends a travel policy that the client already has. */
export const travelSupportRequest = (travelPolicyStartDate: string, travelPolicyEndDate: string) => ({
  offerDetails: {
    travelPolicyStartDate,
    travelPolicyEndDate,
    destination: 'EU',
    travelPurpose: 'TURISM',
    travelPolicyNumber: '0012345',
  },
});

export const paths: Paths = ({ on }) => {
  on('GET', ['getSignalIdunaTravelUtilsFO', 'getSignalIdunaTravelUtilsBO'], () => TRAVEL);
  on('GET', ['getSignalIdunaTravelSupportFO', 'getSignalIdunaTravelSupportBO'], () => ({
    destination: valued({ EU: 'Europa', WW: 'Toată lumea' }),
    travelPurpose: valued({ TURISM: 'Turism', AFACERI: 'Afaceri' }),
  }));
};
