import type { CityEntry, CountyEntry } from '@/api/records/addresses';
import type { SearchFilter, SearchSort } from '@/api/records/search';
import { addressService } from '@/api/services/address';
import type { InfiniteSelectConfig } from '@/components/inputs/infiniteEntries';
import { getCountyFormattedCode } from './address';

const likeName = (label: string): SearchFilter => ({
  key: 'name',
  accesorKey: 'name',
  field_type: 'STRING',
  operator: 'LIKE',
  label,
});
const ascending = (key: 'name' | 'code', label: string): SearchSort => ({
  key,
  accesorKey: key,
  field_type: 'STRING',
  direction: 'ASC',
  label,
});

export const countySelect: InfiniteSelectConfig<CountyEntry> = {
  label: 'Județ',
  placeHolder: 'Selectează județul',
  queryFn: addressService.searchCounties,
  itemLabel: [{ key: 'name' }, { key: 'code', customizeFunction: getCountyFormattedCode }],
  itemValue: 'id',
  itemFieldType: 'NUMBER',
  searchFilter: likeName('Judet'),
  sorts: [ascending('name', 'Nume'), ascending('code', 'Cod')],
};

export const citySelect: InfiniteSelectConfig<CityEntry> = {
  label: 'Localitate',
  placeHolder: 'Selectează localitatea',
  queryFn: addressService.searchCities,
  itemLabel: { key: 'name' },
  itemValue: 'id',
  itemFieldType: 'NUMBER',
  searchFilter: likeName('Localitate'),
  sorts: [ascending('name', 'Nume')],
};
