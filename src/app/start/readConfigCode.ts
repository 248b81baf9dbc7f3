import { settings } from '@/platform/settings';
import { type AppConfigData, isAppConfig } from '@/session/appConfig';

/**
 * The user's token is sent to this server, so only `https` and a plain host name are accepted. `https://a.ro@b.ro`, for
 * example, looks like a.ro but leads to b.ro. Development builds accept any address, as the backend may run locally.
 */
const isServer = (address: string) => /^https:\/\/[\w.-]+(:\d+)?(\/|$)/i.test(address) || !!settings.poolEndpoint;
/** Allows only letters, digits, "_" and "-", because part of the user pool's ID is inserted into the sign-in URL. */
const isPool = (id: string) => /^[\w-]+$/.test(id);

/** Reads the brokerage's configuration from a scanned QR code, which contains JSON in Base64 (Latin-1, not UTF-8). */
export function readConfigCode(code: string): AppConfigData | undefined {
  try {
    const record: unknown = JSON.parse(atob(code));
    return isAppConfig(record) && isServer(record.apiUrl) && isPool(record.cognitoPoolId) ? record : undefined;
  } catch {
    return undefined;
  }
}
