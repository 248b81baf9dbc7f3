import type { Id } from '@/api/client';
import type { CompanyDetails } from '@/api/records/clients';
import type { Platform } from '@/api/records/search';
import { clientService } from '@/api/services/client';
import { action } from '@/components/dialogs/press';

export const readCompanyDetails = (cui: string, platform: Platform, behalfAssistantId?: Id): Promise<CompanyDetails> =>
  platform === 'BO'
    ? clientService.getCompanyDetailsByCUIBO({ cui })
    : clientService.getCompanyDetailsByCUIFO({ cui }, behalfAssistantId);

interface Search {
  cui: string;
  behalfAssistantId?: Id;
}

/** The registry only saves typing: whatever goes wrong there is told in a toast. */
export const findCompanyDetails = action<Search, (company: CompanyDetails) => void, boolean>({
  title: 'Caută detaliile companiei în Online',
  icon: 'search-web',
  run: async ([{ cui, behalfAssistantId }], take, { platform }) => {
    const company = await readCompanyDetails(cui, platform, behalfAssistantId).catch(() => undefined);
    if (company) take(company);
    return !!company;
  },
  done: (found) =>
    found
      ? {
          title: 'Date preluate',
          text: 'Datele companiei necompletate au fost actualizate cu datele companiei din online.',
          type: 'info',
        }
      : { title: 'Nu a funcționat!', text: 'Nu am putut găsi informații despre această companie.', type: 'error' },
});

/** The same for its address alone. */
export const findCompanyAddress = action<
  Search,
  (address: NonNullable<CompanyDetails['addressResponse']>) => void,
  boolean
>({
  title: 'Preia adresa din online',
  icon: 'search-web',
  run: async ([{ cui, behalfAssistantId }], take, { platform }) => {
    const company = await readCompanyDetails(cui, platform, behalfAssistantId).catch(() => undefined);
    if (company?.addressResponse) take(company.addressResponse);
    return !!company?.addressResponse;
  },
  done: (found) =>
    found
      ? undefined
      : { title: 'Inexistent', text: 'Nu am putut găsi informațiile companiei cu acest CUI!', type: 'info' },
});
