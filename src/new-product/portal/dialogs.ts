import type { DialogRows } from '@/components/dialogs/named';

export const portalDialogs = {} satisfies DialogRows;
