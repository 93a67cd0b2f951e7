/*
 * Follows the imports of the screens a browser shows first and fails if a file reached that way
 * calls `useTranslation` directly. Source files are read as text and searched with regular
 * expressions, so none of them is run. The matching routes start a set, `fileOf` turns each local
 * import into a path, and the set grows until no new file turns up. Paths start at `src`, so the
 * test must run from the folder that holds it.
 */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { expect, it } from 'vitest';

/** What a browser shows without the other texts: every layout, and the entrances of `route-files.web.ts`. */
const SHOWN_FIRST =
  /(_layout|^index|^\(auth\)\/signin|^\(public\)\/(page|boutique|produit)\/.*)\.tsx$/;

/**
 * Captures the module name of a static import or re-export that starts a line: `import { a } from
 * './b'` gives `./b`. `[^;']*` also crosses line breaks, so a list of names over several lines
 * still matches, and the optional part admits a bare `import './b'`. Statements with `type` right
 * after the keyword are left out, as they load nothing at run time; `import('./b')` doesn't match
 * either.
 */
const IMPORTS = /^(?:import|export) (?!type )(?:[^;']* from )?'([^']+)';/gm;
/**
 * The order decides: where both `.web.tsx` and `.tsx` exist, the web file is followed, as it is
 * the one a browser gets.
 */
const ENDINGS = ['.web.tsx', '.web.ts', '.tsx', '.ts', '/index.ts'];

function fileOf(name: string, importer: string) {
  // `#/` stands for `src`, so `#/a/b` becomes `src/a/b`; other names are resolved from the folder
  // of the importing file.
  const path = name.startsWith('#/') ? join('src', name.slice(2)) : join(dirname(importer), name);
  // Gives undefined when no ending leads to a file, as for an image import, and the caller then
  // skips that name.
  return ENDINGS.map((ending) => path + ending).find(existsSync);
}

it('strangers read no keys: all that they see first has its texts from useFirstTexts', () => {
  // Routes are tested by their path below `src/routes`: a `_layout.tsx` counts in every folder,
  // but `index.tsx` only at the top.
  const files = new Set(
    readdirSync('src/routes', { recursive: true, encoding: 'utf8' })
      .filter((route) => SHOWN_FIRST.test(route))
      .map((route) => join('src/routes', route)),
  );
  const mistaken = [];
  // It grows while it is gone through.
  for (const file of files) {
    const code = readFileSync(file, 'utf8');
    // The opening bracket matters: merely naming the hook, as `first-texts.ts` does to give it
    // another type, is not a call.
    if (code.includes('useTranslation(')) mistaken.push(file);
    for (const [, name = ''] of code.matchAll(IMPORTS)) {
      // Names that start with neither `#` nor `.` are packages and aren't followed.
      const needed = /^[#.]/.test(name) && fileOf(name, file);
      // A set ignores a path it already holds, so files that import each other don't keep the loop
      // going.
      if (needed) files.add(needed);
    }
  }
  // Proves that the walk really went past the routes; if the patterns stopped matching, `mistaken`
  // would be empty and the next check would pass for nothing.
  expect(files).toContain('src/features/landing/LandingPage.tsx');
  // Comparing the whole list, not its length, makes a failure print the paths concerned.
  expect(mistaken).toEqual([]);
});
