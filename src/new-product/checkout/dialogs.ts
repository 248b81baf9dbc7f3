import type { DialogRows } from '@/components/dialogs/named';

export const checkoutDialogs = {} satisfies DialogRows;
