import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '@/api/client';
import type { ClientResponse, CompanyDetails, LegalType } from '@/api/records/clients';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { KsForm } from '@/components/inputs/KsForm';
import { RefusedFields, useFirstRefused } from '@/components/inputs/refusedFields';
import { KsButton } from '@/components/KsButton';
import { useNotification } from '@/session/notifications';
import { space } from '@/theme/space';
import { ClientFormAddress } from '../address/ClientFormAddress';
import { ButtonRow } from '../ButtonRow';
import { findCompanyDetails } from '../companyDetails';
import { ClientFormCompanyFields } from './ClientFormCompanyFields';
import { ClientFormIndividualFields, type IndividualOptions } from './ClientFormIndividualFields';
import { ClientFormNotices } from './ClientFormNotices';
import { type Save, saveOf } from './clientForm';
import { fillGaps, type PrefillClient } from './clientValues';
import { saveClient } from './saveClient';
import { useClientForm } from './useClientForm';

export interface ClientFormOptions extends IndividualOptions {
  /** The person need not be a client. */
  workingWithPerson?: boolean;
  withStatusNotifications?: boolean;
  onEditStateChange?: (editing: boolean) => void;
}

interface Props extends ClientFormOptions {
  legalType: LegalType;
  /** The stored client to show; without one the form starts from the prefill. */
  initialClient?: ClientResponse;
  prefillClient?: PrefillClient;
  behalfAssistantId?: Id;
  assistantId?: Id;
  onUpdate: (saved: ClientResponse) => void;
}

/** Shows a client, and lets those who may write change him or add a new one. */
export function ClientForm({
  legalType,
  initialClient,
  prefillClient,
  behalfAssistantId,
  assistantId,
  workingWithPerson = false,
  withStatusNotifications = false,
  onEditStateChange,
  onUpdate,
  ...options
}: Props) {
  const desk = useDesk();
  const run = useActions(desk);
  const { showKsNotification } = useNotification();
  const { state, send, form } = useClientForm(initialClient, prefillClient);
  const refused = useFirstRefused();
  const [saving, setSaving] = useState(false);
  const { client, prefill } = state;
  const mayWrite = desk.can('CLIENTS_WRITE');
  const editing = state.editing && mayWrite;

  const tell = useEffectEvent((now: boolean) => onEditStateChange?.(now));
  useEffect(() => tell(editing), [editing]);

  const take = (saved: ClientResponse) => {
    send({ type: 'saved', client: saved });
    if (saved.legalType === legalType) onUpdate(saved);
  };
  const store = async (save: Extract<Save, { do: 'create' | 'replace' }>) => {
    setSaving(true);
    const copiedFrom = prefill?.fromOtherAssistant ? prefill.id : undefined;
    const whose = { legalType, behalfAssistantId, assistantId, copiedFrom };
    await run(saveClient, [save], { ...whose, withStatusNotifications, onSaved: take });
    setSaving(false);
  };
  const save = async (isSure = false): Promise<void> => {
    const values = form.read();
    const next = saveOf(state, values, { workingWithPerson, isSure });
    if (next.do === 'refuse') {
      form.refuse(next.errors);
      refused.showFirst();
      showKsNotification({
        title: 'Date incorecte',
        description: 'Formularul contine erori de validare!',
        type: 'error',
      });
    } else if (next.do === 'ask') {
      form.clearErrors();
      const agrees = await desk.ask.confirm({
        title: 'CUI Invalid',
        text: `Câmpul pentru CUI cu valoarea ${values.cif} nu respectă regulile de validare. Sunteți sigur că doriți să adăugați acest client?`,
        yes: 'Adaugă clientul',
        no: 'Renunță',
      });
      if (agrees) await save(true);
    } else {
      form.clearErrors();
      await store(next);
    }
  };
  const fillFromRegistry = (cui: string) =>
    run(findCompanyDetails, [{ cui }], (company: CompanyDetails) => {
      form.update((values) => fillGaps(values, company));
      send({ type: 'edit' });
    });

  const fields = {
    form,
    isEditForm: editing,
    isLoading: saving,
    initialClient: client,
    showIdentifier: !!prefill && !prefill.fromOtherAssistant,
  };
  const canCancel = client && client.status !== 'CREATED_BY_CLIENT';

  return (
    <KsForm onSubmit={() => editing && !saving && save()}>
      <RefusedFields value={refused.fields}>
        <View style={styles.column}>
          <ClientFormNotices client={client} prefill={prefill} />
          {legalType === 'PF' ? (
            <ClientFormIndividualFields {...fields} {...options} />
          ) : (
            <ClientFormCompanyFields {...fields} />
          )}
          <ClientFormAddress
            form={form}
            legalType={legalType}
            isEditForm={editing && !saving}
            mayWrite={mayWrite}
            behalfAssistantId={behalfAssistantId}
            onEdit={() => send({ type: 'edit' })}
          />
          {mayWrite && !editing && (
            <KsButton icon="account-edit" onPress={() => send({ type: 'edit' })}>
              Modifică
            </KsButton>
          )}
          {editing && (
            <ButtonRow>
              <KsButton color="green" icon="content-save" onPress={() => save()}>
                {prefill ? 'Salvează clientul' : 'Salvează modificările'}
              </KsButton>
              <KsButton color="red" icon="close" disabled={saving} onPress={() => send({ type: 'discard' })}>
                {canCancel ? 'Anulează' : 'Resetează'}
              </KsButton>
            </ButtonRow>
          )}
          {mayWrite && client && legalType === 'PJ' && (
            <KsButton icon="search-web" disabled={saving} onPress={() => fillFromRegistry(client.cif)}>
              Caută detaliile companiei în Online
            </KsButton>
          )}
        </View>
      </RefusedFields>
    </KsForm>
  );
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
