// The app requests a package's covers when the user selects the package. Some covers require further details.
import type { Paths } from '../domain';
import { coded, type Texts, valued } from '../lists';

const ticket = {
  code: 'TVLCancellationTotalCostOfTicketTrip',
  name: 'Costul total al biletului/călătoriei',
  isInput: true,
  inputType: 'monetaryamount',
};
const bookingDate = { code: 'TVLBookingDate', name: 'Data rezervării', isInput: true, inputType: 'datetime' };
const agency = { code: 'TVLAgency', name: 'Agenția de turism', isInput: true, inputType: 'string' };
const limit = (name: string, value: string) => ({
  code: `LIMIT_${value}`,
  name,
  value,
  currency: 'EUR',
  isInput: false,
});

const cover = (coverageCode: string, coverageName: string, isMandatory: boolean, ...terms: object[]) => ({
  coverageCode,
  coverageName,
  isMandatory,
  terms: terms.length ? terms : null,
});
const LUGGAGE = cover('LUGGAGE', 'Bagaje', false, limit('Pierdere sau furt', '500'), limit('Întârziere', '150'));
const CANCELLATION = cover('CANCEL', 'Anularea călătoriei', false, limit('Limită', '9000'), ticket, bookingDate);
const MEDICAL = cover('MEDICAL', 'Cheltuieli medicale', true, limit('Limită', '30000'));
const SPORT = cover('SPORT', 'Sporturi de agrement', false);
const STORNO = cover('STORNO', 'Storno', true, ticket, bookingDate, agency);

const PACKAGES: { [code: string]: object[] } = {
  BASIC: [LUGGAGE, MEDICAL],
  COMFORT: [LUGGAGE, MEDICAL, CANCELLATION, SPORT],
  STORNO_S: [SPORT, STORNO],
  // Both covers in this package are optional.
  STORNO_L: [LUGGAGE, SPORT],
};
const toCoverages = (names: Texts) =>
  Object.entries(names).map(([coverageCode, coverageName]) => ({ coverageCode, coverageName }));
const PRODUCTS = [
  {
    productType: 'tvi_ins_dir_ro',
    productName: 'Călătorie după țară',
    coverages: toCoverages({ COMFORT: 'Confort', BASIC: 'De bază' }),
  },
  { productType: 'tvi_ina_dir_ro', productName: 'Călătorii multiple', coverages: toCoverages({ COMFORT: 'Confort' }) },
];

export const paths: Paths = ({ on }) => {
  on('GET', ['getColonnadeTravelUtilsFO', 'getColonnadeTravelUtilsBO'], () => ({
    tripZone: valued({ EU: 'Europa', WW: 'Toată lumea' }),
  }));
  on('GET', ['getColonnadeTravelProductsFO', 'getColonnadeTravelProductsBO'], () => ({ productList: PRODUCTS }));
  on('GET', ['getColonnadeStornoTravelUtilsFO', 'getColonnadeStornoTravelUtilsBO'], () => ({
    packages: coded({ STORNO_S: 'Storno', STORNO_L: 'Storno extins' }),
  }));
  on(
    'POST',
    [
      'getColonnadeTravelPackagesFO',
      'getColonnadeTravelPackagesBO',
      'getColonnadeStornoTravelPackagesFO',
      'getColonnadeStornoTravelPackagesBO',
    ],
    ({ body }) => ({ coverages: PACKAGES[body.packageCode] ?? [] }),
  );
};
