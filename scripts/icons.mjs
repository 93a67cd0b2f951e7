// Cuts the icon font down to the icons that the source names: 30 kB in place of 380. Browsers get those of
// the start page and the sign-in screen in a font of their own.
// Any text in src/ that is an icon's name counts as a use, so nothing has to be listed.
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join, relative } from 'node:path';
import subsetFont from 'subset-font';

const root = join(import.meta.dirname, '..');
const require = createRequire(import.meta.url);
const vendor = '@expo/vector-icons/build/vendor/react-native-vector-icons';
const glyphs = require(`${vendor}/glyphmaps/Ionicons.json`);
const mapFile = join(root, 'src/ui/icons.gen.ts');
// With what may come up before another screen is opened: the way in, failures, messages, unknown addresses.
const START_PAGE =
  /^src\/(features\/(landing|auth\/(EntryScreen|components))|shell|ui\/(states|tones|NotFoundScreen))\b/;

const all = new Set();
const start = new Set();
for (const entry of readdirSync(join(root, 'src'), { recursive: true, withFileTypes: true })) {
  if (!entry.isFile() || !/\.tsx?$/.test(entry.name) || entry.name.endsWith('.gen.ts')) continue;
  const file = join(entry.parentPath, entry.name);
  const isFirst = START_PAGE.test(relative(root, file));
  for (const [, name] of readFileSync(file, 'utf8').matchAll(/['"`]([a-z][a-z0-9-]*)['"`]/g)) {
    if (!Object.hasOwn(glyphs, name)) continue;
    all.add(name);
    if (isFirst) start.add(name);
  }
}

const map = Object.fromEntries([...all].sort().map((name) => [name, glyphs[name]]));
const text = `// Made by scripts/icons.mjs. On the start page: ${[...start].sort().join(', ')}
export const glyphs: Record<string, number> = ${JSON.stringify(map, null, 2)};\n`;

const FONTS = [
  { file: 'icons.ttf', icons: all, targetFormat: 'truetype' },
  { file: 'icons.woff2', icons: all, targetFormat: 'woff2' },
  { file: 'icons-start.woff2', icons: start, targetFormat: 'woff2' },
];
const folder = join(root, 'assets/fonts');
const isMade =
  existsSync(mapFile) &&
  readFileSync(mapFile, 'utf8') === text &&
  FONTS.every(({ file }) => existsSync(join(folder, file)));
if (!isMade) {
  const font = readFileSync(require.resolve(`${vendor}/Fonts/Ionicons.ttf`));
  mkdirSync(folder, { recursive: true });
  for (const { file, icons, targetFormat } of FONTS) {
    const letters = String.fromCodePoint(...[...icons].map((name) => glyphs[name]));
    writeFileSync(join(folder, file), await subsetFont(font, letters, { targetFormat }));
  }
  writeFileSync(mapFile, text);
}
