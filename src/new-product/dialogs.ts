import type { DialogRows } from '@/components/dialogs/named';
import { checkoutDialogs } from './checkout/dialogs';

export const newProductDialogs = {
  ...checkoutDialogs,
} satisfies DialogRows;
