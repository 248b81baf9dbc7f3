import type { Order } from '@/api/records/orders';
import { useActions, useDesk } from '@/components/dialogs/useActions';
import { KsButton } from '@/components/KsButton';
import { KsCard } from '@/components/KsCard';
import { KsText } from '@/components/KsText';
import { useBrokerConfig } from '@/session/brokerConfig';
import { importPolicy } from './ImportPolicyForm';

/** On the page of an order whose policy an insurer issues elsewhere: the way to record it. */
export function ManualOffers({ order }: { order: Order }) {
  const run = useActions(useDesk());
  const { systemParams } = useBrokerConfig();
  const ordered = {
    id: order.id,
    vendorId: order.product?.vendorDetails.id,
    paymentMethod: 'Cash',
    parameters: systemParams,
  };
  return (
    <KsCard>
      <KsText fw="bold">Oferte</KsText>
      <KsText>Pentru raportarea poliței apăsați butonul “Importă Polița”.</KsText>
      <KsButton color="red" icon="import" onPress={() => run(importPolicy, [ordered])}>
        Importă polița
      </KsButton>
    </KsCard>
  );
}
