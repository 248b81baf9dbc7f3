import { Layout } from '@/components/Layout';
import { NotImplemented } from '../start/NotImplemented';

/** Stands in until policies can be registered by hand. */
export default function ManualPolicyScreen() {
  return (
    <Layout withHeader title="Polita manuala">
      <NotImplemented />
    </Layout>
  );
}
