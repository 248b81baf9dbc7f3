import type { DialogRows } from '@/components/dialogs/named';

export const assistantDialogs = {} satisfies DialogRows;
