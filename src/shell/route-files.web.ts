/// <reference types="expo/types/metro-require" />
import { loadScreenTexts } from '#/i18n';
import { loadAllIcons } from '#/platform/icon-font.web';
import { deferScreen } from './deferred-screen';
import type { PageCode } from './page-code';

// Layouts come with the app: the router asks for each of them as it starts.
const layouts = require.context('../routes', true, /_layout\.tsx$/, 'sync');
const screens = require.context(
  '../routes',
  true,
  /^(?!.*(?:_layout|\+native-intent)\.).*\.tsx$/,
  'lazy',
);

const isLayout = new Set(layouts.keys());

/**
 * What people see first: the start page, what shared links open, and the way in. Their texts and icons come
 * with the app, so that nothing else has to be waited for.
 */
const isEntrance = (file: string) =>
  /^\.\/(index|\(auth\)\/signin|\(public\)\/(page|boutique|produit)\/.*)\.tsx$/.test(file);

/** What most people open next. Its code comes ahead, once the screen has had time for its own data. */
const NEXT: Record<string, string> = {
  './index.tsx': './(auth)/signin.tsx',
  './(auth)/signin.tsx': './(app)/(feed)/index.tsx',
  './(app)/(feed)/index.tsx': './(app)/(feed)/post/[id].tsx',
};
const NEXT_AFTER_MS = 3000;

function fetchAhead(file: string) {
  // People who pay for each megabyte may ask for nothing but what they open.
  if ((navigator as { connection?: { saveData?: boolean } }).connection?.saveData) return;
  // A development server has no such page.
  const { pageCode } = globalThis as { pageCode?: PageCode };
  pageCode?.load(file.replace('./', 'routes/').replace('.tsx', '')).catch(() => undefined);
  void loadWords(file).catch(() => undefined);
}

/** The texts and icons of a screen. */
const loadWords = (file: string) =>
  Promise.all(isEntrance(file) ? [] : [loadScreenTexts(), loadAllIcons()]);

async function openScreen(file: string) {
  const [screen] = await Promise.all([screens(file), loadWords(file)]);
  const next = NEXT[file];
  if (next) setTimeout(() => fetchAhead(next), NEXT_AFTER_MS);
  return screen;
}

export const routeFiles = Object.assign(
  (file: string) =>
    isLayout.has(file) ? layouts(file) : { default: deferScreen(() => openScreen(file)) },
  {
    keys: () => [...layouts.keys(), ...screens.keys()].sort(),
    resolve: screens.resolve,
    id: screens.id,
  },
);
