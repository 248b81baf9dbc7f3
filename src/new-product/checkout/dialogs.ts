import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';

declare module '@/components/dialogs/named' {
  interface Dialogs {
    /** Puts offers of several orders on one payment information. True: there is a new one. */
    OrdersPaymentModal(params: {
      /** One of each order. */
      offerIds: number[];
      /** Whose orders they are. */
      assistantId: number;
      title?: string;
    }): true;
  }
}

export const checkoutDialogs = {
  OrdersPaymentModal: lazy(() => import('./OrdersPaymentModal')),
} satisfies DialogRows;
