import type { ClientResponse } from '@/api/records/clients';
import { ActionMenu } from '@/components/ActionMenu';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { addToContacts } from './addToContacts';

/** What else can be done with a client, in the header of his page. */
export function ClientActions({ client }: { client: ClientResponse }) {
  const run = useActions(useDesk());
  return (
    <ActionMenu
      actions={[
        {
          title: 'Adaugă în lista de contacte',
          leadingIcon: 'contacts',
          onPress: () => run(addToContacts, [client]),
        },
      ]}
    />
  );
}
