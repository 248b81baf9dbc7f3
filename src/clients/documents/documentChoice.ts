import type { LegalType, OnboardingDocumentType } from '@/api/records/clients';
import { dntCodeOf } from './onboardingDocuments';

/** The documents that a signing link covers. `productTypesIds` is only used for the needs statement (DNT). */
export interface DocumentTypesChoice {
  documentTypes: string[];
  productTypesIds: number[];
}

interface ProductType {
  id: number;
  name: string;
}

export interface ChoiceOffer {
  documentTypes: OnboardingDocumentType[];
  legalType: LegalType;
  /** Whether the brokerage requires a separate needs statement (DNT) for each product type. */
  dntPerProductFlow: boolean;
  productTypes: ProductType[];
  /** The type of the product being sold. Omitted outside a sale. */
  productTypeId?: number;
}

export function documentOptions(offer: ChoiceOffer): { value: string; label: string }[] {
  const { documentTypes, legalType, dntPerProductFlow, productTypes, productTypeId } = offer;
  const productType = productTypes.find(({ id }) => id === productTypeId);
  const dnt = { value: dntCodeOf(legalType), label: productType ? `DNT - ${productType.name}` : 'DNT' };
  const others = documentTypes.map(({ type, name }) => ({ value: type, label: name }));
  return dntPerProductFlow ? [dnt, ...others] : others;
}

const isDnt = (code: string) => code === 'DNT_PF' || code === 'DNT_PJ';
export const includesDnt = (choice: DocumentTypesChoice) => choice.documentTypes.some(isDnt);

/**
 * During a sale, selecting the needs statement (DNT) also selects the product type being sold. Deselecting the
 * statement clears all product types.
 */
function proposeProduct(choice: DocumentTypesChoice, hadDnt: boolean, productTypeId?: number): DocumentTypesChoice {
  const hasDnt = includesDnt(choice);
  if (hasDnt === hadDnt || !productTypeId) return choice;
  return { ...choice, productTypesIds: hasDnt ? [productTypeId] : [] };
}

/**
 * Returns the initial selection. During a sale, `'all'` selects every document. Outside a sale, the user has to choose
 * the documents, so `'all'` is ignored.
 */
export function initialChoice(offer: ChoiceOffer, preselected: string[] | 'all' = []): DocumentTypesChoice {
  const isPreselected = (code: string) => isDnt(code) || preselected === 'all' || preselected.includes(code);
  if (!offer.productTypeId) return { documentTypes: preselected === 'all' ? [] : preselected, productTypesIds: [] };
  const codes = documentOptions(offer).map(({ value }) => value);
  const choice = { documentTypes: codes.filter(isPreselected), productTypesIds: [] };
  return proposeProduct(choice, false, offer.productTypeId);
}

export function toggleDocument(choice: DocumentTypesChoice, code: string, productTypeId?: number): DocumentTypesChoice {
  const { documentTypes } = choice;
  const next = documentTypes.includes(code)
    ? documentTypes.filter((ticked) => ticked !== code)
    : [...documentTypes, code];
  return proposeProduct({ ...choice, documentTypes: next }, includesDnt(choice), productTypeId);
}

export function isComplete(choice: DocumentTypesChoice, dntPerProductFlow: boolean): boolean {
  const needsProduct = dntPerProductFlow && includesDnt(choice);
  return choice.documentTypes.length > 0 && (!needsProduct || choice.productTypesIds.length > 0);
}

export const choiceToSubmit = (choice: DocumentTypesChoice): DocumentTypesChoice => ({
  documentTypes: choice.documentTypes,
  productTypesIds: includesDnt(choice) ? choice.productTypesIds : [],
});
