import type { DialogRows } from '@/components/dialogs/named';

export const goodsDialogs = {} satisfies DialogRows;
