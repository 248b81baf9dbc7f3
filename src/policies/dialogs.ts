import type { DialogRows } from '@/components/dialogs/named';

export const policyDialogs = {} satisfies DialogRows;
