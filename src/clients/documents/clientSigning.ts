import type { Id } from '@/api/client';
import type { CompanyRep, LegalType, OnboardingDocumentType } from '@/api/records/clients';
import { clientService } from '@/api/services/client';
import { documentService } from '@/api/services/document';
import type { Ask } from '@/components/dialogs/ask';
import type { Signing } from './signingLink';

interface Options {
  clientId: number;
  legalType: LegalType;
  documentTypes: OnboardingDocumentType[];
  productTypeId?: number;
  behalfAssistantId?: Id;
  assistantId?: Id;
  /** Ticked on screen: then no dialog asks for the documents. */
  selected: string[];
  /** Ticked in the dialog when it opens. */
  proposed: string[];
  onChoose: (documentTypes: string[]) => void;
  onLink: () => void;
}

/** One representative signs: the only one, or the one chosen. */
async function chooseRepresentative(representatives: CompanyRep[], ask: Ask): Promise<CompanyRep | undefined> {
  if (representatives.length < 2) return representatives[0];
  return ask.choice({
    title: 'Selecteaza reprezentant',
    text: 'Au fost gasiti mai multi reprezentanti. Te rugam sa alegi unul singur.',
    choices: representatives.map((one) => ({ label: `${one.lastName} ${one.firstName}`, value: one })),
  });
}

/** A stored client signs, himself or through a representative. */
export function clientSigning(options: Options): Signing {
  const { clientId, legalType, productTypeId, behalfAssistantId, assistantId, selected, onLink } = options;
  return {
    choose: async ({ ask, platform }) => {
      const choice = selected.length
        ? { documentTypes: selected, productTypesIds: [] }
        : await ask.dialog('DocumentTypesModal', {
            documentTypes: options.documentTypes,
            legalType,
            productTypeId,
            intialValuesDocumentTypes: options.proposed,
          });
      if (!choice) return undefined;
      options.onChoose(choice.documentTypes);
      const representatives =
        platform === 'BO'
          ? await clientService.getCompanyRepsBO(clientId)
          : await clientService.getCompanyRepsFO(clientId);
      const representative = await chooseRepresentative(representatives, ask);
      if (representatives.length && !representative) return undefined;
      return { ...choice, representativeId: representative && String(representative.id) };
    },
    link: ({ documentTypes, productTypesIds, representativeId }, { platform }) => {
      const productTypeIds = productTypesIds.length ? productTypesIds : undefined;
      const request = { clientId, documentTypes, productTypeIds, representativeId };
      return platform === 'BO'
        ? documentService.signDocumentsBO(request)
        : documentService.signDocumentsFO({ ...request, behalfAssistantId });
    },
    mail: (link, { platform }) =>
      platform === 'BO'
        ? documentService.sendOnboardLinkEmailBO(clientId, link, assistantId)
        : documentService.sendOnboardLinkEmailFO(clientId, link, behalfAssistantId),
    onLink,
  };
}
