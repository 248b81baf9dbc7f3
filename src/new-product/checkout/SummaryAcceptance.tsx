/** The client's written acceptance, where the brokerage wants it before it issues. */
export const SummaryAcceptance = () => null;
