import type { DepositCodeRequest } from '@/api/records/payments';
import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';

/** For whom a deposit code is made, and whether it can be paid by a link. */
export type Recipient = Omit<DepositCodeRequest, 'installmentIds'>;
export type DepositTemplate = { userId: number; amount: number };

declare module '@/components/dialogs/named' {
  interface Dialogs {
    /** `userId`: whose code it is, when that needs no choice. `text` is shown where there is nothing to choose. */
    GenerateDepositCodeModal(params: { userId?: number; mayHaveLink: boolean; text: string }): Recipient;
    GenerateDepositCodeTemplateModal(params: { showUserField: boolean }): DepositTemplate;
  }
}

export const paymentDialogs = {
  GenerateDepositCodeModal: lazy(() => import('./GenerateDepositCodeModal')),
  GenerateDepositCodeTemplateModal: lazy(() => import('./GenerateDepositCodeTemplateModal')),
} satisfies DialogRows;
