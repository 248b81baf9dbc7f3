import { formatDateTime } from '@/api/dates';
import { publishedOn, useExchangeCurrencies } from '@/session/exchangeRates';
import { useToday } from '@/session/today';
import { KsText } from './KsText';

/** Beside sums in RON that follow from the day's rates: on a holiday those are of an earlier day. */
export function OldRates() {
  const today = formatDateTime(useToday(), 'DD/MM/YYYY');
  const day = publishedOn(useExchangeCurrencies().exchangeCurrencies.today);
  if (!day || day === today) return null;
  return <KsText variant="labelSmall" color="outline">{`Calculat la cursul din ${day}, ultimul publicat.`}</KsText>;
}
