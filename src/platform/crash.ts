import { settings } from './settings';

/** Tells the crash service of an error that the app survived. */
export function recordError(name: string, text: string): void {
  if (!settings.crashReports) return;
  // Loaded late: without its service files the native part fails as soon as it is touched.
  const { getCrashlytics, recordError: record } = require('@react-native-firebase/crashlytics');
  record(getCrashlytics(), new Error(text), name);
}
