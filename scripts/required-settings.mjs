// Refuses a build for other people's devices that would not find its backend there, or would give away its key.
// For Android, with --android, Gradle asks.
import { join } from 'node:path';
import { installPackages } from './prepare.mjs';

installPackages();
const { parseProjectEnv } = await import('@expo/env');
const root = join(import.meta.dirname, '..');
const settings = {
  ...parseProjectEnv(root, { mode: 'production', silent: true }).env,
  ...process.env,
};

const REQUIRED = ['EXPO_PUBLIC_BACKEND_URL', 'EXPO_PUBLIC_ANON_KEY', 'EXPO_PUBLIC_WEB_ORIGIN'];
// Phones would never receive a push.
if (process.argv.includes('--android')) REQUIRED.push('EXPO_PROJECT_ID');

/** A key that opens everything: a secret one, or the token that came before it. */
function isSecretKey(value) {
  if (value.startsWith('sb_secret_')) return true;
  try {
    return JSON.parse(Buffer.from(value.split('.')[1], 'base64url')).role === 'service_role';
  } catch {
    return false;
  }
}

// Browsers would refuse to ask any other.
const ADDRESSES = ['EXPO_PUBLIC_BACKEND_URL', 'EXPO_PUBLIC_WEB_ORIGIN', 'EXPO_PUBLIC_RELAY_URL'];
const unsafe = ADDRESSES.filter((name) => {
  const value = settings[name]?.trim();
  return value && !value.startsWith('https://');
});

const missing = REQUIRED.filter((name) => !settings[name]?.trim());
// Whoever lost their account, or hears by e-mail that somebody took it, is sent to the support.
const SUPPORT = ['EXPO_PUBLIC_SUPPORT_EMAIL', 'EXPO_PUBLIC_SUPPORT_WHATSAPP_URL'];
const [email, chat] = SUPPORT.map((name) => settings[name]?.trim());
if (!email && !/^https:\/\//i.test(chat ?? '')) missing.push(SUPPORT.join(' or '));
const secret = Object.keys(settings).filter(
  (name) => name.startsWith('EXPO_PUBLIC_') && isSecretKey(settings[name].trim()),
);
if (missing.length > 0) {
  console.error(
    `A release needs these settings, in .env or the environment: ${missing.join(', ')}`,
  );
}
if (unsafe.length > 0) {
  console.error(`These settings have to begin with https://: ${unsafe.join(', ')}`);
}
if (secret.length > 0) {
  console.error(
    `Everybody could read this secret key in the app: ${secret.join(', ')}. The public one belongs there.`,
  );
}
process.exit(missing.length + unsafe.length + secret.length > 0 ? 1 : 0);
