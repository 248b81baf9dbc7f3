import type { DialogRows } from '@/components/dialogs/named';

export const ticketDialogs = {} satisfies DialogRows;
