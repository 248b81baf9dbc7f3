import { useState } from 'react';
import { KsPaymentOption, PAYMENT_METHOD_TO_ICON } from '@/payments/PaymentOption';
import { getPaymentMethodName } from '@/table/codes';
import { type GalleryPage, Sample } from '../Sample';

const methods = ['Cash', 'POS', 'CardOnline', 'OP_Asigurator', 'TBI_BANK'] as const;

function Page() {
  const [chosen, choose] = useState<string>('Cash');
  return (
    <Sample title="Metode de plată">
      {methods.map((method) => (
        <KsPaymentOption
          key={method}
          icon={PAYMENT_METHOD_TO_ICON[method]}
          label={getPaymentMethodName(method)}
          checked={method === chosen}
          onChange={() => choose(method)}
          disabled={method === 'OP_Asigurator'}
          tooltipLabel={method === 'OP_Asigurator' ? 'Asiguratorul nu are conturi bancare!' : undefined}
        />
      ))}
    </Sample>
  );
}

export default { title: 'Plăți', Page } satisfies GalleryPage;
