import type { Dialogs } from '@/components/dialogs/named';
import { action } from '@/components/dialogs/press';

export type Information = Parameters<Dialogs['PaymentInfoModal']>[0];

export interface ToDrawUp extends Information {
  /** For a sale that doesn't know yet who concludes its contract. */
  findContractor?: () => Promise<number | undefined>;
}

/** Tells the client what to pay, and how. */
export const drawUpInformation = action<ToDrawUp, true>({
  title: 'Informare de plata',
  icon: 'receipt-text',
  ask: async ([{ findContractor, ...information }], { ask }) =>
    ask.dialog('PaymentInfoModal', {
      ...information,
      ...(findContractor && { contractorId: await findContractor() }),
    }),
  reload: false,
});
