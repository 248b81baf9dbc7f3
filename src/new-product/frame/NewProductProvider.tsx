import { NavigationContext } from '@react-navigation/native';
import { type PropsWithChildren, use, useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { endEditing } from '@/components/editing';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { useStay } from '@/components/stay';
import { showAlert } from '@/platform/alert';
import { useRateOf } from '@/session/exchangeRates';
import type { Context as UserFacts } from '@/session/facts';
import { useFacts } from '@/session/useFacts';
import { followAssistant } from '../sale/assistant';
import type { NewProductStore } from '../sale/record';
import { createSale, type Sale } from '../sale/sale';
import { type SavedSale, savedSale } from '../sale/saved';
import type { Facts, Screen } from '../sale/screen';
import { useAlike } from '../useAlike';
import { lookupsFor } from './lookups';
import { SellingContext } from './selling';
import { WhatIsSold } from './useAvailable';
import { useNewestPerson, useNewestVehicle } from './useNewest';

interface Question {
  title: string;
  message: string;
}
const UNFINISHED: Question = {
  title: 'Ofertă nefinalizată',
  message: 'Am gasit o ofertă nefinalizată în sistem. Doriți să continuați cu aceasta?',
};
const ask = ({ title, message }: Question) =>
  new Promise<boolean>((resolve) =>
    showAlert(title, message, [
      { text: 'Continuă', onPress: () => resolve(true) },
      { text: 'Renunță', style: 'destructive', onPress: () => resolve(false) },
    ]),
  );

type Props = PropsWithChildren<{
  screen: Screen;
  /** Where the user wants to go. */
  newProductTargetState?: Partial<NewProductStore>;
  /** Asks before an unfinished sale is taken over. */
  withQuestion?: boolean;
  questionConfig?: Question;
  /** Without it the sale lives as long as the screen, and the stored one is left alone. */
  withLocalStorageSave?: boolean;
  /** Where it is stored. */
  saved?: SavedSale;
}>;

/** Holds one sale for the screen below it. */
export function NewProductProvider(props: Props) {
  const { screen, newProductTargetState, questionConfig = UNFINISHED, children } = props;
  const { withQuestion = true, withLocalStorageSave = true, saved = savedSale } = props;
  const facts = useSaleFacts();
  const [sale] = useState(() =>
    createSale({
      screen,
      facts: { ...facts, dictionaries: new Map() },
      target: newProductTargetState,
      saved: withLocalStorageSave ? saved : undefined,
      ask: withQuestion ? () => ask(questionConfig) : undefined,
    }),
  );
  useLife(sale);
  useNewestPerson(sale, 'client');
  useNewestPerson(sale, 'user');
  useNewestVehicle(sale);
  useEffect(() => sale.surround(facts), [sale, facts]);
  const isOpen = useAlike(sale.listen, () => sale.now().storageCheckFinished);
  return (
    <SellingContext value={sale}>
      {screen.sells && <WhatIsSold sale={sale} />}
      {isOpen ? children : <KsActivityIndicator />}
    </SellingContext>
  );
}

function useLife(sale: Sale): void {
  const navigation = use(NavigationContext);
  const stay = useStay();
  useEffect(() => {
    sale.open();
    return sale.close;
  }, [sale]);
  useEffect(() => navigation?.addListener('focus', sale.focus), [navigation, sale]);
  useEffect(() => (sale.screen.ownersStay ? undefined : followAssistant(sale, lookupsFor(sale, stay))), [sale, stay]);
  useEffect(() => {
    const listener = AppState.addEventListener('change', (state) => {
      if (state === 'active') return;
      // What is being typed belongs to the sale, too.
      endEditing();
      savedSale.flush();
    });
    return () => listener.remove();
  }, []);
}

/** The cards ask at every key press, and a variable that isn't set is reported each time. */
function remembered(flag: SaleFacts['flag']): SaleFacts['flag'] {
  const known = new Map<string, boolean>();
  return (name) => {
    const value = known.get(name) ?? flag(name);
    known.set(name, value);
    return value;
  };
}

type SaleFacts = Omit<Facts, 'dictionaries' | 'available'>;

/** What surrounds a sale; the same record until something in it differs. */
function useSaleFacts(): SaleFacts {
  const { platform, userId, blocked, can, has, flag }: UserFacts = useFacts();
  const rateOf = useRateOf();
  const rates = { EUR: rateOf('EUR'), USD: rateOf('USD'), CHF: rateOf('CHF') };
  return { platform, userId, blocked, can, has, flag: remembered(flag), rates };
}
