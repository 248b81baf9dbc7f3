import type { Screen } from '../../sale/screen';

/** For the screens with this card: its people are clients of the assistant for whom the sale is made. */
export const forgetsParties: Screen['settle'] = (c, was) => {
  const isBrought = c.shared.policyParties !== was.shared.policyParties;
  const isPassedOn = c.sale.selectedUser?.id !== was.sale.selectedUser?.id;
  return isPassedOn && !isBrought ? { shared: { policyParties: undefined } } : {};
};
