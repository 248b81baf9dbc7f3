import type { DialogProps } from '@/components/dialogs/named';
import { ClientPick } from './ClientPick';

export default function ClientCompanyModal({ params, close }: DialogProps<'ClientCompanyModal'>) {
  const { withConfirmButton = true, blockCUIChanges } = params;
  return (
    <ClientPick
      params={params}
      legalType="PJ"
      confirm="Confirmă"
      withoutConfirm={!withConfirmButton}
      lockClientChange={blockCUIChanges}
      close={close}
    />
  );
}
