import { Linking } from 'react-native';
import { webAddress } from './webAddress';

/** Opens a page in the system's browser. */
export const openAddress = async (address: string): Promise<void> => {
  await Linking.openURL(webAddress(address));
};
