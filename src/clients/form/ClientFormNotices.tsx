import type { ClientResponse } from '@/api/records/clients';
import { KsAlert } from '@/components/KsAlert';
import type { ColorKey } from '@/theme/themes';
import { lacksDocument } from './clientForm';
import type { PrefillClient } from './clientValues';

interface Props {
  client?: ClientResponse;
  prefill?: PrefillClient;
}

interface Notice {
  when: (props: Props) => boolean | undefined;
  color?: ColorKey;
  message: string;
}

const NOTICES: Notice[] = [
  {
    when: ({ client }) => client?.migrated,
    message: 'Acest client este migrat. Verificati daca datele sunt corecte!',
  },
  {
    when: ({ client }) => client?.status === 'CREATED_BY_CLIENT',
    color: 'orange',
    message:
      'Acest client a fost adăugat prin formularul de semnare documente. Vă rugăm să validați datele introduse de către client, să completați datele lipsă și să salvați modificările.',
  },
  {
    when: ({ client }) => client && lacksDocument(client),
    color: 'orange',
    message:
      'Lipsește numărul pașaportului sau al permisului de ședere. Vă rugăm să îl completați și să salvați modificările.',
  },
  {
    when: ({ prefill }) => prefill?.fromOtherAssistant,
    color: 'orange',
    message:
      'Datele acestui client au fost preluate de la alt asistent. Vă rugăm să validați datele precompletate și să salvați modificările.',
  },
  {
    when: ({ prefill }) => prefill?.fromOnline,
    color: 'orange',
    message:
      'Datele acestei companii au fost preluate din online. Vă rugăm să validați datele precompletate și să salvați modificările.',
  },
];

export const ClientFormNotices = (props: Props) =>
  NOTICES.filter(({ when }) => when(props)).map(({ color, message }) => (
    <KsAlert key={message} title="Atentie" icon="alert" color={color} message={message} />
  ));
