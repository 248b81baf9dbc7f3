import { Linking } from 'react-native';

/** Opens a page in the system's browser. */
export const openAddress = async (address: string): Promise<void> => {
  await Linking.openURL(address);
};
