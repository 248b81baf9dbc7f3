import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** Reports an error to the crash service. Used for errors that didn't crash the app. */
export function recordError(name: string, text: string): void {
  const { android, ios } = Constants.expoConfig ?? {};
  const build = Platform.OS === 'ios' ? ios : android;
  // Without a `googleServicesFile`, the crash service's native module is missing or fails when it is first used.
  if (!build?.googleServicesFile) return;
  const { getCrashlytics, recordError: sendToService } = require('@react-native-firebase/crashlytics');
  sendToService(getCrashlytics(), new Error(text), name);
}
