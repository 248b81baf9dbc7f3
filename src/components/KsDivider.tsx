import { StyleSheet, View } from 'react-native';
import { space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { KsText } from './KsText';

export function KsDivider({ text, marginVertical = space.normal }: { text?: string; marginVertical?: number }) {
  const colors = useColors();
  const line = <View style={[styles.line, { backgroundColor: colors.lightGray }]} />;
  return (
    <View style={[styles.row, { marginVertical }]}>
      {line}
      {text && (
        <KsText variant="labelMedium" color="outline" style={styles.text}>
          {text}
        </KsText>
      )}
      {line}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', width: '100%' },
  line: { flex: 1, height: 1 },
  text: { marginHorizontal: space.normal, textAlign: 'center', flexShrink: 1 },
});
