import { useRef, useState } from 'react';
import { View } from 'react-native';
import type { ClientResponse } from '@/api/records/clients';
import { ActionIcon } from '@/components/ActionIcon';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { KsMenu } from '@/components/KsMenu';
import { addToContacts } from './addToContacts';

/** What else can be done with a client, in the header of his page. */
export function ClientActions({ client }: { client: ClientResponse }) {
  const run = useActions(useDesk());
  const anchor = useRef<View>(null);
  const [opened, setOpened] = useState(false);
  return (
    <View ref={anchor}>
      <ActionIcon name="dots-vertical" expanded={opened} onPress={() => setOpened(true)} />
      <KsMenu
        anchor={anchor}
        visible={opened}
        onDismiss={() => setOpened(false)}
        actions={[
          {
            title: 'Adaugă în lista de contacte',
            leadingIcon: 'contacts',
            onPress: () => run(addToContacts, [client]),
          },
        ]}
      />
    </View>
  );
}
