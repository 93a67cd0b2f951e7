import { readdirSync, readFileSync, statSync } from 'node:fs';
import { basename, join } from 'node:path';
import { CODE_FILES, CODE_FOLDER, type CodeFiles } from './code-files.ts';

/**
 * What people may have to load, in compressed bytes: they pay by the megabyte, and wait two seconds for each hundred
 * thousand. Something that only some need belongs behind an `import()`.
 */
export const LIMITS = {
  /** A stranger's visit of the start page, with its pictures. */
  start: 420_000,
  /** The sign-in screen, opened first. */
  signin: 400_000,
  /** The feed after it. */
  feed: 200_000,
  /** What a release of one changed line makes people load again. */
  update: 90_000,
};

export interface Weight {
  name: keyof typeof LIMITS;
  bytes: number;
  /** What it consists of, the largest first. */
  parts: string[];
}

export const inLines = (parts: { name: string; bytes: number }[]): string[] =>
  parts
    .sort((a, b) => b.bytes - a.bytes)
    .map(({ name, bytes }) => `${String(Math.round(bytes / 1000)).padStart(5)} kB  ${name}`);

/** What a build made of the app's code. */
export const readCodeFiles = (webFolder: string): CodeFiles =>
  JSON.parse(readFileSync(join(webFolder, CODE_FILES), 'utf8'));

const sizeOf = (webFolder: string, file: string) => statSync(join(webFolder, `${file}.br`)).size;

/** Weighs what can be told from the files of a build. */
export function weighCode(webFolder: string): Weight[] {
  const code = readCodeFiles(webFolder);
  const filesOf = (part: string) => code.parts[part]!.map((place) => code.files[place]!);
  const weighFile = (file: string) => ({ name: basename(file), bytes: sizeOf(webFolder, file) });
  const weigh = (name: Weight['name'], files: { name: string; bytes: number }[]): Weight => ({
    name,
    bytes: files.reduce((sum, { bytes }) => sum + bytes, 0),
    parts: inLines(files),
  });

  const known = new Set(filesOf('routes/(auth)/signin'));
  const feed = [...filesOf('routes/(app)/(feed)/index'), ...filesOf('i18n/fr/later')]
    .filter((file) => !known.has(file))
    .map((file) => weighFile(`${CODE_FOLDER}/${file}`));
  const fonts = join(webFolder, 'assets/assets/fonts');
  const icons = readdirSync(fonts).find((file) => /^icons\./.test(file))!;
  feed.push({ name: icons, bytes: statSync(join(fonts, icons)).size });

  // Packages change by themselves, and rarely.
  const own = [...code.first, ...code.files].filter((file) => !code.packages.includes(file));
  const [largest] = own
    .map((file) => weighFile(`${CODE_FOLDER}/${file}`))
    .sort((a, b) => b.bytes - a.bytes);
  return [weigh('feed', feed), weigh('update', [weighFile('index.html'), largest!])];
}

/** What the code that every screen needs consists of, the largest first; about, as it is compressed together. */
export function weighFirstCode(webFolder: string): string[] {
  const { first, firstCode } = readCodeFiles(webFolder);
  const all = Object.values(firstCode).reduce((sum, length) => sum + length, 0);
  const bytes = first.reduce((sum, file) => sum + sizeOf(webFolder, `${CODE_FOLDER}/${file}`), 0);
  return inLines(
    Object.entries(firstCode).map(([name, length]) => ({ name, bytes: (length / all) * bytes })),
  );
}
