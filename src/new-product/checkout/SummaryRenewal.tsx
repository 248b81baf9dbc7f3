/** Which policies the new one renews. */
export const SummaryRenewal = () => null;
