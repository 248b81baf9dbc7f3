import { feeAt, percentOfFee, usualFee } from './fee';

const to = (most: number) =>
  Array.from({ length: most }, (_, index) => ({ percentage: index + 1, value: (index + 1) * 20 }));

test.each([
  ['the usual percentage', to(10), 3, 60],
  ['more than insurers allow: the most', to(5), 12, 100],
  ['none on purpose', to(10), 0, 0],
  ['no usual percentage: the most', to(5), Number.NaN, 100],
  ['no steps', [], 5, 0],
])('a sale begins with a fee: %s', (_, steps, usual, fee) => expect(usualFee(steps, usual)).toBe(fee));

test('the slider follows a typed fee, and no step takes its place', () => {
  expect([0, 60, 70, 100, 900].map((fee) => percentOfFee(to(5), fee))).toEqual([0, 3, 3.5, 5, 5]);
  expect([0, 5, 6].map((percentage) => feeAt(to(5), percentage))).toEqual([0, 100, undefined]);
});
