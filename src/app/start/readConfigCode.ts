import { type AppConfigData, isAppConfig } from '@/session/appConfig';

const FIELDS = ['cognitoId', 'cognitoPoolId', 'apiUrl', 'url', 'brokerName', 'brokerFriendlyName'];

/** The brokerage's configuration in a scanned code: base64 of a JSON record, one byte a character. */
export function readConfigCode(code: string): AppConfigData | undefined {
  try {
    const text = atob(code);
    if (!FIELDS.every((field) => text.includes(field))) return undefined;
    const record: unknown = JSON.parse(text);
    return isAppConfig(record) ? record : undefined;
  } catch {
    return undefined;
  }
}
