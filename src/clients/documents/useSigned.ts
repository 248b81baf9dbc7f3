import type { LegalType } from '@/api/records/clients';
import { documentService } from '@/api/services/document';
import { useReadInFront } from '@/components/useReadInFront';
import { useBrokerConfig } from '@/session/brokerConfig';
import { usePlatform } from '@/session/platform';
import { useOnboardTypes } from './useOnboardTypes';

export interface Signatory {
  clientId: number;
  legalType: LegalType;
  /** What is being sold, which may need a DNT of its own. */
  productTypeId?: number;
  /** He counts as signed without it. */
  allowDNTNotSigned?: boolean;
}

/** Whether a client has signed all that is asked of him, and the reads that tell so. */
export function useSigned({ clientId, legalType, productTypeId, allowDNTNotSigned = false }: Signatory) {
  const { platform = 'FO' } = usePlatform();
  const { dntPerProductFlow, isLoadingDntPerProductFlow: isUndecided, retries } = useBrokerConfig();
  const types = useOnboardTypes(legalType);
  const stored = useReadInFront(
    documentService.useDocumentsOnboarding({ clientId, platform, enabled: !!clientId && !!types.data?.length }),
  );
  const dntCheck = useReadInFront({
    queryKey: ['dnt-required-product-type', clientId, productTypeId],
    queryFn: () => {
      const asked = { clientId, productTypeId: productTypeId! };
      return platform === 'BO'
        ? documentService.checkDntForClientAndProductTypeBO(asked)
        : documentService.checkDntForClientAndProductTypeFO(asked);
    },
    enabled: dntPerProductFlow && !!clientId && !!productTypeId,
  });
  const reads = [types, stored, dntCheck];
  const isDntSatisfied = !dntPerProductFlow || allowDNTNotSigned || dntCheck.data === true;
  return {
    types,
    stored,
    dntCheck,
    isDntSatisfied,
    isAsking: (isUndecided && !retries.dntPerProductFlow) || reads.some(({ isFetching }) => isFetching),
    // What can't be read tells nothing, whatever it told before.
    isSigned:
      !isUndecided && isDntSatisfied && stored.data?.clientStatus === 'ACTIVE' && !reads.some(({ isError }) => isError),
  };
}
