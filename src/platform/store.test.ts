import { settings } from './settings';
import { store } from './store';
import { store as browserStore } from './store.web';

test('clearing the store keeps only what is named', () => {
  store.set('theme', 'dark');
  store.set('login', '{}');
  store.clear(['theme']);
  expect([store.get('theme'), store.get('login')]).toEqual(['dark', undefined]);
});

test('what browsers are built with does not hold the key of the phones', () => {
  expect(process.env.EXPO_PUBLIC_KESTRAVA_STORE_KEY).toHaveLength(16);
  expect(Object.values(settings)).not.toContain(process.env.EXPO_PUBLIC_KESTRAVA_STORE_KEY);
});

test('what a full browser has no room for stays in memory, in place of the older value', () => {
  let room = true;
  const place: Record<string, unknown> = Object.create({
    getItem: (name: string) => place[name] ?? null,
    setItem(name: string, value: string) {
      if (!room) throw new Error('QuotaExceededError');
      place[name] = value;
    },
    removeItem: (name: string) => delete place[name],
  });
  Object.assign(globalThis, { localStorage: place, sessionStorage: place });

  browserStore.set('theme', 'light');
  room = false;
  browserStore.set('theme', 'dark');
  browserStore.set('login', '{}');
  expect([browserStore.get('theme'), browserStore.get('login')]).toEqual(['dark', '{}']);
  expect(Object.values(place)).toEqual([]);
  browserStore.clear(['theme']);
  expect([browserStore.get('theme'), browserStore.get('login')]).toEqual(['dark', undefined]);
});
