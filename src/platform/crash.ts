import Constants from 'expo-constants';
import { Platform } from 'react-native';

/** Tells the crash service of an error that the app survived. */
export function recordError(name: string, text: string): void {
  const { android, ios } = Constants.expoConfig ?? {};
  const build = Platform.OS === 'ios' ? ios : android;
  // Without its file the service's native part is missing, or fails as soon as it is touched.
  if (!build?.googleServicesFile) return;
  const { getCrashlytics, recordError: record } = require('@react-native-firebase/crashlytics');
  record(getCrashlytics(), new Error(text), name);
}
