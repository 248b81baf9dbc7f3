import type { LegalType, OnboardingDocumentType } from '@/api/records/clients';
import { dntCodeOf } from './onboardingDocuments';

/** Which documents a signing link covers, and for which kinds of product the DNT among them. */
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
  /** The brokerage asks for a DNT with every kind of product. */
  dntPerProductFlow: boolean;
  productTypes: ProductType[];
  /** What is being sold. */
  productTypeId?: number;
}

export function documentOptions(offer: ChoiceOffer): { value: string; label: string }[] {
  const { documentTypes, legalType, dntPerProductFlow, productTypes, productTypeId } = offer;
  const sold = productTypes.find(({ id }) => id === productTypeId);
  const dnt = { value: dntCodeOf(legalType), label: sold ? `DNT - ${sold.name}` : 'DNT' };
  const others = documentTypes.map(({ type, name }) => ({ value: type, label: name }));
  return dntPerProductFlow ? [dnt, ...others] : others;
}

const isDnt = (code: string) => code === 'DNT_PF' || code === 'DNT_PJ';
export const withDnt = (choice: DocumentTypesChoice) => choice.documentTypes.some(isDnt);

/** A ticked DNT covers what is being sold, until the user chooses otherwise; without a DNT there is nothing to cover. */
function proposeProduct(choice: DocumentTypesChoice, was: boolean, productTypeId?: number): DocumentTypesChoice {
  const is = withDnt(choice);
  if (is === was || !productTypeId) return choice;
  return { ...choice, productTypesIds: is ? [productTypeId] : [] };
}

/** When it is known what is being sold, the DNT starts ticked, with all documents or those that were `ticked`. */
export function firstChoice(offer: ChoiceOffer, ticked: string[] | 'all' = []): DocumentTypesChoice {
  const isTicked = (code: string) => isDnt(code) || ticked === 'all' || ticked.includes(code);
  if (!offer.productTypeId) return { documentTypes: ticked === 'all' ? [] : ticked, productTypesIds: [] };
  const codes = documentOptions(offer).map(({ value }) => value);
  const choice = { documentTypes: codes.filter(isTicked), productTypesIds: [] };
  return proposeProduct(choice, false, offer.productTypeId);
}

export function toggleDocument(choice: DocumentTypesChoice, code: string, productTypeId?: number): DocumentTypesChoice {
  const { documentTypes } = choice;
  const next = documentTypes.includes(code)
    ? documentTypes.filter((ticked) => ticked !== code)
    : [...documentTypes, code];
  return proposeProduct({ ...choice, documentTypes: next }, withDnt(choice), productTypeId);
}

export function isComplete(choice: DocumentTypesChoice, dntPerProductFlow: boolean): boolean {
  const needsProduct = dntPerProductFlow && withDnt(choice);
  return choice.documentTypes.length > 0 && (!needsProduct || choice.productTypesIds.length > 0);
}

export const submitted = (choice: DocumentTypesChoice): DocumentTypesChoice => ({
  documentTypes: choice.documentTypes,
  productTypesIds: withDnt(choice) ? choice.productTypesIds : [],
});
