import { useQuery, useQueryClient } from '@tanstack/react-query';
import type { Id } from '@/api/client';
import type { ClientResponse } from '@/api/records/clients';
import { clientService } from '@/api/services/client';
import { usePlatform } from '@/session/platform';
import { useUserDetails } from '@/session/user';

/** What the page of a client stands on. */
export function useClientDetails(id: Id) {
  const { platform } = usePlatform();
  const { currentUser } = useUserDetails();
  const cache = useQueryClient();
  const isBackOffice = platform === 'BO';
  const clientKey = ['client', Number(id), platform];
  const client = useQuery({
    queryKey: clientKey,
    queryFn: () => (isBackOffice ? clientService.getClientBO(Number(id)) : clientService.getClientFO(Number(id))),
  });
  const companyReps = useQuery({
    queryKey: ['company-reps', Number(id)],
    queryFn: () =>
      isBackOffice ? clientService.getCompanyRepsBO(Number(id)) : clientService.getCompanyRepsFO(Number(id)),
  });
  const owner = client.data?.auditorDetails?.ownedBy?.id;
  return {
    client,
    companyReps,
    /** The owner, when the client is a colleague's. */
    behalfAssistantId: owner === currentUser?.id ? undefined : owner,
    /** A read that began before the save may end after it, and must not bring the old client back. */
    takeSaved: async (saved: ClientResponse) => {
      await cache.cancelQueries({ queryKey: clientKey });
      cache.setQueryData(clientKey, saved);
      await client.refetch();
    },
  };
}
