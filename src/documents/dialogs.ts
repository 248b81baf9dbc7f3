import type { DialogRows } from '@/components/dialogs/named';
import { lazy } from '@/platform/lazy';

export const documentDialogs = {
  BulkUploadModal: lazy(() => import('./BulkUploadModal')),
} satisfies DialogRows;
