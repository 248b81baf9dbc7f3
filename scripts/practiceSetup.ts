import { setMaxListeners } from 'node:events';

/** A browser's two stores, for tests that run without one. */
function storage(): Storage {
  const values = new Map<string, string>();
  return {
    get length() {
      return values.size;
    },
    key: (index) => [...values.keys()][index] ?? null,
    getItem: (key) => values.get(key) ?? null,
    setItem: (key, value) => void values.set(key, value),
    removeItem: (key) => void values.delete(key),
    clear: () => values.clear(),
  };
}

globalThis.localStorage = storage();
globalThis.sessionStorage = storage();

/** A comparison asks more than ten insurers at once, which Node takes for a leak, unlike a browser. */
setMaxListeners(0);
