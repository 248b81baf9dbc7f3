import { useMutation } from '@tanstack/react-query';
import { onKsErrorFormatter } from '@/api/errors';
import type { CityEntry, CountyEntry } from '@/api/records/addresses';
import type { SearchFilter } from '@/api/records/search';
import { addressService } from '@/api/services/address';
import { isBucharest } from './address';

export const countyFilter = (countyId: number): SearchFilter => ({
  accesorKey: 'county.id',
  key: 'county.id',
  field_type: 'NUMBER',
  operator: 'EQUAL',
  label: 'County id',
  value: countyId,
});

interface Options {
  onSuccess: (county: CountyEntry, city: CityEntry) => void;
}

/** Looks up the city of a Bucharest sector. The backend stores each sector as a county with a single city. */
export function useBucharestCounty({ onSuccess }: Options) {
  const { mutate, isPending } = useMutation({
    mutationFn: (county: CountyEntry) =>
      addressService.searchCities({ filters: [countyFilter(county.id)], sorts: [], page: 0, size: 1 }),
    onSuccess: ({ content: [city] }, county) => city && onSuccess(county, city),
    onError: onKsErrorFormatter,
  });
  return {
    handleBucharestCounty: (county: CountyEntry) => isBucharest(county) && mutate(county),
    isLoadingHandleBucharestCity: isPending,
  };
}
