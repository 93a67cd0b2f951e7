import type { AuthenticityCheck, AuthenticityRedFlag } from '../report.ts';

const isAboutAllergens = (text: string) => /allerg/i.test(text);

/** Leaving allergens out is allowed at low doses: it warns, and accuses nobody. */
export function softenAllergenCheck(check: AuthenticityCheck): AuthenticityCheck {
  if (check.source !== 'INCI_ALLERGENS' || check.status !== 'FAIL') return check;
  return { ...check, status: 'WARNING', detail: check.detail.replace(/\.FAIL$/, '.WARNING') };
}

export const capAllergenFlags = (flags: readonly AuthenticityRedFlag[]): AuthenticityRedFlag[] =>
  flags.map((flag) =>
    (flag.severity === 'HIGH' || flag.severity === 'CRITICAL') && isAboutAllergens(flag.issue ?? '')
      ? { ...flag, severity: 'MEDIUM' }
      : flag,
  );

const isLetter = (character: string | undefined) => /\p{L}/u.test(character ?? '');
const ABBREVIATION = /(^|[^a-z0-9_])(ex|env|etc|réf|ref|n°|cf)\.$/i;

/** Cuts a French text into its sentences: not inside a quotation, nor after an abbreviation. */
export function splitSentences(text: string): string[] {
  const characters = [...text];
  const sentences: string[] = [];
  let sentence = '';
  let isQuoted = false;
  for (const [i, character] of characters.entries()) {
    sentence += character;
    const isInWord =
      character === "'" && isLetter(characters[i - 1]) && isLetter(characters[i + 1]);
    if (character === '«') isQuoted = true;
    else if (character === '»') isQuoted = false;
    else if (character === '"' || (character === "'" && !isInWord)) isQuoted = !isQuoted;

    const isEnd =
      !isQuoted &&
      /[.!?]/.test(character) &&
      /^[ \n]?$/.test(characters[i + 1] ?? '') &&
      /^($|[\p{Lu}0-9«"'])/u.test(
        characters
          .slice(i + 1)
          .join('')
          .trimStart(),
      ) &&
      !ABBREVIATION.test(sentence);
    if (isEnd) {
      sentences.push(sentence.trim());
      sentence = '';
    }
  }
  return [...sentences, sentence.trim()].filter(Boolean);
}

/** Parts the short label that a line may begin with ("Odeur : légère") from its text. */
export function splitLeadLabel(line: string): { label: string | null; text: string } {
  const text = line.trim();
  const [, before = '', after = ''] = /^([^:]{2,}):\s+([\s\S]+)$/.exec(text) ?? [];
  const label = before.trim();
  const isLabel =
    label &&
    before.trimEnd().length <= 48 &&
    !/[.!?]/.test(label) &&
    label.split(/\s+/).length <= 7;
  if (!isLabel) return { label: null, text };
  const [first = '', ...rest] = after;
  return { label, text: first.toUpperCase() + rest.join('') };
}
