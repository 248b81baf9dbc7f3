import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { type AppConfigData, AppConfigProviderContext } from '@/session/appConfig';
import { NotificationProvider } from '@/session/notifications';
import { KsThemeProvider } from '@/theme/theme';
import { AppConfig } from './AppConfig';

const camera: { onBarcodeScanned?: (code: { type: string; data: string }) => void } = {};
jest.mock('expo-camera', () => ({
  useCameraPermissions: () => [{ granted: true }],
  CameraView: (props: typeof camera) => {
    camera.onBarcodeScanned = props.onBarcodeScanned;
    return null;
  },
}));

const config: AppConfigData = {
  cognitoId: 'client',
  cognitoPoolId: 'eu-central-1_pool',
  apiUrl: 'https://api.example.ro',
  url: 'https://example.ro',
  brokerName: 'exemplu',
  brokerFriendlyName: 'Exemplu Broker',
};

test('a wrong code says so once in two seconds and keeps the camera open for the right one', async () => {
  jest.useFakeTimers();
  const onChangeAppConfig = jest.fn();
  const read = (data: string) => act(async () => camera.onBarcodeScanned?.({ type: 'qr', data }));
  render(
    <KsThemeProvider>
      <NotificationProvider>
        <AppConfigProviderContext value={{ appConfig: undefined, onChangeAppConfig }}>
          <AppConfig />
        </AppConfigProviderContext>
      </NotificationProvider>
    </KsThemeProvider>,
  );
  fireEvent.press(screen.getByText('Continuă către cameră'));
  await act(async () => {});

  await read('https://example.ro');
  screen.getByText('QR Cod Invalid');
  expect(camera.onBarcodeScanned).toBeUndefined();
  await act(() => jest.advanceTimersByTimeAsync(2000));
  await read(btoa(JSON.stringify(config)));
  expect(onChangeAppConfig.mock.calls).toEqual([[config]]);
  jest.useRealTimers();
});
