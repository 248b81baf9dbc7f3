import { formatDateTime } from '@/api/dates';
import type {
  LegalType,
  OnboardingDocument,
  OnboardingDocumentsResponse,
  OnboardingDocumentType,
} from '@/api/records/clients';
import type { ColorKey } from '@/theme/themes';

type DocumentStatus = 'SIGNED' | 'REQUIRED_SIGNATURE' | 'EXPIRED';

export const MapDocumentStatusValueToLabel: Record<DocumentStatus, { label: string; color: ColorKey }> = {
  SIGNED: { label: 'Semnat', color: 'green' },
  REQUIRED_SIGNATURE: { label: 'Nesemnat', color: 'red' },
  EXPIRED: { label: 'Expirat', color: 'red' },
};

type Dates = Pick<OnboardingDocument, 'signedDate' | 'expirationDate'>;

/** Wire dates are local and of one length, so they compare as texts. */
export function getDocumentStatus({ signedDate, expirationDate }: Dates, now = formatDateTime(new Date())) {
  if (expirationDate && expirationDate < now) return 'EXPIRED';
  return signedDate ? 'SIGNED' : 'REQUIRED_SIGNATURE';
}

export const isDocumentExpiredOrUnsigned = (document: Dates) => getDocumentStatus(document) !== 'SIGNED';

/** What a client has to sign: one entry a type, in the order of the types, stored or not yet. */
export function documentsToSign(
  types: OnboardingDocumentType[],
  answer: OnboardingDocumentsResponse,
  clientId: number,
  userId = 0,
): OnboardingDocument[] {
  const stored = answer.clientId === clientId ? answer.onboardingDocuments : [];
  return types.map(({ type, name, subType }) => {
    const known = stored.filter((document) => document.documentType === type);
    // Beside the one that holds may stand those that it has replaced.
    const one = known.find((document) => !isDocumentExpiredOrUnsigned(document)) ?? known[0];
    return one ?? { id: 0, name, documentType: type, documentSubType: subType, clientId, userId };
  });
}

export const dntCodeOf = (legalType: LegalType) => `DNT_${legalType}`;
