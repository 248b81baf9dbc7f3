import type { Offer } from '@/api/records/offers';
import type { Order } from '@/api/records/orders';
import type { OfferPayment } from '@/api/records/payments';
import { isByHand, paidOffers } from '../orders';
import { paymentIdsOf } from '../reads';
import type { IssueError } from './issue';

/** Whether the payments have to be read: something is missing, or the client may have paid twice. */
export const isInDoubt = (order: Order, offers: Offer[], refused?: IssueError[]): boolean =>
  paymentIdsOf(offers).length > 1 || paidOffers(order, offers, refused).failed.length > 0;

/** What the client has paid and nobody has issued. By links he may have paid several offers, each by itself. */
export function unissuedOf(order: Order, offers: Offer[], refused: IssueError[] = [], payments: OfferPayment[] = []) {
  const first = paidOffers(order, offers, refused);
  const others = payments
    .filter(({ id, status, paymentMethod }) => {
      return id !== first.paymentId && status === 'CONFIRMED' && !isByHand(paymentMethod?.type);
    })
    .map(({ id }) => {
      const own = offers.filter(({ offerPaymentId }) => offerPaymentId === id);
      return paidOffers(order, own, refused);
    });
  const paid = [first, ...others].find(({ failed }) => failed.length) ?? first;
  const payment = payments.find(({ id }) => id === paid.paymentId);
  // Nobody has paid what was cancelled.
  return { ...paid, payment, failed: payment?.status === 'CANCELLED' ? [] : paid.failed };
}
