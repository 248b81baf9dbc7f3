import { useMutation } from '@tanstack/react-query';
import type { Id } from '@/api/client';
import { onKsErrorFormatter } from '@/api/errors';
import { documentService } from '@/api/services/document';
import { openAddress } from '@/platform/browser';
import { usePlatform } from '@/session/platform';

/** Opens a stored document in the system's browser or viewer. */
export function useDownloadDocument(behalfAssistantId?: Id) {
  const { platform } = usePlatform();
  const { mutateAsync, isPending } = useMutation({
    mutationFn: async (documentId: Id) => {
      const { url } =
        platform === 'BO'
          ? await documentService.getDocumentWithIdBO({ documentId })
          : await documentService.getDocumentWithIdFO({ documentId }, behalfAssistantId);
      await openAddress(url);
    },
    onError: onKsErrorFormatter,
  });
  return {
    handleDownloadDocument: (documentId: Id) => mutateAsync(documentId).catch(() => undefined),
    isLoadingDownloadDocument: isPending,
  };
}
