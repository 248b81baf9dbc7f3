const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Returns a copy of `value` in which every empty string is removed, or replaced if `replacement` is given. */
export function purgeEmptyString<T>(value: T, ...replacement: [] | [unknown]): T {
  if (!isRecord(value)) return value;
  const entries = Object.entries(value).filter(([, field]) => field !== '' || replacement.length);
  const clean = (field: unknown) => (field === '' ? replacement[0] : purgeEmptyString(field, ...replacement));
  return Object.fromEntries(entries.map(([key, field]) => [key, clean(field)])) as T;
}
