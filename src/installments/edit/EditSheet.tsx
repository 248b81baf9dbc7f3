import { type PropsWithChildren, type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { inTime } from '@/api/client';
import { KsModalV2 } from '@/components/dialogs/named';
import type { Action } from '@/components/dialogs/press';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { KsForm } from '@/components/inputs/KsForm';
import { space } from '@/theme/space';

type Props = PropsWithChildren<{
  title: string;
  onClose: () => void;
  buttons?: ReactNode;
  /** What Enter does in a browser. */
  onSubmit?: () => unknown;
}>;

/** Fields under each other, and in sight what they are for. */
export const EditSheet = ({ title, onClose, buttons, onSubmit, children }: Props) => {
  const fields = <View style={styles.column}>{children}</View>;
  return (
    <KsModalV2 title={title} onClose={onClose} footer={buttons}>
      {onSubmit ? <KsForm onSubmit={onSubmit}>{fields}</KsForm> : fields}
    </KsModalV2>
  );
};

const AGAIN = {
  title: 'Atentie!',
  text: 'Nu am primit răspuns la încercarea anterioară, deci schimbarea poate fi deja făcută. O trimiteți din nou?',
  yes: 'Trimite din nou',
  no: 'Renunță',
};

/**
 * Saves what a dialog holds: it stays open, with all that was typed, until the change went through. Whoever leaves waits for
 * what he has sent; if that may have changed anything, what lies behind is read again, and nothing is sent twice unasked.
 */
export function useSaving(close: (changed?: true) => void) {
  const changed = useRef<true>(undefined);
  const sent = useRef<Promise<boolean>>(undefined);
  const desk = useDesk();
  const run = useActions(desk, () => {
    changed.current = true;
    return false;
  });
  const save = async <R,>(action: Action<R>, rows: R[], answer: unknown) => {
    if (changed.current && !(await desk.ask.confirm(AGAIN))) return;
    sent.current = run(action, rows, answer);
    if (await sent.current) close(true);
  };
  const leave = async () => {
    if (sent.current) await inTime(sent.current);
    close(changed.current);
  };
  return { save, leave };
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
