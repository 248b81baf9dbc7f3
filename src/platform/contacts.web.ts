import type { Contacts } from './contacts';

/** A browser has no address book. */
export const contacts: Contacts | undefined = undefined;
