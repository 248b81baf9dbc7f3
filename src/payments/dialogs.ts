import type { DialogRows } from '@/components/dialogs/named';

export const paymentDialogs = {} satisfies DialogRows;
