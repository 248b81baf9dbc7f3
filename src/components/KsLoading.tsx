import { StyleSheet } from 'react-native';
import { KsActivityIndicator } from './KsActivityIndicator';
import { Layout } from './Layout';
import { Logo } from './Logo';

type Props = { withLogo?: boolean; withHeader?: boolean };

export function KsLoading({ withLogo = true, withHeader = false }: Props) {
  return (
    <Layout withHeader={withHeader} style={styles.centred}>
      {withLogo && <Logo width={120} height={120} />}
      <KsActivityIndicator size="large" />
    </Layout>
  );
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center', gap: 50 },
});
