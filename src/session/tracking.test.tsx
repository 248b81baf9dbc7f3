import { renderHook } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';
import { replay } from '@/platform/replay';
import { settings } from '@/platform/settings';
import { type AppConfigData, AppConfigProviderContext } from './appConfig';
import { TrackingProvider, useTracking } from './tracking';

const appConfig = { brokerName: 'exemplu' } as AppConfigData;
const inBrokerage = ({ children }: PropsWithChildren) => (
  <AppConfigProviderContext value={{ appConfig, onChangeAppConfig: () => {} }}>
    <TrackingProvider>{children}</TrackingProvider>
  </AppConfigProviderContext>
);

test('session replay follows the signed-in user, and only runs if the build has the settings for it', () => {
  const fetchMock = jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
  const { startTracking } = renderHook(useTracking, { wrapper: inBrokerage }).result.current;
  startTracking({ id: 17, email: 'ana@example.ro' });
  replay.event('error-1', '{}');
  expect(fetchMock).not.toHaveBeenCalled();

  Object.assign(settings, { replayKey: 'ABCDEFGHIJ0123456789', replayUrl: 'https://replay.example.ro' });
  startTracking({ id: 17, email: 'ana@example.ro' });
  startTracking({ id: 18, email: 'ion@example.ro' });
  replay.event('error-2', '{}');
  replay.stop();
  replay.event('error-3', '{}');
  const messages = fetchMock.mock.calls.map(([, request]) => JSON.parse(String(request?.body)));
  expect(messages.map(({ userId }) => userId)).toEqual([
    ...Array(3).fill('exemplu-17'),
    ...Array(4).fill('exemplu-18'),
  ]);
  expect(messages.at(4).metadata).toEqual({ email: 'ion@example.ro' });
  expect(messages.at(-1)).toMatchObject({ event: 'error-2', payload: '{}' });
});
