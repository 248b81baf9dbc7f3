import { useQuery } from '@tanstack/react-query';
import { useEffect } from 'react';
import { clientRead } from '@/clients/clientReads';
import { convertClientResponseToFormValues } from '@/clients/form/clientValues';
import { alike } from '../alike';
import type { Sale } from '../sale/sale';
import { useAlike } from '../useAlike';

/**
 * A person may be changed on his page while he waits in a sale, or since the sale was put away. The sale then takes him
 * as he was last read or saved, unless he is being edited in it.
 */
export function useNewestPerson(sale: Sale, key: 'client' | 'user'): void {
  const held = useAlike(sale.listen, () => sale.now().state.shared?.[key]);
  const platform = sale.context().platform;
  const { data: newest } = useQuery(clientRead(held?.value?.id, platform));
  useEffect(() => {
    const { value: old, isInEditState } = held ?? {};
    if (!newest || !old || isInEditState || newest.id !== old.id || alike(newest, old)) return;
    const [was, is] = [old, newest].map((one) => convertClientResponseToFormValues(one.legalType, one));
    const patch = { [key]: { ...held, value: newest } };
    // Offers were made for what he had entered.
    if (alike(was, is)) sale.put('shared', patch);
    else sale.enter(key, 'shared', patch);
  }, [sale, key, held, newest]);
}
