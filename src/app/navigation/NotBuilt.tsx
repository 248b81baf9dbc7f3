import { StyleSheet, View } from 'react-native';
import { KsIcon } from '@/components/KsIcon';
import { KsText } from '@/components/KsText';
import { Layout } from '@/components/Layout';

/** Stands where a screen will. */
export function NotBuilt({ title }: { title: string }) {
  return (
    <Layout withHeader title={title} leftHeaderAction={<View />} style={styles.centred}>
      <KsIcon name="hammer-wrench" size={60} color="primary" />
      <KsText>Nu este implementat</KsText>
    </Layout>
  );
}

const styles = StyleSheet.create({ centred: { alignItems: 'center', justifyContent: 'center', gap: 20 } });
