/** The phone's JavaScript engine lacks `toSorted`, although it has similar methods such as `toReversed`. */
if (!Array.prototype.toSorted) {
  Object.defineProperty(Array.prototype, 'toSorted', {
    configurable: true,
    writable: true,
    value<T>(this: T[], compare?: (one: T, other: T) => number): T[] {
      return [...this].sort(compare);
    },
  });
}
