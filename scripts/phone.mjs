// Proves the phone build: the Android bundle in byte code, and the generated native project.
// The store package itself is made where Android's build tools are at hand.
import {
  cpSync,
  existsSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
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

const bundle = join(folder, 'bundle');
if (!run('expo', ['export', '--platform', 'android', '--output-dir', bundle], env)) {
  fail('the bundle was not built');
}
const code = join(bundle, '_expo/static/js/android');
const [entry] = existsSync(code) ? readdirSync(code).filter((name) => name.endsWith('.hbc')) : [];
if (!entry) fail('no byte code came out');
console.log(`Android bundle: ${(statSync(join(code, entry)).size / 1e6).toFixed(1)} MB`);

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
console.log('Phone build: bundle and native project are whole');
