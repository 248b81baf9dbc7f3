/** A document that the backend keeps. */
export type StoredDocument = {
  id: number;
  name: string;
  documentType?: string;
  auditorDetails?: { createdDate?: string; updatedDate?: string };
};

/** A kind of document, in a select. */
export type DocumentTypeEntry = { id: number; name: string; type: string };

/** A proof that a client was told what he buys, for one type of products. */
export type DntDocument = {
  id: number;
  name: string;
  productTypeName?: string;
  signedDate?: string;
  expirationDate?: string;
};

export type CsvImportType = 'ADD_INSTALLMENTS' | 'UPDATE_INSTALLMENTS';
