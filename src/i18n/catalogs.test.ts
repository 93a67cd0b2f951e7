/*
 * Compares the French and English texts as flat lists of paths and strings, and the app's own
 * plural rules with those of the browser. Both languages are first joined from their parts in the
 * same way, with the admin texts as one more branch. The tests then look for paths lost in the
 * joining, for placeholders that differ between languages, and for numbers that fall into
 * different plural forms.
 */
import { expect, it } from 'vitest';
import { allTexts } from './all-texts';
import enAdmin from './en/admin';
import enFirst from './en/first';
import enLater from './en/later';
import frAdmin from './fr/admin';
import frFirst from './fr/first';
import frLater from './fr/later';
import { LANGUAGE_CODES } from './languages';
import { PluralRules } from './plural-rules';

/**
 * `allTexts` merges branches in depth, while this spread is shallow: an `admin` branch in either
 * part would be replaced as a whole.
 */
const en = { ...allTexts(enFirst, enLater), admin: enAdmin };
const fr = { ...allTexts(frFirst, frLater), admin: frAdmin };

/**
 * Walks down to the strings and joins the keys on the way: `{ a: { b: 'x' } }` gives `[['.a.b',
 * 'x']]`, with a dot in front. An empty branch gives no entries, and null would throw in
 * `Object.entries`.
 */
function texts(node: unknown, path = ''): [path: string, text: string][] {
  if (typeof node === 'string') return [[path, node]];
  return Object.entries(node as object).flatMap(([key, child]) => texts(child, `${path}.${key}`));
}
/**
 * Sorted, because languages may put the values in another order: "Reference {{id}} · {{date}}"
 * gives `{{date}}`, then `{{id}}`. Repeats are kept, so a value used twice in one language and
 * once in the other is a difference. Spaces inside the braces would not match.
 */
const placeholders = (text: string) => text.match(/\{\{\w+\}\}/g)?.sort() ?? [];

// Guards the merging in depth: if one part's branch simply replaced the other's, the paths of the
// first would be gone from the whole.
it('has the texts of both parts on a phone, where they have a branch in common', () => {
  const parts = [...texts(frFirst), ...texts(frLater)];
  const all = new Map(texts(fr));
  // Compares the missing paths with an empty list instead of counting them, so a failure shows
  // which they are. It looks at paths and not at the texts themselves.
  expect(parts.filter(([path]) => !all.has(path))).toEqual([]);
});

// That both languages have the same keys is the compiler's to check.
it('fills the same values into a text in both languages', () => {
  // Looked up by path for each French text. The `!` rests on both languages having the same keys:
  // a path missing in English would make `placeholders` throw.
  const english = new Map(texts(en));
  for (const [path, text] of texts(fr)) {
    // The path is given as the message, to tell which text fails.
    expect(placeholders(english.get(path)!), path).toEqual(placeholders(text));
  }
});

it.each(LANGUAGE_CODES)('counts in %s on a phone as browsers do', (language) => {
  // Chosen where languages part: English has the form `one` for 1 alone, French for 0, 1 and 1.5,
  // and some languages use it for 21 as well.
  const counts = [0, 1, 1.5, 2, 21];
  const own = new PluralRules(language);
  const browser = new Intl.PluralRules(language);
  // Compares the whole list of forms at once, so a failure shows the form of each number side by
  // side.
  expect(counts.map((n) => own.select(n))).toEqual(counts.map((n) => browser.select(n)));
});
