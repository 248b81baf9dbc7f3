import { categoryNotice, categoryOptions, registrationNotice, registrationOptions } from './vehicleLimits';

const options = [1, 2, 3, 4, 5].map((value) => ({ value, label: `Tip ${value}` }));
const open = (list: { value: number; disabled?: boolean }[]) =>
  list.filter(({ disabled }) => !disabled).map(({ value }) => value);

test('which states of registration can be chosen', () => {
  expect(open(registrationOptions(options, {}, true))).toEqual([1, 2, 3, 4, 5]);
  expect(open(registrationOptions(options, {}, false))).toEqual([1, 2, 5]);
  expect(open(registrationOptions(options, { onlyRegisteredVehicles: true }, true))).toEqual([1]);
});

test('which categories can be chosen', () => {
  expect(open(categoryOptions(options, {}))).toEqual([1, 2, 3, 4, 5]);
  expect(open(categoryOptions(options, { onlySmallVehicles: true }))).toEqual([1]);
});

test('a vehicle that the screen does not take says so in its own words, or in the usual ones', () => {
  expect(registrationNotice(4, {})).toBeUndefined();
  expect(registrationNotice(2, { allowUnregistered: false })).toBeUndefined();
  expect(registrationNotice(4, { allowUnregistered: false })).toMatch(/^Nu puteți emite/);
  expect(registrationNotice(3, { allowUnregistered: false, unregisteredMessage: 'Nu aici.' })).toBe('Nu aici.');
  expect(categoryNotice(undefined, { onlySmallVehicles: true })).toBeUndefined();
  expect(categoryNotice(2, { onlySmallVehicles: true })).toMatch(/^Nu puteți emite/);
});
