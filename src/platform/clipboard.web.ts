import { getStringAsync, setStringAsync } from 'expo-clipboard';

export const clipboard = {
  /** Looking would ask for permission each time, so the browser always answers yes. */
  hasText: async () => true,
  read: getStringAsync,
  write: setStringAsync,
};
