import { Platform, RefreshControl, type RefreshControlProps, StyleSheet, View } from 'react-native';
import { space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { KsButton } from './KsButton';

export function KsRefreshControl(props: RefreshControlProps) {
  const colors = useColors();
  if (Platform.OS === 'web') return <ReloadButton {...props} />;
  return (
    <RefreshControl titleColor={colors.onBackground} tintColor={colors.primary} colors={[colors.primary]} {...props} />
  );
}

/** Replaces pull-to-refresh in browsers. `children` is the list itself, which react-native-web passes in. */
function ReloadButton({ refreshing, onRefresh, children }: RefreshControlProps) {
  return (
    <View style={styles.list}>
      <View style={styles.button}>
        <KsButton mode="text" icon="refresh" loading={refreshing} onPress={onRefresh}>
          Reîncarcă
        </KsButton>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
  button: { alignSelf: 'flex-end', marginBottom: space.normal },
});
