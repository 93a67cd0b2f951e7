// Proves the phone build: the Android bundle runs (tests/phone), also as byte code, and the native project is whole.
// The store package itself is made where Android's build tools are at hand.
import {
  cpSync,
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { installPackages, run } from './prepare.mjs';

installPackages();
const root = join(import.meta.dirname, '..');
const folder = mkdtempSync(join(tmpdir(), 'phone-'));
const env = { CI: '1', EXPO_OFFLINE: '1' };

function fail(why) {
  console.error(`Phone build: ${why}`);
  process.exit(1);
}

// In the form that Node can run, too.
const bundle = join(folder, 'bundle');
const options = ['--no-bytecode', '--no-minify', '--output-dir', bundle];
if (!run('expo', ['export', '--platform', 'android', ...options], env)) {
  fail('the bundle was not built');
}
const code = join(bundle, '_expo/static/js/android');
const [entry] = existsSync(code) ? readdirSync(code).filter((name) => name.endsWith('.js')) : [];
if (!entry) fail('no code came out');
const app = join(code, entry);
const { buildHermesBundleAsync } = await import(
  '@expo/metro-config/build/serializer/exportHermes.js'
);
const { hbc } = await buildHermesBundleAsync({
  projectRoot: root,
  filename: entry,
  code: readFileSync(app, 'utf8'),
  minify: true,
});
console.log(`Android bundle: ${(hbc.length / 1e6).toFixed(1)} MB`);
if (!run('vitest', ['run', '--project', 'phone'], { PHONE_BUNDLE: app })) {
  fail(`the app has faults. Try again: PHONE_BUNDLE=${app} npx vitest run --project phone`);
}

// Generated in a copy: a native project in the checkout would take part in later builds.
const project = join(folder, 'project');
cpSync(root, project, {
  recursive: true,
  filter: (path) => !/[\\/](node_modules|\.git|\.data[^\\/]*|dist|\.expo|android|ios)$/.test(path),
});
symlinkSync(join(root, 'node_modules'), join(project, 'node_modules'));
if (!run('expo', ['prebuild', '--platform', 'android', '--no-install'], env, project)) {
  fail('the native project was not generated');
}
const manifest = readFileSync(join(project, 'android/app/src/main/AndroidManifest.xml'), 'utf8');
if (!manifest.includes('android:scheme="dedevav"')) fail('the app would not open its own links');
if (!/SYSTEM_ALERT_WINDOW"[^>]*remove/.test(manifest)) fail('it would ask to draw over other apps');
const gradle = readFileSync(join(project, 'android/app/build.gradle'), 'utf8');
if (!/release \{[^}]*signingConfigs\.release/.test(gradle))
  fail('releases would have the debug key');
rmSync(folder, { recursive: true });
console.log('Phone build: the app runs and its native project is whole');
