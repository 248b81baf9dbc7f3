import type { ClientResponse, LegalType } from '@/api/records/clients';
import type { Toast } from '@/components/dialogs/press';
import { clientStatusNotification } from '../clientTexts';

interface Saving {
  saved: ClientResponse;
  /** Of the form. */
  legalType: LegalType;
  isNew: boolean;
  withStatusNotifications: boolean;
  /** The representatives of the client that this one was made from stayed behind. */
  repsMissing: boolean;
}

const otherKind = { PF: 'persoană juridică', PJ: 'persoană fizică' };

/** Only one message is seen after a save: the one that asks most of the user. */
export function savedToast({ saved, legalType, isNew, withStatusNotifications, repsMissing }: Saving): Toast {
  if (saved.legalType !== legalType) {
    return {
      title: 'Tip persoană greșit',
      text: `Am găsit un client cu acest identificator, dar acest client este ${otherKind[legalType]}.`,
      type: 'info',
    };
  }
  if (repsMissing) {
    return {
      title: 'Client salvat',
      text: 'Reprezentanții nu au putut fi preluați de la celălalt asistent. Vă rugăm să îi adăugați.',
      type: 'error',
    };
  }
  const notice = withStatusNotifications && clientStatusNotification(saved);
  if (notice) return { title: notice.title, text: notice.description, type: notice.type };
  return isNew
    ? { title: 'Client salvat', text: 'Clientul a fost salvat cu succes.' }
    : { title: 'Client actualizat', text: 'Clientul a fost actualizat cu succes.' };
}
