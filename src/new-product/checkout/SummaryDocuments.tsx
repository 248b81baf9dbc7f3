/** The offer's documents. */
export const SummaryDocuments = () => null;
