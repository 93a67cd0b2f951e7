// Cuts the icon font down to the icons that the source names: 20 kB in place of 380.
// Any text in src/ that is an icon's name counts as a use, so nothing has to be listed.
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import subsetFont from 'subset-font';

const root = join(import.meta.dirname, '..');
const require = createRequire(import.meta.url);
const vendor = '@expo/vector-icons/build/vendor/react-native-vector-icons';
const glyphs = require(`${vendor}/glyphmaps/Ionicons.json`);
const mapFile = join(root, 'src/ui/icons.gen.ts');
const fontFile = join(root, 'assets/fonts/icons.ttf');

const used = new Set();
for (const entry of readdirSync(join(root, 'src'), { recursive: true, withFileTypes: true })) {
  if (!entry.isFile() || !/\.tsx?$/.test(entry.name) || entry.name.endsWith('.gen.ts')) continue;
  const source = readFileSync(join(entry.parentPath, entry.name), 'utf8');
  for (const [, name] of source.matchAll(/['"`]([a-z][a-z0-9-]*)['"`]/g)) {
    if (Object.hasOwn(glyphs, name)) used.add(name);
  }
}

const map = Object.fromEntries([...used].sort().map((name) => [name, glyphs[name]]));
const text = `// Made by scripts/icons.mjs.\nexport const glyphs: Record<string, number> = ${JSON.stringify(map, null, 2)};\n`;
if (!existsSync(fontFile) || !existsSync(mapFile) || readFileSync(mapFile, 'utf8') !== text) {
  const font = readFileSync(require.resolve(`${vendor}/Fonts/Ionicons.ttf`));
  const subset = await subsetFont(font, String.fromCodePoint(...Object.values(map)), {
    targetFormat: 'truetype',
  });
  mkdirSync(join(root, 'assets/fonts'), { recursive: true });
  writeFileSync(fontFile, subset);
  writeFileSync(mapFile, text);
}
