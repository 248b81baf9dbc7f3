import { type RouteProp, useRoute } from '@react-navigation/native';
import { Layout } from '@/components/Layout';
import { useStatusBarColors } from '@/components/useStatusBarColors';
import { KsTable } from '@/table/KsTable';
import { paymentInfos, withNumbers } from './paymentInfoGrids';

/** `behalfAssistantId`: whose policy it is, when not the user's own. */
type Params = { policyNumber: string; paymentInfoIds: number[]; behalfAssistantId?: number };

/** The documents that told a policy's client what to pay. */
export default function PolicyPaymentInfosScreen() {
  useStatusBarColors('BACKGROUND');
  const { params } = useRoute<RouteProp<{ infos: Params }>>();
  const { policyNumber, paymentInfoIds, behalfAssistantId } = params;
  return (
    <Layout wide withHeader title={`Polița Nr. ${policyNumber} `}>
      <KsTable
        grid={paymentInfos}
        on={{ structure: !!behalfAssistantId }}
        preset={{ filters: [withNumbers(paymentInfoIds)] }}
      />
    </Layout>
  );
}
