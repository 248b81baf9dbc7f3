import { StyleSheet, View } from 'react-native';
import { KsChip } from '@/components/KsChip';
import { Logo } from '@/components/Logo';
import { useAppConfig } from '@/session/appConfig';
import { space } from '@/theme/space';

/** The app, and the brokerage that it is bound to. */
export function BrokerLogo() {
  const { appConfig } = useAppConfig();
  return (
    <View style={styles.column}>
      <Logo width={120} height={120} />
      <KsChip>{appConfig?.brokerFriendlyName}</KsChip>
    </View>
  );
}

const styles = StyleSheet.create({ column: { alignItems: 'center', gap: space.normal } });
