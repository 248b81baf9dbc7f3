import type { Screen } from '../sale/screen';

/**
 * Empties the list of people on the policy when the user selects another assistant, because each assistant has their
 * own clients. When only the client changes, removes only the previous client from the list.
 */
export const clearPartiesOfOtherAssistant: Screen['settle'] = (c, previous) => {
  const { policyParties } = c.shared;
  if (policyParties !== previous.shared.policyParties) return {};
  if (c.sale.selectedUser?.id !== previous.sale.selectedUser?.id) return { shared: { policyParties: undefined } };
  const previousClientId = previous.client?.id;
  if (!previousClientId || previousClientId === c.client?.id) return {};
  return {
    shared: { policyParties: policyParties?.filter(({ clientPersonId }) => clientPersonId !== previousClientId) },
  };
};
