import type { DialogRows } from '@/components/dialogs/named';
import { checkoutDialogs } from './checkout/dialogs';
import { manualDialogs } from './manual/dialogs';
import { motorDialogs } from './motor/dialogs';
import { portalDialogs } from './portal/dialogs';

export const newProductDialogs = {
  ...motorDialogs,
  ...checkoutDialogs,
  ...manualDialogs,
  ...portalDialogs,
} satisfies DialogRows;
