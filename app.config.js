const { withPodfileProperties } = require('expo/config-plugins');

/** The crash service's iOS part is installed in any case, and refuses static linking. */
const withDynamicFrameworks = (config) =>
  withPodfileProperties(config, (file) => {
    file.modResults['ios.useFrameworks'] = 'dynamic';
    return file;
  });

/** Where a build keeps the crash service's files; without them the app has no crash reports. */
const { KESTRAVA_ANDROID_SERVICES, KESTRAVA_IOS_SERVICES } = process.env;
const crashReports = KESTRAVA_ANDROID_SERVICES && KESTRAVA_IOS_SERVICES;

/** @type {import('expo/config').ExpoConfig} */
const config = {
  name: 'Kestrava',
  slug: 'kestrava',
  scheme: 'kestrava',
  version: require('./package.json').version,
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  ios: {
    bundleIdentifier: process.env.KESTRAVA_APP_ID ?? 'app.kestrava',
    supportsTablet: true,
    googleServicesFile: KESTRAVA_IOS_SERVICES,
    // The system's own sheets speak the app's language.
    infoPlist: { CFBundleDevelopmentRegion: 'ro' },
  },
  android: {
    package: process.env.KESTRAVA_APP_ID ?? 'app.kestrava',
    adaptiveIcon: { foregroundImage: './assets/adaptive-icon.png', backgroundColor: '#6559F7' },
    googleServicesFile: KESTRAVA_ANDROID_SERVICES,
  },
  web: { name: 'Kestrava', lang: 'ro', bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    ['expo-splash-screen', { image: './assets/splash.png', imageWidth: 160, backgroundColor: '#FFFFFF' }],
    [
      'expo-camera',
      {
        cameraPermission: 'Kestrava folosește camera pentru a scana codul QR al brokerajului.',
        microphonePermission: false,
        recordAudioAndroid: false,
      },
    ],
    ['expo-local-authentication', { faceIDPermission: 'Kestrava folosește Face ID pentru a debloca aplicația.' }],
    ['expo-contacts', { contactsPermission: 'Kestrava salvează clienții aleși în agenda telefonului.' }],
    'expo-secure-store',
    'expo-font',
    withDynamicFrameworks,
    ...(crashReports ? ['@react-native-firebase/app', '@react-native-firebase/crashlytics'] : []),
  ],
  experiments: { reactCompiler: true, baseUrl: process.env.KESTRAVA_BASE_URL },
};

module.exports = config;
