import { Share } from 'react-native';

/** Offers a text to the phone's other apps. `name` is for browsers, which make a file of it. */
export async function shareText(text: string, _name: string): Promise<void> {
  await Share.share({ message: text });
}
