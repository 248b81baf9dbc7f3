import { getStringAsync, setStringAsync } from 'expo-clipboard';
import { showAlert } from './alert';

/** A browser lets a page copy soon after a press, not long after it: then another press copies. */
async function write(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    if (navigator.userActivation?.isActive) await setStringAsync(text);
    else await new Promise<void>((copied) => askForPress(text, copied));
  }
}

const askForPress = (text: string, copied: () => void) =>
  showAlert('Textul este pregătit', text, [{ text: 'Copiază', onPress: () => setStringAsync(text).finally(copied) }]);

export const clipboard = {
  /** Looking would ask for permission each time, so the browser always answers yes. */
  hasText: async () => true,
  read: getStringAsync,
  write,
};
