import { AddressForm } from '@/clients/address/AddressForm';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { KsCard } from '@/components/KsCard';
import { KsScrollView } from '@/components/KsScrollView';
import { useReadInFront } from '@/components/useReadInFront';
import { isFirstRead } from '@/session/cache';
import { usePlatform } from '@/session/platform';
import { useUserDetails } from '@/session/user';
import { userRead } from './userRead';

export function ProfileAddress({ assistantId }: { assistantId: number }) {
  const { platform } = usePlatform();
  const { userRights = [] } = useUserDetails().currentUser ?? {};
  const user = useReadInFront(userRead(assistantId, platform));
  const canChange = platform === 'BO' && userRights.includes('BACKOFFICE_USERS_WRITE');
  if (isFirstRead(user)) return <KsActivityIndicator />;
  return (
    <KsScrollView>
      <KsCard>
        <AddressForm
          type="users"
          targetId={assistantId}
          legalType="PF"
          withCorrespondenceAddress={false}
          withLabelDividers={false}
          disabled={!canChange}
          behalfAssistantId={undefined}
          helpers={{ legalEntityId: user.data?.legalEntity ?? undefined }}
        />
      </KsCard>
    </KsScrollView>
  );
}
