import { useQuery } from '@tanstack/react-query';
import type { Id } from '@/api/client';
import { clientService } from '@/api/services/client';
import { usePlatform } from '@/session/platform';

/** The client whom a dialog starts with, when only his id is known. */
export function useClientById(clientId?: Id, behalfAssistantId?: Id) {
  const { platform } = usePlatform();
  return useQuery({
    queryKey: ['client', Number(clientId), platform, behalfAssistantId],
    queryFn: () =>
      platform === 'BO'
        ? clientService.getClientBO(clientId!)
        : clientService.getClientFO(clientId!, behalfAssistantId),
    enabled: !!clientId,
  });
}
