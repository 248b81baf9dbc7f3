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
  /** What is being sold. */
  productTypeId?: number;
  /** Ticked when the dialog opens. */
  intialValuesDocumentTypes?: string[];
  defaultSelectAllDocumentTypes?: boolean;
}

interface UploadParams {
  clientId: number;
  documentTypes: OnboardingDocumentType[];
  legalType: LegalType;
  isDntDocument: boolean;
  /** Also told when the dialog was closed meanwhile. */
  onSuccess: () => unknown;
}

interface CompanyParams extends PickParams {
  /** False: the first company that is found is the answer. */
  withConfirmButton?: boolean;
  blockCUIChanges?: boolean;
}
interface IndividualParams extends PickParams {
  /** In place of `initialClient`, to be read. */
  initialClientPersonId?: Id;
  blockCNPChanges?: boolean;
}
interface SelectParams extends PickParams {
  /** In place of `initialClient`, to be read. */
  initialClientId?: Id;
  availableLegalTypeOptions?: LegalType[];
}

declare module '@/components/dialogs/named' {
  interface Dialogs {
    DocumentTypesModal(params: DocumentTypesParams): DocumentTypesChoice;
    UploadOnboardingDocumentsModal(params: UploadParams): void;
    /** Of the three that pick a client, null means none on purpose. */
    ClientCompanyModal(params: CompanyParams): ClientResponse | null;
    ClientIndividualModal(params: IndividualParams): ClientResponse | null;
    ClientSelectModal(params: SelectParams): ClientResponse | null;
    /** One of a policy's people, added, changed or only shown. */
    PartiesFormFieldsModal(params: PartyParams): SavedParty;
    /** To the one client of all the rows. */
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
