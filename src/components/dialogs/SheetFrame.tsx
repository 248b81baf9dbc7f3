import { type PropsWithChildren, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { ActionIcon } from '../ActionIcon';
import { KsKeyboardAvoidingView } from '../KsKeyboardAvoidingView';
import { KsText } from '../KsText';
import { RevealingScrollView } from '../RevealingScrollView';

/** What whoever shows a sheet may say about it. */
export type SheetOptions = {
  title?: string;
  withCloseButton?: boolean;
  withScroll?: boolean;
  /** Taken from callers; the sheet follows its content. */
  height?: number | string;
};

type Props = PropsWithChildren<{
  title?: string;
  /** Without it there is no close icon. */
  onClose?: () => void;
  withScroll?: boolean;
}>;

/** The look that all dialogs share: a sheet at the bottom of the darkened screen. A press beside it does nothing. */
export function SheetFrame({ title, onClose, withScroll = true, children }: Props) {
  const colors = useColors();
  const inset = use(SafeAreaInsetsContext)?.bottom ?? 0;
  const look = { backgroundColor: colors.background, paddingBottom: Math.max(space.section, inset) };
  return (
    <KsKeyboardAvoidingView style={styles.shade}>
      <View role="dialog" aria-modal aria-label={title} style={[styles.sheet, look]}>
        <View style={styles.header}>
          <KsText variant="titleMedium" role="heading" style={styles.title}>
            {title}
          </KsText>
          {onClose && <ActionIcon name="close" color="red" onPress={() => onClose()} />}
        </View>
        {withScroll ? (
          <RevealingScrollView
            style={styles.body}
            showsVerticalScrollIndicator={false}
            keyboardShouldPersistTaps="handled"
          >
            {children}
          </RevealingScrollView>
        ) : (
          <View style={styles.body}>{children}</View>
        )}
      </View>
    </KsKeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  shade: { backgroundColor: '#00000091', justifyContent: 'flex-end' },
  sheet: {
    width: '100%',
    maxHeight: '80%',
    padding: space.section,
    gap: space.section,
    borderTopLeftRadius: 25,
    borderTopRightRadius: 25,
  },
  header: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: space.normal },
  title: { flexShrink: 1 },
  body: { width: '100%', flexGrow: 0, flexShrink: 1 },
});
