import type { Store } from './store';

/** Only these outlive the tab: all else may belong to a client or to a sign-in. */
const LASTING = ['brokerConfig', 'theme'];

function storeOf(prefix: string): Store {
  const placeOf = (key: string) => (LASTING.includes(key) ? localStorage : sessionStorage);
  return {
    get: (key) => placeOf(key).getItem(prefix + key) ?? undefined,
    set: (key, value) => placeOf(key).setItem(prefix + key, value),
    remove: (key) => placeOf(key).removeItem(prefix + key),
    clear: (kept = []) => {
      for (const place of [localStorage, sessionStorage]) {
        for (const name of Object.keys(place)) {
          if (name.startsWith(prefix) && !kept.includes(name.slice(prefix.length))) place.removeItem(name);
        }
      }
    },
  };
}

export const store = storeOf('kestrava.');
export const tokenStore = storeOf('kestrava-pool.');
