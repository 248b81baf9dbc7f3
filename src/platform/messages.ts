import { Linking } from 'react-native';
import { messageAddress } from './messageAddress';

/** Opens the user's own messages, with this text to this number. He sends it himself. */
export const writeMessage = async (phoneNumber: string, text: string): Promise<void> => {
  await Linking.openURL(messageAddress(phoneNumber, text));
};
