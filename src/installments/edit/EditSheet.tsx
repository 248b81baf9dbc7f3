import { type PropsWithChildren, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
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

/**
 * Saves what a dialog holds: it stays open, with all that was typed, until the change went through. An answer that got lost
 * doesn't tell what was done, so whoever leaves after that has what lies behind read again.
 */
export function useSaving(close: (changed?: true) => void) {
  const [changed, setChanged] = useState(false);
  const run = useActions(useDesk(), () => setChanged(true));
  const save = async <R,>(action: Action<R>, rows: R[], answer: unknown) => {
    if (await run(action, rows, answer)) close(true);
  };
  return { save, leave: () => close(changed || undefined) };
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
