import { type AppConfigData, isAppConfig } from '@/session/appConfig';

/** The brokerage's configuration in a scanned code: base64 of a JSON record, one byte a character. */
export function readConfigCode(code: string): AppConfigData | undefined {
  try {
    const record: unknown = JSON.parse(atob(code));
    return isAppConfig(record) ? record : undefined;
  } catch {
    return undefined;
  }
}
