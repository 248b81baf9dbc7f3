import type { Dialogs } from '@/components/dialogs/named';
import { action } from '@/components/dialogs/press';

export type Information = Parameters<Dialogs['PaymentInfoModal']>[0];

/** Tells the client what to pay, and how. */
export const drawUpInformation = action<Information, true>({
  title: 'Informare de plata',
  icon: 'receipt-text',
  ask: ([information], { ask }) => ask.dialog('PaymentInfoModal', information),
  reload: false,
});
