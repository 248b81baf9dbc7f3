import { getStringAsync, hasStringAsync, setStringAsync } from 'expo-clipboard';

export const clipboard = {
  hasText: hasStringAsync,
  read: getStringAsync,
  write: setStringAsync,
};
