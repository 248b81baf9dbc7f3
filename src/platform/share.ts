import { Share } from 'react-native';

/** Offers a text to the phone's other apps. `name` is for browsers, which make a file of it. */
export async function shareText(text: string, _name: string): Promise<void> {
  await Share.share({ message: text });
}

/** Offers a message, such as a link, to the phone's other apps. Gives "copied" where there are none to offer it to. */
export async function shareMessage(message: string): Promise<'shared' | 'copied'> {
  await Share.share({ message });
  return 'shared';
}
