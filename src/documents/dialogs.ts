import { lazy } from 'react';
import type { DialogRows } from '@/components/dialogs/named';

export const documentDialogs = {
  BulkUploadModal: lazy(() => import('./BulkUploadModal')),
} satisfies DialogRows;
