import type { DialogRows } from '@/components/dialogs/named';

export const homeDialogs = {} satisfies DialogRows;
