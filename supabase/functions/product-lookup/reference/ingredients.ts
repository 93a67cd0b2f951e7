import { cutText } from '../../../../src/core/text-length.ts';

// Compares the ingredient list on a packaging with the official one, and forgives reading errors.

const MAX_ENTRIES = 120;

const MAY_CONTAIN = /\[\s*\+\s*\/?\s*-|\b(?:MAY CONTAIN|PEUT CONTENIR)\b/i;
const HEADING = /^\s*(?:INGR[EÉ]DIENTS?|COMPOSITION)\s*:?/i;
const DOSE = /\d(?:[.,]\d+)?\s*(?:mg|g|[µμ]g|mcg|ug|ui|iu|kcal|kj|%)(?!\p{L})/iu;

const spaced = (text: string): string =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036F]/g, '')
    .toUpperCase()
    .replace(/[^A-Z0-9]+/g, ' ')
    .trim();

const compact = (text: string): string => spaced(text).replaceAll(' ', '');

export interface IngredientEntry {
  /** As written. */
  label: string;
  /** Its names, which are written with "/" between them, reduced to letters and digits. */
  forms: string[];
}

/** A colorant's number, a mark for what could not be read, or a formula or batch code. */
function isNoIngredient(label: string): boolean {
  const text = spaced(label);
  return (
    !/[a-z]/i.test(label) ||
    /^CI ?\d{5}|\b(?:ILLISIBLE|ILLEGIBLE|UNREADABLE|CODE|F ?I ?L)\b|\d{6}/.test(text)
  );
}

export function parseIngredientList(list: unknown[]): IngredientEntry[] {
  return list
    .slice(0, MAX_ENTRIES)
    .filter((element) => typeof element === 'string')
    .flatMap((element) =>
      element
        .split(MAY_CONTAIN, 1)[0]!
        .replace(HEADING, '')
        .split(/[,;•·\n]|\s[-–]\s/),
    )
    .flatMap((piece) => {
      const name = piece.replace(/[*.]+$/, '').replace(/\s+/g, ' ');
      const label = cutText(name.trim(), 120);
      if (isNoIngredient(label)) return [];
      const forms = label.split('/').map(compact);
      const distinct = [...new Set(forms.filter((form) => form.length >= 2))].slice(0, 4);
      return distinct.length > 0 ? { label, forms: distinct } : [];
    })
    .slice(0, MAX_ENTRIES);
}

/** Can one text become the other by so many changed, missing or added characters? */
function withinEditDistance(one: string, other: string, limit: number): boolean {
  if (Math.abs(one.length - other.length) > limit) return false;
  if (limit === 0) return one === other;
  const far = limit + 1;
  let previous = Array.from({ length: other.length + 1 }, (_, column) => Math.min(column, far));
  for (let row = 1; row <= one.length; row++) {
    const current = Array<number>(other.length + 1).fill(far);
    if (row <= limit) current[0] = row;
    const last = Math.min(other.length, row + limit);
    for (let column = Math.max(1, row - limit); column <= last; column++) {
      const change = one[row - 1] === other[column - 1] ? 0 : 1;
      current[column] = Math.min(
        previous[column - 1]! + change,
        previous[column]! + 1,
        current[column - 1]! + 1,
        far,
      );
    }
    if (current.every((distance) => distance > limit)) return false;
    previous = current;
  }
  return previous[other.length]! <= limit;
}

const numbersIn = (form: string) => (form.match(/\d+/g) ?? []).join();

function sameForm(one: string, other: string): boolean {
  const length = Math.min(one.length, other.length);
  const tolerance = length >= 12 ? 2 : length >= 6 ? 1 : 0;
  // PEG-40 and PEG-100 are two ingredients, however alike they look.
  return numbersIn(one) === numbersIn(other) && withinEditDistance(one, other, tolerance);
}

/** The names that American packagings have for ingredients. */
const COMMON_NAMES: Record<string, string> = {
  ...{ WATER: 'AQUA', EAU: 'AQUA', FRAGRANCE: 'PARFUM', PETROLEUMJELLY: 'PETROLATUM' },
  ...{ MINERALOIL: 'PARAFFINUMLIQUIDUM', BEESWAX: 'CERAALBA', TALCUM: 'TALC' },
};

/** Its names, also without what some packagings explain in brackets: "Butyrospermum Parkii (Shea) Butter". */
const formsOf = ({ label, forms }: IngredientEntry): string[] =>
  [
    ...forms,
    ...label
      .replace(/\([^)]*(\)|$)/g, ' ')
      .split('/')
      .map(compact),
  ]
    .filter((form) => form.length >= 2)
    .map((form) => COMMON_NAMES[form] ?? form);

const namesOf = ({ label }: IngredientEntry) => label.split('/').map(spaced).filter(Boolean);

/** Is one the other without its first word? The rest has to be two words at least. */
const lostFirstWord = (whole: string, read: string) =>
  read.includes(' ') && whole.slice(whole.indexOf(' ') + 1) === read && whole !== read;

export function sameIngredient(one: IngredientEntry, other: IngredientEntry): boolean {
  return (
    formsOf(one).some((form) => formsOf(other).some((another) => sameForm(form, another))) ||
    namesOf(one).some((name) =>
      namesOf(other).some(
        (another) => lostFirstWord(name, another) || lostFirstWord(another, name),
      ),
    )
  );
}

export interface IngredientComparison {
  missingOnPackaging: string[];
  addedOnPackaging: string[];
  officialCount: number;
  packagingCount: number;
}

/** A table of doses or of nutrition facts is no list of ingredients. */
const isDoseTable = (entries: IngredientEntry[]) =>
  2 * entries.filter(({ label }) => DOSE.test(label)).length >= entries.length;

const absentFrom = (others: IngredientEntry[], entries: IngredientEntry[]) =>
  entries
    .filter((entry) => !others.some((other) => sameIngredient(entry, other)))
    .map(({ label }) => label);

/** Null when the lists are no match for each other and a difference would prove nothing. */
export function compareIngredientLists(
  officialList: unknown[],
  packagingList: unknown[],
  packagingListComplete: boolean,
): IngredientComparison | null {
  const official = parseIngredientList(officialList);
  const packaging = parseIngredientList(packagingList);
  const shorter = Math.min(official.length, packaging.length);
  const longer = Math.max(official.length, packaging.length);
  if (shorter < 3 || 2 * shorter < longer) return null;
  if (isDoseTable(official) || isDoseTable(packaging)) return null;
  return {
    // What a partial reading lacks may well be printed.
    missingOnPackaging: packagingListComplete ? absentFrom(packaging, official) : [],
    addedOnPackaging: absentFrom(official, packaging),
    officialCount: official.length,
    packagingCount: packaging.length,
  };
}
