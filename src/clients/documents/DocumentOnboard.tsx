import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Id } from '@/api/client';
import type { LegalType } from '@/api/records/clients';
import type { Action } from '@/components/dialogs/press';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { KsAlert } from '@/components/KsAlert';
import { KsButton } from '@/components/KsButton';
import { KsMenu, type MenuAction } from '@/components/KsMenu';
import { KsSegmentedButtons } from '@/components/KsSegmentedButtons';
import { KsText } from '@/components/KsText';
import { FailedRead } from '@/table/EmptyState';
import { space } from '@/theme/space';
import { clientSigning } from './clientSigning';
import { DocumentOnboardItem } from './DocumentOnboardItem';
import { dntCodeOf } from './onboardingDocuments';
import { previewDocument } from './previewDocument';
import { SignedNotice } from './SignedNotice';
import { copySigningLink, mailSigningLink, type Signing, signNow } from './signingLink';
import { useDocumentOnboardLogic } from './useDocumentOnboardLogic';

interface Props {
  clientId: number;
  legalType: LegalType;
  /** What is being sold, which may need a DNT of its own. */
  productTypeId?: number;
  /** Why nothing can be signed now. */
  disableActionButtonsLabel?: string;
  assistantId?: Id;
  behalfAssistantId?: Id;
  /** Told whether all that has to be signed is. */
  onDocumentsSigned?: (signed: boolean) => void;
  allowDNTNotSigned?: boolean;
}

type Tab = 'client-documents' | 'client-dnts';
const TABS = [
  { value: 'client-documents', label: 'Documente client', icon: 'file-multiple-outline' },
  { value: 'client-dnts', label: 'DNT', icon: 'file-account-outline' },
] as const;

