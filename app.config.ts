import type { ExpoConfig } from 'expo/config';

const brandName = process.env.EXPO_PUBLIC_BRAND_NAME || 'Orvelle';

// Downloaded code is only taken when it can be checked: both the address and the
// signing certificate must be configured, or the phone runs what it was installed with.
const updateUrl = process.env.UPDATE_URL;
const updateCertificate = process.env.UPDATE_CERTIFICATE;
const updates =
  updateUrl && updateCertificate
    ? {
        url: updateUrl,
        codeSigningCertificate: updateCertificate,
        codeSigningMetadata: { keyid: 'main', alg: 'rsa-v1_5-sha256' as const },
      }
    : { enabled: false };

const config: ExpoConfig = {
  name: brandName,
  slug: 'dedevav',
  scheme: 'dedevav',
  version: '1.0.0',
  orientation: 'portrait',
  userInterfaceStyle: 'automatic',
  icon: './assets/images/brand/icon.png',
  runtimeVersion: { policy: 'appVersion' },
  updates,
  android: {
    package: process.env.ANDROID_PACKAGE || 'app.dedevav',
    googleServicesFile: process.env.GOOGLE_SERVICES_FILE || undefined,
    adaptiveIcon: {
      foregroundImage: './assets/images/brand/adaptive.png',
      backgroundColor: '#C8447A',
    },
    // Only the development menu would draw over other apps.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
  },
  web: { bundler: 'metro', output: 'single', favicon: './assets/images/brand/favicon.png' },
  plugins: [
    './scripts/android-release',
    [
      'expo-router',
      { root: 'src/routes', sitemap: false, asyncRoutes: { web: true, default: false } },
    ],
    'expo-secure-store',
    'expo-localization',
    // Photos only: without this the phone would ask for the microphone, too.
    ['expo-image-picker', { microphonePermission: false }],
    ['expo-camera', { microphonePermission: false, recordAudioAndroid: false }],
    // Without reading the chips of passports, which would add to the size of the app.
    ['@didit-protocol/sdk-react-native', { androidVariant: 'core', iosVariant: 'core' }],
    ['expo-notifications', { icon: './assets/images/brand/notification.png', color: '#C8447A' }],
    [
      'expo-splash-screen',
      {
        image: './assets/images/brand/splash.png',
        backgroundColor: '#FFFFFF',
        dark: { backgroundColor: '#121212' },
      },
    ],
  ],
  // Push messages are addressed to the project.
  extra: { eas: { projectId: process.env.EXPO_PROJECT_ID } },
  experiments: { reactCompiler: true, typedRoutes: false },
};

export default config;
