import { translationsOf } from './translations';

test.each([
  ['VOTRIN', 'Încasată', 'decontează'],
  ['SORBUL', 'Nevalidata', 'valideaza'],
])('%s has its own words, in lower case within a sentence', (broker, paid, settle) => {
  const { getTranslation } = translationsOf(broker);
  expect([getTranslation('PAID_SINGULAR'), getTranslation('SETTLED_ACTION_4', true)]).toEqual([paid, settle]);
});
