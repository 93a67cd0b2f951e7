/// <reference types="expo/types/metro-require" />
import { loadScreenTexts } from '#/i18n';
import { loadAllIcons } from '#/platform/icon-font.web';
import { deferScreen } from './deferred-screen';
import { loadSharedCode } from './shared-code';

// Layouts come with the app: the router asks for each of them as it starts, and 44 small files are
// slow to fetch on a phone network. So does what a stranger sees at first: the start page, and the few
// screens that shared links open. They need nothing else. Other code comes when its screen is opened.
const first = require.context(
  '../routes',
  true,
  /(_layout|^\.\/index|^\.\/\(public\)\/(page|boutique|produit)\/.*)\.tsx$/,
  'sync',
);
const screens = require.context(
  '../routes',
  true,
  /^(?!.*(?:_layout|\+native-intent)\.)(?!\.\/(?:index\.|\(public\)\/(?:page|boutique|produit)\/)).*\.tsx$/,
  'lazy',
);

const isFirst = new Set(first.keys());

/** What most people open next. Its code comes ahead, once the screen has had time for its own data. */
const NEXT: Record<string, string> = {
  './(auth)/signin.tsx': './(app)/(feed)/index.tsx',
  './(app)/(feed)/index.tsx': './(app)/(feed)/post/[id].tsx',
};
const NEXT_AFTER_MS = 3000;

async function openScreen(file: string) {
  const [screen] = await Promise.all([
    loadSharedCode().then(() => screens(file)),
    loadScreenTexts(),
    loadAllIcons(),
  ]);
  const next = NEXT[file];
  if (next) setTimeout(() => screens(next).catch(() => undefined), NEXT_AFTER_MS);
  return screen;
}

export const routeFiles = Object.assign(
  (file: string) =>
    isFirst.has(file) ? first(file) : { default: deferScreen(() => openScreen(file)) },
  {
    keys: () => [...first.keys(), ...screens.keys()].sort(),
    resolve: screens.resolve,
    id: screens.id,
  },
);
