import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import type { HttpError } from '@/api/client';
import { onKsErrorFormatter } from '@/api/errors';
import type { ClientResponse, LegalType } from '@/api/records/clients';
import { useDesk } from '@/components/dialogs/useActions';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { KsAlert } from '@/components/KsAlert';
import { KsDivider } from '@/components/KsDivider';
import { useBrokerConfig } from '@/session/brokerConfig';
import { useNotification } from '@/session/notifications';
import { ScreenNames } from '@/session/screenNames';
import { space } from '@/theme/space';
import { getCustomerName } from '../clientTexts';
import { ClientForm, type ClientFormOptions } from '../form/ClientForm';
import type { PrefillClient } from '../form/clientValues';
import { ClientHeader } from './ClientHeader';
import { ClientSearch } from './ClientSearch';
import { type Host, screenOf } from './finder';
import { OwnerNotice } from './OwnerNotice';
import { RequiredDocuments } from './RequiredDocuments';
import { useFinder } from './useFinder';

export interface ClientResolverProps extends ClientFormOptions {
  legalType: LegalType;
  /** In the front office for whom the user works, if not for himself. */
  behalfAssistantId?: number;
  /** In the back office the owner to start with. */
  assistantId?: number;
  /** The chosen client. The screen keeps what `onUpdate` hands it and gives it back here. */
  initialClient?: ClientResponse;
  onUpdate?: (client: ClientResponse) => void;
  /** The user let go of the client, or of the new one's form. */
  onReset?: () => void;
  /** A new client's data that the screen brings along. */
  insertClient?: PrefillClient;
  productTypeId?: number;
  /** Keeps the user from letting go of the client. */
  lockClientChange?: boolean;
  withClientDataTitle?: boolean;
}

/** Finds a client, takes him over from a colleague or registers him; then shows him. */
export function ClientResolver(props: ClientResolverProps) {
  const { isLoadingOnboardingFlow, onboardingFlow } = useBrokerConfig();
  if (isLoadingOnboardingFlow) return <KsActivityIndicator />;
  // Another kind of person takes another finder.
  return <OpenFinder key={props.legalType} {...props} onboardingFlow={onboardingFlow} />;
}

function OpenFinder({
  legalType,
  behalfAssistantId,
  assistantId,
  initialClient,
  onUpdate,
  onReset,
  insertClient,
  productTypeId,
  lockClientChange = false,
  withClientDataTitle = true,
  onboardingFlow,
  ...options
}: ClientResolverProps & Pick<Host, 'onboardingFlow'>) {
  const desk = useDesk();
  const { showKsNotification } = useNotification();
  const { workingWithPerson = false } = options;
  const isBackOffice = desk.platform === 'BO';
  const exactCifSearch = !isBackOffice && desk.flag('FO_EXACT_CIF_SEARCH');
  const host: Host = {
    platform: desk.platform,
    legalType,
    workingWithPerson,
    onboardingFlow,
    exactCifSearch,
    mayWrite: desk.can('CLIENTS_WRITE'),
    client: initialClient,
  };
  const outside = {
    give: (client: ClientResponse) => onUpdate?.(client),
    forget: () => onReset?.(),
    toast: showKsNotification,
    alert: (error: unknown) => onKsErrorFormatter(error as HttpError),
  };
  const { finder, send } = useFinder(host, outside, isBackOffice ? assistantId : behalfAssistantId);
  useEffect(() => {
    if (insertClient) send({ type: 'insert', prefill: insertClient });
  }, [insertClient, send]);

  const shown = screenOf(finder, initialClient);
  const remove = lockClientChange ? undefined : () => send({ type: 'remove' });
  const owner = initialClient ? initialClient.assistantId : finder.assistant;
  const form = { ...options, legalType, behalfAssistantId, assistantId: isBackOffice ? owner : undefined };

  return (
    <View style={styles.column}>
      {withClientDataTitle && <KsDivider text={initialClient ? 'Detalii client' : 'Identificare client'} />}
      {(shown === 'search' || shown === 'documents') && (
        <ClientSearch finder={finder} send={send} legalType={legalType} desk={desk} exactCifSearch={exactCifSearch} />
      )}
      {shown === 'documents' && finder.signs && (
        <>
          <KsAlert
            icon="alert"
            title="Atentie"
            message="Clientul introdus nu există în sistem. Dacă doriți să îl adăugați, acesta trebuie să completeze documentele necesare."
          />
          <RequiredDocuments
            key={finder.signs}
            legalType={legalType}
            cif={finder.signs}
            productTypeId={productTypeId}
            behalfAssistantId={behalfAssistantId}
            onDocumentStatusRefresh={() => send({ type: 'search', cif: finder.signs! })}
          />
        </>
      )}
      {shown === 'form' && finder.prefill && (
        <>
          <ClientHeader
            name={getCustomerName(finder.prefill)}
            title="Adaugă un nou client"
            cif={finder.prefill.cif}
            onRemove={remove}
          />
          <KsDivider text="Detalii Client" />
          <ClientForm
            key="new"
            {...form}
            prefillClient={finder.prefill}
            onUpdate={(client) => send({ type: 'saved', client, from: finder.prefill })}
          />
        </>
      )}
      {initialClient && (
        <>
          <ClientHeader
            name={getCustomerName(initialClient)}
            cif={initialClient.cif}
            onOpen={() => desk.open({ screen: ScreenNames.CLIENT_DETAILS_SCREEN, params: { id: initialClient.id } })}
            onRemove={remove}
          />
          <OwnerNotice
            client={initialClient}
            desk={desk}
            workingWithPerson={workingWithPerson}
            behalfAssistantId={behalfAssistantId}
            onMoved={(client) => send({ type: 'saved', client })}
          />
          <KsDivider text="Detalii Client" />
          <ClientForm
            key={initialClient.id}
            {...form}
            initialClient={initialClient}
            onUpdate={(client) => send({ type: 'saved', client })}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
