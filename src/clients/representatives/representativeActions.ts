import type { Id } from '@/api/client';
import type { CompanyRep, CompanyRepRequest } from '@/api/records/clients';
import { clientService } from '@/api/services/client';
import { action } from '@/components/dialogs/press';

/** Whose representatives they are, and who takes over what the backend stored. */
interface Representation {
  clientId: Id;
  behalfAssistantId?: Id;
  onSaved: (saved: CompanyRep) => void;
}

export const addRepresentative = action<CompanyRepRequest, Representation, CompanyRep>({
  title: 'Adaugă reprezentantul',
  icon: 'content-save',
  run: async ([companyRep], { clientId, behalfAssistantId, onSaved }, { platform }) => {
    const added = { clientId, companyRep };
    const saved =
      platform === 'BO'
        ? await clientService.postCompanyRepBO(added)
        : await clientService.postCompanyRepFO(added, behalfAssistantId);
    onSaved(saved);
    return saved;
  },
  done: ({ lastName, firstName }) => ({
    title: 'Reprezentantul adaugat',
    text: `Reprezentantul ${lastName} ${firstName} a fost adaugat cu succes.`,
  }),
});

export const changeRepresentative = action<CompanyRepRequest, Representation & { representativeId: Id }>({
  title: 'Salvează modificările',
  icon: 'content-save',
  run: async ([companyRep], { clientId, representativeId, behalfAssistantId, onSaved }, { platform }) => {
    const change = { clientId, representativeId, companyRep };
    onSaved(
      platform === 'BO'
        ? await clientService.patchCompanyRepBO(change)
        : await clientService.patchCompanyRepFO(change, behalfAssistantId),
    );
  },
  done: { title: 'Reprezentant actualizat', text: 'Reprezentantul a fost actualizat cu succes.' },
});

interface Deletion {
  /** The representative's. */
  id: Id;
  clientId: Id;
  behalfAssistantId?: Id;
}

export const deleteRepresentative = action<Deletion, true>({
  title: 'Șterge reprezentant',
  icon: 'trash-can',
  ask: (_, { ask }) =>
    ask.confirm({ title: 'Stergere reprezentant', text: 'Sunteti sigur ca doriti sa stergeti reprezentantul?' }),
  run: ([{ id: representativeId, clientId, behalfAssistantId }], _, { platform }) =>
    platform === 'BO'
      ? clientService.deleteCompanyRepBO({ clientId, representativeId })
      : clientService.deleteCompanyRepFO({ clientId, representativeId }, behalfAssistantId),
});
