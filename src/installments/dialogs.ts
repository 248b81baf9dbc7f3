import type { DialogRows } from '@/components/dialogs/named';

export const installmentDialogs = {} satisfies DialogRows;
