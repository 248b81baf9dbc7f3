import { Linking } from 'react-native';
import { showAlert } from './alert';
import { messageAddress } from './messageAddress';

/** Opens the user's own messages, with this text to this number. He sends it himself. */
export const writeMessage = async (phoneNumber: string, text: string): Promise<void> => {
  await Linking.openURL(messageAddress(phoneNumber, text));
};

/** Opens a new message to this address in the user's own mail. Not every phone has one. */
export async function writeMail(address: string): Promise<void> {
  try {
    await Linking.openURL(`mailto:${address}`);
  } catch {
    showAlert('Nu am putut deschide aplicația de e-mail.', address);
  }
}
