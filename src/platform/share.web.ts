import { clipboard } from './clipboard';
import { saveFile } from './files';

export const shareText = (text: string, name: string): Promise<void> => saveFile(name, text);

/** Copies the message if the browser can't share it. Some browsers only allow sharing soon after a click. */
export async function shareMessage(message: string): Promise<'shared' | 'copied'> {
  try {
    await navigator.share({ text: message });
    return 'shared';
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return 'shared';
    await clipboard.write(message);
    return 'copied';
  }
}
