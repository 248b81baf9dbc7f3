import { Linking } from 'react-native';
import { messageAddress } from './messageAddress';

/** Opens the user's own messages, with this text to this number. He sends it himself. */
export const writeMessage = async (phoneNumber: string, text: string): Promise<void> => {
  await Linking.openURL(messageAddress(phoneNumber, text));
};

/** Opens a new message to this address in the user's own mail. */
export const writeMail = async (address: string): Promise<void> => {
  await Linking.openURL(`mailto:${address}`);
};
