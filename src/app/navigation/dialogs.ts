import { clientDialogs } from '@/clients/dialogs';
import { genericDialogs } from '@/components/dialogs/generic';
import type { DialogRows } from '@/components/dialogs/named';
import { documentDialogs } from '@/documents/dialogs';

/** Every named dialog, as its room offers it. */
export const dialogs: DialogRows = { ...genericDialogs, ...documentDialogs, ...clientDialogs };
