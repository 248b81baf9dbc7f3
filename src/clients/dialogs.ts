import { lazy } from 'react';
import type { LegalType, OnboardingDocumentType } from '@/api/records/clients';
import type { DialogRows } from '@/components/dialogs/named';
import type { DocumentTypesChoice } from './documents/documentChoice';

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
}

declare module '@/components/dialogs/named' {
  interface Dialogs {
    DocumentTypesModal(params: DocumentTypesParams): DocumentTypesChoice;
    /** True once something was stored. */
    UploadOnboardingDocumentsModal(params: UploadParams): true;
  }
}

export const clientDialogs = {
  DocumentTypesModal: lazy(() => import('./documents/DocumentTypesModal')),
  UploadOnboardingDocumentsModal: lazy(() => import('./documents/UploadOnboardingDocumentsModal')),
} satisfies DialogRows;
