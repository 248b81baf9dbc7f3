import type { FormPort } from '@/components/inputs/formPort';
import { useField } from '@/components/inputs/useField';
import type { AddressValues } from './address';

/** The fields that the user can edit. */
const FIELDS = [
  'countryId',
  'countyId',
  'cityId',
  'foreignCountyName',
  'foreignCityName',
  'streetTypeId',
  'streetName',
  'streetNumber',
  'building',
  'entrance',
  'floorId',
  'apartment',
  'postalCode',
] as const satisfies (keyof AddressValues)[];

type Field = (typeof FIELDS)[number];

/** Reads and changes an address in a form. Without `addressKey`, the form values are the address itself. */
export function useAddress(form: FormPort, addressKey?: string) {
  const nameOf = (field: Field) => (addressKey ? `${addressKey}.${field}` : field);
  const read = <F extends Field>(field: F) => form.get(nameOf(field)) as AddressValues[F];

  /** The values that determine which other fields are enabled. For example, a city requires a county. */
  const place = {
    countryId: useField({ control: form, name: nameOf('countryId') }).value as AddressValues['countryId'],
    countyId: useField({ control: form, name: nameOf('countyId') }).value as AddressValues['countyId'],
    cityId: useField({ control: form, name: nameOf('cityId') }).value as AddressValues['cityId'],
    streetName: useField({ control: form, name: nameOf('streetName') }).value as AddressValues['streetName'],
  };

  /** Changes the address. `update` gets the form's current values, which may be newer than the rendered ones. */
  const change = (update: (address: AddressValues) => AddressValues) => {
    const address = Object.fromEntries(FIELDS.map((field) => [field, read(field)])) as unknown as AddressValues;
    const changed = update(address);
    for (const field of FIELDS) {
      if (changed[field] !== address[field]) form.set(nameOf(field), changed[field]);
    }
  };
  return { place, nameOf, change };
}
