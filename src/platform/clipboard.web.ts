import { getStringAsync, setStringAsync } from 'expo-clipboard';
import { showAlert } from './alert';

/** Browsers only allow copying soon after a click. If the click was too long ago, an alert with a copy button opens. */
async function write(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text);
  } catch {
    if (navigator.userActivation?.isActive) await setStringAsync(text);
    else await new Promise<void>((onDone) => askForPress(text, onDone));
  }
}

const askForPress = (text: string, onDone: () => void) =>
  showAlert('Textul este pregătit', text, [{ text: 'Copiază', onPress: () => setStringAsync(text).finally(onDone) }]);

export const clipboard = {
  /** Always `true`, because the browser would ask the user for permission at every check. */
  hasText: async () => true,
  read: getStringAsync,
  write,
};
