import type { ExpoConfig } from 'expo/config';

function configOf(version: string): ExpoConfig {
  jest.resetModules();
  jest.doMock('../../package.json', () => ({ version }));
  return require('../../app.config.js');
}

test('each release has a higher Android version code than the previous one, and iOS says why the app reads photos', () => {
  const configs = ['2.4.7', '2.4.10', '2.10.0', '3.0.0'].map(configOf);
  const numbers = configs.map(({ android }) => Number(android?.versionCode));
  expect(numbers.every((number, place) => number > (numbers[place - 1] ?? 1))).toBe(true);
  expect(configs[0].ios?.infoPlist?.NSPhotoLibraryUsageDescription).toMatch(/galerie/);
});
