// The types of insurance that the brokerage sells, and the classes that set a driver's discount or surcharge for motor
// liability insurance (bonus-malus).
import type { Paths } from '../domain';
import type { Seed } from '../store';

export type ProductType = { id: number; name: string; vendorProductType: string };

declare module '../store' {
  interface Tables {
    productTypes: ProductType[];
  }
}

const TYPES = [
  ['RCA', 'RCA'],
  ['CASCO', 'Casco'],
  ['PAD', 'PAD'],
  ['HOUSE', 'Locuințe'],
  ['TRAVEL', 'Călătorie'],
  ['MALPRAXIS', 'Malpraxis'],
  ['HEALTH', 'Sănătate'],
  ['LIFE', 'Viață'],
  ['ACC_PERS', 'Accidente persoane'],
  ['ROAD_ASSIST', 'Asistență rutieră'],
  ['CMR', 'CMR'],
  ['ROT', 'Răspunderea operatorului de transport'],
  ['GOODS', 'Bunuri'],
  ['LIABILITY', 'Răspundere civilă'],
];

export const seed: Seed<'productTypes'> = {
  productTypes: () => TYPES.map(([vendorProductType, name], index) => ({ id: index + 1, name, vendorProductType })),
};

const classes = (letter: string, first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => `${letter}${first + index}`);
const INSURANCE_CLASSES = [...classes('M', 1, 8).reverse(), ...classes('B', 0, 8)];

export const paths: Paths = ({ on, store: { productTypes } }) => {
  on('GET', ['productTypesFO', 'productTypesBO', 'productTypesAllFO', 'productTypesAllBO'], () => productTypes);
  on('GET', ['getProductTypeByVendorProductTypeFO', 'getProductTypeByVendorProductTypeBO'], ({ query }) =>
    productTypes.find((type) => type.vendorProductType === query.vendorProductType),
  );
  on('POST', ['insuranceClassesFO', 'insuranceClassesBO'], () => INSURANCE_CLASSES);
};
