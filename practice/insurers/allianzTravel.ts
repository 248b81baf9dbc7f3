// This insurer sends codes and insured sums as numbers, not as strings.
import type { Paths } from '../domain';

const numbers = (...names: string[]) => names.map((name, index) => ({ code: index + 1, name }));
const sums = (currency: string, ...values: number[]) => ({ values, currency });

const VOIAJ = {
  plans: numbers('Standard', 'Confort'),
  travelScope: numbers('Turism', 'Afaceri', 'Studii'),
  medicalExpensesInsuredValues: sums('EUR', 30000, 50000),
  personalAccidentsInsuredValues: sums('EUR', 5000, 10000),
  luggageInsuredValues: sums('EUR', 500),
  liabilityInsuredValues: sums('RON', 25000, 50000),
  meta: {
    recreationalSportsMessage: 'Schi, snowboard și drumeții, fără competiții.',
    stornoInsuredValueMessage: 'Acoperă sumele plătite pentru o călătorie la care se renunță.',
  },
};

export const paths: Paths = ({ on }) => {
  on('GET', ['getAllianzVoiajUtilsFO', 'getAllianzVoiajUtilsBO'], () => VOIAJ);
  on('GET', ['getAllianzMultitravelUtilsFO', 'getAllianzMultitravelUtilsBO'], () => ({
    plans: numbers('Europa 30 de zile', 'Toată lumea 90 de zile'),
  }));
};
