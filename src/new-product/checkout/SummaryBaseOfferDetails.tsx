/** The offer itself: insurer, premium, instalments. */
export const SummaryBaseOfferDetails = () => null;
