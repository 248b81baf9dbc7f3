import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';
import type { OptionPair } from './rca/choosing';

declare module '@/components/dialogs/named' {
  interface Dialogs {
    /** What one insurer of a comparison offers for one period. Answers with the offer that is chosen. */
    GeneratedOffersOptionModal(params: Omit<OptionPair, 'onOfferSelect'> & { title: string }): number;
  }
}

export const orderDialogs = {
  GeneratedOffersOptionModal: lazy(() => import('./rca/GeneratedOffersOptionModal')),
} satisfies DialogRows;
