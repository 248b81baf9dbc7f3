import type { DialogRows } from '@/components/dialogs/named';

export const motorDialogs = {} satisfies DialogRows;
