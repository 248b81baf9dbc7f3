import { type RouteProp, useRoute } from '@react-navigation/native';
import type { LegalType } from '@/api/records/clients';
import { Layout } from '@/components/Layout';
import { NewProductProvider } from '../frame/NewProductProvider';
import { SellingCards } from '../frame/SellingCards';
import { addClient } from '../sale/addClient';
import { AddIndividualOrCompanyDrawer } from './AddIndividualOrCompanyDrawer';

type Params = { initialLegalType?: LegalType } | undefined;

/** Registers a client, with the representatives and the signed documents that the brokerage asks for. */
export default function AddIndividualOrCompany() {
  const { params } = useRoute<RouteProp<{ add: Params }>>();
  return (
    <Layout withHeader title="Adaugă Client">
      <NewProductProvider screen={addClient} withQuestion={false} withLocalStorageSave={false}>
        <AddIndividualOrCompanyDrawer initialLegalType={params?.initialLegalType} />
        <SellingCards screen={addClient} />
      </NewProductProvider>
    </Layout>
  );
}
