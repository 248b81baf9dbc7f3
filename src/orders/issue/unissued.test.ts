import type { OfferPayment } from '@/api/records/payments';
import { offerOf, orderOf, policyOn } from '../samples';
import { unissuedOf } from './unissued';

const offers = [offerOf(1, 'HOUSE', 14, { offerPaymentId: 7 }), offerOf(2, 'HOUSE', 11, { offerPaymentId: 8 })];
const order = orderOf('HOUSE', { policies: [policyOn(1)] });
const first: OfferPayment = { id: 7, status: 'CONFIRMED', paymentMethod: { type: 'CardOnline' } };

test.each<[string, Partial<OfferPayment>, number[]]>([
  ['paid by a link, too', {}, [2]],
  ['opened the link of', { status: 'CREATED' }, []],
  ['was to pay, until that was cancelled,', { status: 'CANCELLED' }, []],
  // An insurer may have refused it before the other one was sold.
  ['was to pay in cash', { paymentMethod: { type: 'Cash' } }, []],
])('beside a policy a client %s another offer, which nobody has issued', (_, second, left) => {
  const { failed, payment } = unissuedOf(order, offers, [], [first, { ...first, id: 8, ...second }]);
  expect([failed.map(({ id }) => id), payment?.id]).toEqual([left, left.length ? 8 : 7]);
});

test('of a cancelled payment nothing is left to be issued', () => {
  const unsold = orderOf('HOUSE', { policies: [policyOn(5)] });
  const cancelled = { ...first, status: 'CANCELLED' as const };
  expect(unissuedOf(unsold, offers.slice(0, 1), [], [cancelled]).failed).toEqual([]);
  expect(unissuedOf(unsold, offers.slice(0, 1), [], [first]).failed).toHaveLength(1);
});
