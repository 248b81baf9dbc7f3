test('an engine without toSorted gets it, and the list sorted stays as it was', () => {
  // @ts-expect-error: every engine that the types know has it
  delete Array.prototype.toSorted;
  require('./engine');
  const list = [3, 1, 2];
  expect([list.toSorted(), list.toSorted((one, other) => other - one), list]).toEqual([
    [1, 2, 3],
    [3, 2, 1],
    [3, 1, 2],
  ]);
  expect(Object.keys(Array.prototype)).toEqual([]);
});
