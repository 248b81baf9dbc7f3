import { drive } from './form/drive';
import { idOf, isInput, rowsIn, unfolded } from './form/engine';
import { houseProducts } from './house/products';
import type { InsurerProduct } from './insurerProduct';
import { malpraxisProducts } from './malpraxis/products';
import { travelProducts } from './travel/products';

const products: [string, InsurerProduct][] = [...travelProducts, ...houseProducts].map((one) => [one.name, one]);

test.each(products)('%s: a form shown again writes nothing, and each message has its field', (_, { form }) => {
  const first = drive(form);
  expect(drive(form, {}, first.values()).values()).toBe(first.values());
  const rows = unfolded(rowsIn(form), {}, first.open.context(), true);
  const fields = rows.flatMap((row) => (isInput(row) ? [idOf(row)] : row.kind === 'table' ? [row.key] : []));
  // A rule may also judge a list that single fields are kept in: "franchises:FransizaImobil:franchiseSum".
  const hasField = (key: string) => fields.some((field) => field === key || field.startsWith(`${key}:`));
  expect(Object.keys(form.rules ?? {}).filter((key) => !hasField(key))).toEqual([]);
});

test('no two products share a number', () => {
  const ids = [...products.map(([, { id }]) => id), ...malpraxisProducts.map(({ id }) => id)];
  expect(new Set(ids).size).toBe(ids.length);
});
