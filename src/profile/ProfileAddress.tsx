import { useQuery } from '@tanstack/react-query';
import type { Id } from '@/api/client';
import type { Platform } from '@/api/records/search';
import { userService } from '@/api/services/user';
import { AddressForm } from '@/clients/address/AddressForm';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { KsCard } from '@/components/KsCard';
import { KsScrollView } from '@/components/KsScrollView';
import { usePlatform } from '@/session/platform';
import { useUserDetails } from '@/session/user';

/** The user's record at the brokerage. One already read is shown as it is. */
const userQuery = (userId: Id, platform?: Platform) => ({
  queryKey: ['user', userId],
  queryFn: () => (platform === 'FO' ? userService.getUserFO(userId) : userService.getUserBO(userId)),
  refetchOnMount: false,
});

export function ProfileAddress({ assistantId }: { assistantId: number }) {
  const { platform } = usePlatform();
  const { userRights = [] } = useUserDetails().currentUser ?? {};
  const { data, isLoading } = useQuery(userQuery(assistantId, platform));
  const canChange = platform === 'BO' && userRights.includes('BACKOFFICE_USERS_WRITE');
  if (isLoading) return <KsActivityIndicator />;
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
          helpers={{ legalEntityId: data?.legalEntity ?? undefined }}
        />
      </KsCard>
    </KsScrollView>
  );
}
