import { type ComponentType, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ActionIcon } from '@/components/ActionIcon';
import { useModal } from '@/components/dialogs/ModalProvider';
import { Col } from '@/components/Grid';
import { KsAlert } from '@/components/KsAlert';
import { KsButton } from '@/components/KsButton';
import { KsCard } from '@/components/KsCard';
import { KsText } from '@/components/KsText';
import { showAlert } from '@/platform/alert';
import { space } from '@/theme/space';
import { useAlike } from '../useAlike';
import { worked } from './engine';
import { FormContext, useForm } from './formContext';
import { ANY, type OpenForm, openForm, ownHome } from './open';
import type { AnyRow, Loose, Values } from './rows';

type Table = Extract<AnyRow, { kind: 'table' }>;
/** What draws the rows of the dialog's form. */
type Fields = ComponentType<{ rows: AnyRow[] }>;

/** Records in a list, each written in a dialog of its own. */
export function TableRow({ row, Fields }: { row: Table; Fields: Fields }) {
  const form = useForm();
  const { showModal } = useModal();
  const { records, locked, error } = useAlike(
    (tell) => form.listen(ANY, tell),
    () => ({
      records: recordsOf(form, row),
      locked: !!worked(row.locked, form.values(), form.context()),
      error: form.context().errors[row.key],
    }),
  );
  const write = (index: number) =>
    showModal({ title: row.title, Component: <RecordDialog row={row} around={form} index={index} Fields={Fields} /> });
  return (
    <Col style={styles.table}>
      <KsButton icon="plus" disabled={locked} onPress={() => write(records.length)}>
        {row.add}
      </KsButton>
      {error && <KsText color="red">{error}</KsText>}
      {records.map((record, index) => (
        <RecordCard
          // biome-ignore lint/suspicious/noArrayIndexKey: a record is known by its place alone
          key={index}
          lines={row.line(record, form.context())}
          pinned={!!row.pinned?.(record, index, form.context())}
          onEdit={() => write(index)}
          onRemove={() => askToRemove(form, row, index)}
        />
      ))}
    </Col>
  );
}

const recordsOf = (form: OpenForm, { key }: Table): Values[] => form.values()[key] ?? [];

function askToRemove(form: OpenForm, row: Table, index: number) {
  const remove = () => form.change((v) => ({ [row.key]: v[row.key].filter((_: Loose, at: number) => at !== index) }));
  showAlert('Actiune ireversibila!', row.sure, [
    { text: 'Confirma', style: 'destructive', onPress: remove },
    { text: 'Anuleaza', style: 'cancel' },
  ]);
}

type CardProps = {
  lines: (string | undefined)[];
  pinned: boolean;
  onEdit: () => void;
  onRemove: () => void;
};
function RecordCard({ lines: [name, ...more], pinned, onEdit, onRemove }: CardProps) {
  return (
    <KsCard style={styles.record}>
      <View style={styles.lines}>
        <KsText fw="bold">{name}</KsText>
        {more.filter(Boolean).map((line) => (
          <KsText key={line}>{line}</KsText>
        ))}
      </View>
      {!pinned && <ActionIcon name="pen" label="Modifică" onPress={onEdit} />}
      {!pinned && <ActionIcon name="trash-can" color="red" label="Șterge" onPress={onRemove} />}
    </KsCard>
  );
}

type DialogProps = { row: Table; around: OpenForm; index: number; Fields: Fields };

function RecordDialog({ row, around, index, Fields }: DialogProps) {
  const { hideModal } = useModal();
  const [refusal, setRefusal] = useState<string>();
  const [form] = useState(() =>
    openForm(row.form, ownHome(row.form, recordsOf(around, row)[index] ?? {}, around.context)),
  );
  const save = () => {
    if (form.refuses()) return;
    const record = form.values();
    const others = recordsOf(around, row).filter((_, at) => at !== index);
    const reason = row.refuse?.(record, others);
    setRefusal(reason);
    if (reason) return;
    around.change((v) => ({ [row.key]: (v[row.key] ?? []).toSpliced(index, 1, record) }));
    hideModal();
  };
  return (
    <FormContext value={form}>
      <Fields rows={row.form.rows} />
      {refusal && <KsAlert icon="alert-outline" message={refusal} />}
      <View style={styles.buttons}>
        <KsButton color="red" onPress={hideModal}>
          Anulează
        </KsButton>
        <KsButton onPress={save}>Salvează</KsButton>
      </View>
    </FormContext>
  );
}

const styles = StyleSheet.create({
  table: { gap: space.normal },
  record: { flexDirection: 'row', alignItems: 'center', gap: space.normal },
  lines: { flex: 1, gap: space.hair },
  buttons: { flexDirection: 'row', justifyContent: 'space-between', marginTop: space.normal },
});
