import { clientDialogs } from '@/clients/dialogs';
import { genericDialogs } from '@/components/dialogs/generic';
import type { AllDialogs } from '@/components/dialogs/named';
import { documentDialogs } from '@/documents/dialogs';

/** Every named dialog, as its room offers it. */
export const dialogs: AllDialogs = { ...genericDialogs, ...documentDialogs, ...clientDialogs };
