import type { DialogRows } from '@/components/dialogs/named';

export const manualDialogs = {} satisfies DialogRows;
