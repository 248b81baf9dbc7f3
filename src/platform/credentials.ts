import { deleteItemAsync, getItemAsync, setItemAsync, WHEN_UNLOCKED_THIS_DEVICE_ONLY } from 'expo-secure-store';

const KEY = 'kestrava-password';

/** The one password that the phone remembers, in the system's own safe. */
export const credentials = {
  /** A safe that can't be read remembers nothing: the user types the password. */
  read: (): Promise<string | null> => getItemAsync(KEY).catch(() => null),
  remember: (password: string): Promise<void> =>
    setItemAsync(KEY, password, { keychainAccessible: WHEN_UNLOCKED_THIS_DEVICE_ONLY }).catch(() => {}),
  forget: (): Promise<void> => deleteItemAsync(KEY).catch(() => {}),
};
