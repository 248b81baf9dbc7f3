import { setStatusBarStyle } from 'expo-status-bar';
import { statusBar } from './statusBar';

jest.mock('expo-status-bar', () => ({ setStatusBarStyle: jest.fn() }));
const signs = () => jest.mocked(setStatusBarStyle).mock.lastCall?.[0];

test('a screen that opens behind the lock gets its signs when the lock has gone', () => {
  const unlock = statusBar.cover('dark');
  statusBar.show('light');
  expect(signs()).toBe('dark');
  unlock();
  expect(signs()).toBe('light');
});
