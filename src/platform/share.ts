import { Share } from 'react-native';

/** Shares text with the phone's other apps. In a browser, the text is saved as a file with this name instead. */
export async function shareText(text: string, _name: string): Promise<void> {
  await Share.share({ message: text });
}

/**
 * Shares a message, such as a link, with the phone's other apps. The web version resolves to `'copied'` if the browser
 * can't share and the message was copied instead.
 */
export async function shareMessage(message: string): Promise<'shared' | 'copied'> {
  await Share.share({ message });
  return 'shared';
}
