import { createContext, useContext } from 'react';
import { credentials } from '@/platform/credentials';
import { forgetFiles } from '@/platform/files';
import { store, tokenStore } from '@/platform/store';

/** Which brokerage this installation works for, as its QR code says. */
export type AppConfigData = {
  cognitoId: string;
  cognitoPoolId: string;
  apiUrl: string;
  url: string;
  brokerName: string;
  brokerFriendlyName: string;
};
type AppConfigContext = {
  appConfig: AppConfigData | undefined;
  onChangeAppConfig: (config?: AppConfigData) => void;
};

export const AppConfigProviderContext = createContext<AppConfigContext>({
  appConfig: undefined,
  onChangeAppConfig: () => {},
});

export const useAppConfig = () => useContext(AppConfigProviderContext);

const FIELDS = ['cognitoId', 'cognitoPoolId', 'apiUrl', 'url', 'brokerName', 'brokerFriendlyName'] as const;

/** All six are needed before anybody can sign in. */
export const isAppConfig = (value: unknown): value is AppConfigData =>
  typeof value === 'object' &&
  value !== null &&
  FIELDS.every((field) => typeof (value as Record<string, unknown>)[field] === 'string');

/** A record that can't be read counts as none: the user scans the code again. */
export function getAppConfigLs(): AppConfigData | undefined {
  try {
    const stored: unknown = JSON.parse(store.get('brokerConfig') ?? 'null');
    return isAppConfig(stored) ? stored : undefined;
  } catch {
    return undefined;
  }
}

/** With a brokerage leaves all that was kept while working for it. */
export function storeAppConfig(config: AppConfigData | undefined): void {
  if (config) {
    store.set('brokerConfig', JSON.stringify(config));
    return;
  }
  store.clear(['theme']);
  tokenStore.clear();
  void credentials.forget();
  forgetFiles();
}
