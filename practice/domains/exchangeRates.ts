// The national bank's rates: none is published for a day to come, and a weekend has those of its Friday.
import dayjs from 'dayjs';
import type { Paths } from '../domain';
import { createDice } from '../seeding';

const USUAL_RATES = { EUR: 5.09, USD: 4.4, CHF: 5.43, GBP: 5.85 };

function publishedOn(date: string): string {
  const asked = dayjs(date);
  const daysSinceFriday = [2, 0, 0, 0, 0, 0, 1][asked.day()];
  return asked.subtract(daysSinceFriday, 'day').format('YYYY-MM-DD');
}

/** RON for one unit. A day's rates never change. */
export function ratesOf(date: string): { currency: string; exchangeRate: number; date: string }[] {
  if (!dayjs(date).isValid() || dayjs(date).isAfter(dayjs(), 'day')) return [];
  const published = publishedOn(date);
  const dice = createDice(published);
  return Object.entries(USUAL_RATES).map(([currency, usual]) => ({
    currency,
    exchangeRate: Math.round((usual + dice.between(-300, 300) / 10_000) * 10_000) / 10_000,
    date: published,
  }));
}

export const paths: Paths = ({ on }) => {
  on('GET', 'dailyExchangeRates', ({ query }) => ratesOf(query.date ?? dayjs().format('YYYY-MM-DD')));
};
