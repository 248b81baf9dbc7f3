import { cleanupAsync } from '@testing-library/react-native/build/cleanup';
import { configure } from '@testing-library/react-native/build/config';
import { Platform } from 'react-native';

process.env.EXPO_PUBLIC_KESTRAVA_STORE_KEY = '0123456789abcdef';

/** What a test waits for comes late on a busy machine. One that waits in vain fails all the same. */
configure({ asyncUtilTimeout: 30_000 });

/** What a test has drawn goes with it, before its timers draw it once more. */
afterEach(cleanupAsync);

/** Whatever moves is at its end at once. */
Object.assign(Platform.constants, { isDisableAnimations: true });

/** The phone's store, without the phone. */
jest.mock('react-native-mmkv', () => ({
  createMMKV: () => {
    const values = new Map<string, string>();
    return {
      getString: (key: string) => values.get(key),
      set: (key: string, value: string) => values.set(key, value),
      remove: (key: string) => values.delete(key),
      getAllKeys: () => [...values.keys()],
    };
  },
}));

/** Icons draw at once instead of waiting for their font. */
jest.mock('expo-font', () => ({ ...jest.requireActual('expo-font'), isLoaded: () => true }));

/** What is no longer shown is forgotten minutes later. No worker stays for that. */
jest.mock('@tanstack/react-query', () => {
  const library: typeof import('@tanstack/react-query') = jest.requireActual('@tanstack/react-query');
  library.timeoutManager.setTimeoutProvider<NodeJS.Timeout>({
    setTimeout: (...timer) => setTimeout(...timer).unref(),
    clearTimeout: (timer) => clearTimeout(timer),
    setInterval: (...timer) => setInterval(...timer).unref(),
    clearInterval: (timer) => clearInterval(timer),
  });
  return library;
});
