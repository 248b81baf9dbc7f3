import { issueErrors, keepErrors } from './errors';

test('of each offer the newest reason is kept, and of old sales none for ever', () => {
  const errorOf = (offerId: number, errorMessage = 'Refuzat') => ({ offerId, errorMessage });
  keepErrors([errorOf(1), errorOf(2)]);
  keepErrors([errorOf(2, 'Lipsește CIV')]);
  keepErrors([]);
  expect(issueErrors.read()).toEqual([errorOf(2, 'Lipsește CIV'), errorOf(1)]);
  keepErrors(Array.from({ length: 50 }, (_, index) => errorOf(index + 3)));
  expect(issueErrors.read()).toHaveLength(50);
});
