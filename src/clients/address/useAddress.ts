import type { FormPort } from '@/components/inputs/formPort';
import { useField } from '@/components/inputs/useField';
import type { AddressValues } from './address';

/** All but the type, which an address has from its place in the form. */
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

/** The address that a form holds under `addressKey`; without a key the form is the address. */
export function useAddress(form: FormPort, addressKey?: string) {
  const nameOf = (field: Field) => (addressKey ? `${addressKey}.${field}` : field);
  const read = <F extends Field>(field: F) => form.get(nameOf(field)) as AddressValues[F];

  /** What decides which fields are open. */
  const place = {
    countryId: useField({ control: form, name: nameOf('countryId') }).value as AddressValues['countryId'],
    countyId: useField({ control: form, name: nameOf('countyId') }).value as AddressValues['countyId'],
    cityId: useField({ control: form, name: nameOf('cityId') }).value as AddressValues['cityId'],
    streetName: useField({ control: form, name: nameOf('streetName') }).value as AddressValues['streetName'],
  };

  /** Works on the address as it is now, not as it was last drawn. */
  const change = (next: (address: AddressValues) => AddressValues) => {
    const address = Object.fromEntries(FIELDS.map((field) => [field, read(field)])) as unknown as AddressValues;
    const changed = next(address);
    for (const field of FIELDS) {
      if (changed[field] !== address[field]) form.set(nameOf(field), changed[field]);
    }
  };
  return { place, nameOf, change };
}
