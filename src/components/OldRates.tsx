import { formatDateTime } from '@/api/dates';
import { publishedOn, useExchangeCurrencies } from '@/session/exchangeRates';
import { useToday } from '@/session/today';
import { KsText } from './KsText';

/** Tells the user if amounts were converted with an earlier day's exchange rates, for example on a holiday. */
export function OldRates() {
  const today = formatDateTime(useToday(), 'DD/MM/YYYY');
  const day = publishedOn(useExchangeCurrencies().exchangeCurrencies.today);
  if (!day || day === today) return null;
  return <KsText variant="labelSmall" color="outline">{`Calculat la cursul din ${day}, ultimul publicat.`}</KsText>;
}
