import type { Id } from '@/api/client';
import type { ClientResponse, LegalType, OnboardingDocumentType } from '@/api/records/clients';
import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';
import type { DocumentTypesChoice } from './documents/documentChoice';
import type { PartyParams, SavedParty } from './party/params';
import type { PickParams } from './pick/params';
import type { Reminder } from './sms/reminders';

interface DocumentTypesParams {
  documentTypes: OnboardingDocumentType[];
  legalType: LegalType;
  /** The type of the product being sold. Omitted outside a sale. */
  productTypeId?: number;
  intialValuesDocumentTypes?: string[];
  defaultSelectAllDocumentTypes?: boolean;
}

interface UploadParams {
  clientId: number;
  documentTypes: OnboardingDocumentType[];
  legalType: LegalType;
  isDntDocument: boolean;
  /** Called after the upload, even if the user has closed the dialog in the meantime. */
  onSuccess: () => unknown;
}

interface CompanyParams extends PickParams {
  /** If `false`, the dialog closes as soon as a company is found, without a button to confirm it. */
  withConfirmButton?: boolean;
  blockCUIChanges?: boolean;
}
interface IndividualParams extends PickParams {
  /** Can be passed instead of `initialClient`. The dialog then loads the client with this id. */
  initialClientPersonId?: Id;
  blockCNPChanges?: boolean;
}
interface SelectParams extends PickParams {
  /** Can be passed instead of `initialClient`. The dialog then loads the client with this id. */
  initialClientId?: Id;
  availableLegalTypeOptions?: LegalType[];
}

declare module '@/components/dialogs/named' {
  interface Dialogs {
    DocumentTypesModal(params: DocumentTypesParams): DocumentTypesChoice;
    UploadOnboardingDocumentsModal(params: UploadParams): void;
    /** The next three dialogs resolve to `null` if the user confirms without having chosen a client. */
    ClientCompanyModal(params: CompanyParams): ClientResponse | null;
    ClientIndividualModal(params: IndividualParams): ClientResponse | null;
    ClientSelectModal(params: SelectParams): ClientResponse | null;
    /** Adds, edits or shows a person or company on a policy, such as the insured. */
    PartiesFormFieldsModal(params: PartyParams): SavedParty;
    /** Sends a text message that reminds one client of due installments or expiring policies. */
    SendCustomSmsModal(params: Reminder): void;
  }
}

export const clientDialogs = {
  DocumentTypesModal: lazy(() => import('./documents/DocumentTypesModal')),
  UploadOnboardingDocumentsModal: lazy(() => import('./documents/UploadOnboardingDocumentsModal')),
  ClientCompanyModal: lazy(() => import('./pick/ClientCompanyModal')),
  ClientIndividualModal: lazy(() => import('./pick/ClientIndividualModal')),
  ClientSelectModal: lazy(() => import('./pick/ClientSelectModal')),
  PartiesFormFieldsModal: lazy(() => import('./party/PartiesFormFieldsModal')),
  SendCustomSmsModal: lazy(() => import('./sms/SendCustomSmsModal')),
} satisfies DialogRows;
