// This insurer sends codes as numbers, not as strings. Only some specializations have an insured sum. If the user
// selects "Altă specializare" (other specialization), the form shows a text field in which to enter it.
import type { Paths } from '../domain';

const ASIROM_MALPRAXIS = {
  currency: ['EUR', 'RON'],
  fransiza: [0, 5, 10],
  profession: [
    {
      value: 1,
      name: 'Medic',
      specialization: [
        { value: 11, name: 'Stomatologie', specialty: false, insuredSum: 20_000 },
        { value: 13, name: 'Cardiologie' },
        { value: 12, name: 'Altă specializare', specialty: true, insuredSum: 0 },
      ],
      operatingAuthorizationType: [
        { value: 0, name: 'Cabinet propriu' },
        { value: 2, name: 'Angajat' },
      ],
    },
    {
      value: 2,
      name: 'Avocat',
      specialization: [],
      operatingAuthorizationType: [{ value: 1, name: 'Barou' }],
    },
  ],
};

/** Returns an example of the data that the app sends to request an offer for this product. */
export const asiromMalpraxisRequest = (retroactiveDate: string) => ({
  vendorProductId: 22,
  offerDetails: {
    currency: 'EUR',
    profession: '1',
    specialization: '11',
    specialty: '',
    showSpecialty: false,
    operatingAuthorizationType: '0',
    periodLimitSum: 20_000,
    eventLimitSum: 20_000,
    fransiza: 5,
    retroactiveDate,
  },
});

export const paths: Paths = ({ on }) => {
  on('GET', 'getAsiromMalpraxisUtils', () => ASIROM_MALPRAXIS);
};
