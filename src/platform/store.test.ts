import { store } from './store';

test('clearing the store keeps only what is named', () => {
  store.set('theme', 'dark');
  store.set('login', '{}');
  store.clear(['theme']);
  expect([store.get('theme'), store.get('login')]).toEqual(['dark', undefined]);
});