/** What a client has signed and has still to sign, and the ways to have him do it. */
export function DocumentOnboard(props: Props) {
  const { clientId, legalType, productTypeId, disableActionButtonsLabel, allowDNTNotSigned = false } = props;
  const desk = useDesk();
  const run = useActions(desk);
  const { platform, userId } = desk;
  const logic = useDocumentOnboardLogic({ clientId, legalType, productTypeId, platform, userId });
  const { dntPerProductFlow, documents, documentTypes, selected, select, clientStatus } = logic;
  const [alert, setAlert] = useState(false);
  const [isSigning, setSigning] = useState(false);

  const isDntSatisfied = !dntPerProductFlow || allowDNTNotSigned || logic.hasDnt;
  const [tab, setTab] = useTab(isDntSatisfied, clientStatus);
  const tell = useEffectEvent((signed: boolean) => props.onDocumentsSigned?.(signed));
  const isSigned = isDntSatisfied && clientStatus === 'ACTIVE';
  // Until all is read nobody knows, and what a screen stands on must not fall for it.
  const isKnown = !!clientStatus && !logic.isRefreshing;
  useEffect(() => {
    if (isKnown) tell(isSigned);
  }, [isSigned, isKnown]);

  const sign = (action: Action<Signing>) => async () => {
    const signing = clientSigning({
      ...props,
      documentTypes,
      selected: dntPerProductFlow ? [] : selected,
      proposed: selected,
      onChoose: select,
      onLink: () => setAlert(true),
    });
    setSigning(true);
    await run(action, [signing]);
    setSigning(false);
  };
  const upload = async (isDntDocument: boolean) => {
    const params = { clientId, documentTypes, legalType, isDntDocument };
    if (await desk.ask.dialog('UploadOnboardingDocumentsModal', params)) await logic.refresh();
  };

  const canSign = !disableActionButtonsLabel && (dntPerProductFlow || selected.length > 0);
  const allSelected = selected.length === documents.length;
  const signingEntries: MenuAction[] = [
    { title: 'Actualizează status', leadingIcon: 'file-refresh', onPress: logic.refresh },
    { title: 'Completează și semnează', leadingIcon: 'file', disabled: !canSign, onPress: sign(signNow) },
    {
      title: 'Copiază link de semnare',
      leadingIcon: 'content-copy',
      disabled: !canSign,
      onPress: sign(copySigningLink),
    },
    {
      title: 'Trimite pe email link de semnare',
      leadingIcon: 'gmail',
      disabled: !canSign,
      onPress: sign(mailSigningLink),
    },
  ];
  const selectAll: MenuAction = {
    title: allSelected ? 'Deselecteaza tot' : 'Selecteaza tot',
    leadingIcon: allSelected ? 'close' : 'check',
    onPress: () => select(allSelected ? [] : documents.map(({ documentType }) => documentType)),
  };
  const nothingSelected =
    !dntPerProductFlow && !selected.length && 'Te rugam sa selectezi cel putin un document pentru aceste acțiuni';
  const toggle = (type: string) =>
    select(selected.includes(type) ? selected.filter((one) => one !== type) : [...selected, type]);
  const showsDnts = dntPerProductFlow && tab === 'client-dnts';
  const mayUpload = dntPerProductFlow || (platform === 'BO' && desk.can('USERS_WRITE'));

  return (
    <View style={styles.column}>
      {dntPerProductFlow && !!productTypeId && !logic.hasDnt && (
        <KsAlert
          icon="alert-outline"
          title="Atentie"
          message="Nu exista DNT semnat pentru tipul de produs si clientul selectat."
        >
          <KsButton
            color="red"
            icon="download"
            onPress={() => run(previewDocument, [{ clientId, documentType: dntCodeOf(legalType), productTypeId }])}
          >
            Descarca template
          </KsButton>
        </KsAlert>
      )}
      {alert && <SignedNotice color="orange" button="Actualizează status" onClose={() => setAlert(false)} />}
      <QuickActions
        entries={desk.can('CLIENTS_WRITE') ? [...signingEntries, selectAll] : [selectAll]}
        busy={isSigning || logic.isRefreshing}
        disabled={logic.isLoading}
      />
      <Hint text={disableActionButtonsLabel || nothingSelected} />
      {dntPerProductFlow && <KsSegmentedButtons buttons={TABS} value={tab} onValueChange={setTab} />}
      {mayUpload && (
        <KsButton icon="file-upload-outline" onPress={() => upload(showsDnts)}>
          Încarcă document
        </KsButton>
      )}
      {logic.retry && <FailedRead retry={logic.retry} />}
      {logic.isLoading && <KsActivityIndicator />}
      {showsDnts
        ? logic.dntDocuments.map((document) => (
            <DocumentOnboardItem key={document.id} title={`DNT - ${document.productTypeName}`} document={document} />
          ))
        : documents.map((document, index) => (
            <DocumentOnboardItem
              key={document.documentType}
              title={documentTypes[index].name}
              document={document}
              downloadDisabled={!document.auditorDetails}
              selected={selected.includes(document.documentType)}
              onPress={dntPerProductFlow ? undefined : () => toggle(document.documentType)}
            />
          ))}
    </View>
  );
}

/** The tab that asks for attention opens by itself whenever that changes. */
function useTab(isDntSatisfied: boolean, clientStatus: string | undefined) {
  const reason = `${isDntSatisfied} ${clientStatus}`;
  const [chosen, setChosen] = useState<{ tab: Tab; reason: string }>();
  const proposed: Tab = isDntSatisfied ? 'client-documents' : 'client-dnts';
  const tab = chosen?.reason === reason ? chosen.tab : proposed;
  return [tab, (next: Tab) => setChosen({ tab: next, reason })] as const;
}

function QuickActions({ entries, busy, disabled }: { entries: MenuAction[]; busy: boolean; disabled: boolean }) {
  const anchor = useRef<View>(null);
  const [opened, setOpened] = useState(false);
  return (
    <View ref={anchor}>
      <KsButton
        color="red"
        icon="lightning-bolt-outline"
        loading={busy}
        disabled={disabled}
        onPress={() => setOpened(true)}
      >
        Actiuni rapide
      </KsButton>
      <KsMenu anchor={anchor} visible={opened} onDismiss={() => setOpened(false)} actions={entries} />
    </View>
  );
}

const Hint = ({ text }: { text?: string | false }) =>
  text ? (
    <KsText variant="labelSmall" color="red">
      {text}
    </KsText>
  ) : null;

const styles = StyleSheet.create({ column: { gap: space.normal } });
