import type { DialogRows } from '@/components/dialogs/named';

export const reportDialogs = {} satisfies DialogRows;
