import type { ClientResponse } from '@/api/records/clients';
import { Col } from '@/components/Grid';
import { KsTextInput } from '@/components/inputs/KsTextInput';

/** Returns the channels through which the client agreed to be contacted. */
function communicationChannelOf(client: ClientResponse): string {
  const channels = [
    client.communicationChannelAddress && 'ADRESA CORESPONDENTA',
    client.communicationChannelBroker && 'SEDIU BROKER',
    client.communicationChannelEmail && 'EMAIL',
    client.communicationChannelPhoneNo && 'TELEFON',
  ];
  return channels.filter(Boolean).join(',') || 'Nespecificat';
}

export const CommunicationChannel = ({ client }: { client: ClientResponse }) => (
  <Col>
    <KsTextInput label="Canal de Comunicare" value={communicationChannelOf(client)} disabled withCopyButton={false} />
  </Col>
);
