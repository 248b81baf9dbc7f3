import type { ClientResponse, ClientSearchItem, LegalType } from '@/api/records/clients';
import { action } from '@/components/dialogs/press';
import { readsOf } from '../finder/finderReads';

interface Search {
  /** Another number is another search, which waits for none before it. */
  id: string;
  cif: string;
  legalType: LegalType;
  /** Whose client he is, if he is one. */
  assistant?: number;
  /** The client that was chosen among the suggestions. */
  picked?: ClientSearchItem;
  /** Told the person, or that nobody has this number. */
  take: (found?: ClientResponse) => void;
}

/** Looks a person up by his number: among the assistant's clients and, where the brokerage allows it, among all. */
export const findPerson = action<Search>({
  title: 'Caută persoana',
  icon: 'search-web',
  run: async ([{ cif, legalType, assistant, picked, take }], _, { platform, flag }) => {
    const reads = readsOf(() => platform);
    const own = await (picked ? reads.picked(picked) : reads.own(cif, assistant, legalType));
    const asksOthers = !own && platform === 'FO' && flag('FO_EXACT_CIF_SEARCH');
    take(own ?? (asksOthers ? await reads.anyones(cif) : undefined));
  },
  reload: false,
});
