/** What can be bought along, and the assistant's fee. */
export const SummaryAdditionalProducts = () => null;
