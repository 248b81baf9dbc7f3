import { StyleSheet } from 'react-native';
import { KsText } from '@/components/KsText';
import { Layout } from '@/components/Layout';
import { space } from '@/theme/space';

export const NotImplemented = () => <KsText style={styles.words}>Nu este implementat</KsText>;

/** Stands in until policies can be registered by hand. */
export const ManualPolicyScreen = () => (
  <Layout withHeader title="Emitere Manuală">
    <NotImplemented />
  </Layout>
);

const styles = StyleSheet.create({ words: { marginTop: space.section, textAlign: 'center' } });
