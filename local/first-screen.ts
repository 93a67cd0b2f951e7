import { execFileSync } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';
// @ts-expect-error: it has no types.
import subsetFont from 'subset-font';
import type { renderFirstScreens } from '../src/features/landing/first-screen.tsx';
import { buildEnvironment } from './deployment.ts';

const root = join(dirname(fileURLToPath(import.meta.url)), '..');
type FirstScreens = Awaited<ReturnType<typeof renderFirstScreens>>;

/** Renders the components in a process of their own, as they leave timers and globals behind. */
async function render(): Promise<FirstScreens> {
  const folder = mkdtempSync(join(tmpdir(), 'first-screen-'));
  const outfile = join(folder, 'render.cjs');
  try {
    await build({
      stdin: {
        contents: `
          import { renderFirstScreens } from './src/features/landing/first-screen';
          renderFirstScreens().then((screens) =>
            process.stdout.write(JSON.stringify(screens), () => process.exit()));
        `,
        resolveDir: root,
      },
      outfile,
      bundle: true,
      platform: 'node',
      jsx: 'automatic',
      define: {
        __DEV__: 'false',
        'process.env.EXPO_OS': '"web"',
        'process.env.NODE_ENV': '"production"',
      },
      alias: { 'react-native': 'react-native-web' },
      resolveExtensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.js', '.json'],
      mainFields: ['module', 'main'],
      loader: { '.js': 'jsx', '.jpg': 'empty', '.ttf': 'empty', '.woff2': 'empty' },
      logLevel: 'warning',
    });
    const options = { encoding: 'utf8', env: buildEnvironment() } as const;
    return JSON.parse(execFileSync(process.execPath, [outfile], options));
  } finally {
    rmSync(folder, { recursive: true });
  }
}

/** The style sheet without the classes that the screens don't have. */
function usedStyles({ styles, screens }: FirstScreens): string {
  const html = screens.map((screen) => screen.html).join();
  const rules = styles
    .replace(/<.*?>/g, '')
    .split('\n')
    .filter((rule) => {
      const name = rule.match(/^\.([\w-]+)/)?.[1];
      return !name || html.includes(name);
    })
    .join('\n');
  return `<style>${rules}</style>`;
}

/** The accent words' font with their letters only: small enough to come with the page. */
async function accentFace({ accents, accentFont }: FirstScreens): Promise<string> {
  const font = readFileSync(join(root, 'assets/fonts/landing-accent.woff2'));
  const letters = await subsetFont(font, accents, { targetFormat: 'woff2' });
  return `@font-face { font-family: '${accentFont}'; font-style: italic; src: url(data:font/woff2;base64,${letters.toString('base64')}) }`;
}

// Runs in the browser, before the app is there. `src/platform/landing.web.ts` goes on from here.
const SHOW = `{
  let stored = {};
  try { stored = { ...localStorage }; } catch {}
  const isStranger = !Object.keys(stored).some((key) => /-auth-token$/.test(key));
  const isDark = document.documentElement.style.backgroundColor !== '';
  const language = stored['dedevav:language'] ?? navigator.language.slice(0, 2);
  const place = document.getElementById('first-screen');
  // With an error in its address it leads to another screen.
  const isStart = location.pathname === '/' && !location.search.includes('error_code=');
  if (isStranger && !isDark && isStart) {
    const screen = (language === 'en' ? 'en' : 'fr') + (innerWidth < WIDE ? '' : '-wide');
    place.append(document.getElementById('first-screen-' + screen).content);
    place.addEventListener('click', ({ target }) => {
      const control = target.closest('[aria-label]');
      if (!control) return;
      place.querySelector('[aria-busy]')?.removeAttribute('aria-busy');
      control.setAttribute('aria-busy', 'true');
    });
  } else if (!isStranger || isDark || !/^\\/(page|boutique|produit)\\/[^/]+$/.test(location.pathname)) {
    place.remove();
  }
  for (const template of document.querySelectorAll('template')) template.remove();
}`;

/** What the page itself runs before the app is there, as every supported browser can read it. */
export async function bundleForPage(file: string, values: Record<string, unknown> = {}) {
  const env = buildEnvironment();
  const settings = Object.entries(env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .map(([name, value]) => [`process.env.${name}`, value] as const);
  const all = Object.entries({ ...Object.fromEntries(settings), ...values });
  const { outputFiles } = await build({
    entryPoints: [join(root, file)],
    bundle: true,
    write: false,
    minify: true,
    format: 'iife',
    target: 'es2020',
    define: {
      'process.env': '{}',
      ...Object.fromEntries(all.map(([name, value]) => [name, JSON.stringify(value)])),
    },
    logLevel: 'warning',
  });
  return outputFiles[0]!.text;
}

/** Such a script inside the page. */
export async function pageScript(file: string, values?: Record<string, unknown>) {
  return `<script>${(await bundleForPage(file, values)).replaceAll('</', '<\\/')}</script>`;
}

/**
 * Writes the start page's first screen into the HTML, so that strangers on slow networks can read
 * and press while the app is loading.
 */
export async function addFirstScreen(page: string): Promise<string> {
  const rendered = await render();
  const templates = rendered.screens.map(
    ({ language, wide, html }) =>
      `<template id="first-screen-${language}${wide ? '-wide' : ''}">${html}</template>`,
  );
  const head = `<style>
      ${await accentFace(rendered)}
      #first-screen { position: fixed; inset: 0; z-index: 1; display: flex; }
      #first-screen [aria-busy] { animation: arriving 0.6s ease-in-out infinite alternate; }
    </style></head>`;
  const body = `<div id="first-screen">${usedStyles(rendered)}</div>
    ${templates.join('\n')}
    <script>${SHOW.replace('WIDE', String(rendered.wideFrom))}</script>
    ${await pageScript('src/features/visitors/early-view.ts')}
    <div id="root">`;
  // Functions, as the texts may hold what `replace` takes for a pattern.
  return page.replace('</head>', () => head).replace('<div id="root">', () => body);
}
