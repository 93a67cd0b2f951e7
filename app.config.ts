import type { ExpoConfig } from 'expo/config';

const brandName = process.env.EXPO_PUBLIC_BRAND_NAME ?? 'Orvelle';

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
  runtimeVersion: { policy: 'appVersion' },
  updates,
  android: { package: process.env.ANDROID_PACKAGE ?? 'app.dedevav' },
  web: { bundler: 'metro', output: 'single' },
  plugins: [
    ['expo-router', { root: 'src/routes', asyncRoutes: { web: true, default: false } }],
    'expo-secure-store',
    'expo-localization',
    // Photos only: without this the phone would ask for the microphone, too.
    ['expo-image-picker', { microphonePermission: false }],
    'expo-notifications',
  ],
  experiments: { reactCompiler: true, typedRoutes: false },
};

export default config;
