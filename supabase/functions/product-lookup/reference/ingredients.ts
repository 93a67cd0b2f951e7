import { cutText } from '../../../../src/core/text-length.ts';

// Compares the ingredient list on a packaging with the official one, and forgives reading errors.

const MAX_ENTRIES = 120;

const MAY_CONTAIN = /\[\s*\+\s*\/?\s*-|\b(?:MAY CONTAIN|PEUT CONTENIR)\b/i;
const HEADING =
  /^\s*(?:(?:(?:IN)?ACTIVE|OTHER)\s+)?(?:INGR[EÉ]DIENTS?|COMPOSITION)\b(?:\s*\/\s*INGR[EÉ]DIENTS?)?\s*:?/i;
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

/** A colorant's number. */
const COLOUR = /\bC ?I ?(\d{5})/;
/** As Americans name colorants: "Yellow 5", "FD&C Red No. 40 Lake"; Canadians in two languages. */
const AMERICAN_COLOUR =
  /^(?:(?:EXT )?F?D (?:AND )?C\b|(?:(?:ACID|BASIC|PIGMENT|SOLVENT) )?(?:YELLOW|RED|BLUE|GREEN|ORANGE|VIOLET|BROWN|BLACK|JAUNE|ROUGE|BLEU|VERT|AMARILLO|ROJO|AZUL|VERDE)(?: N[O°]?)? ?\d{1,3}\b)/;

/** A colorant, a mark for what could not be read, or a formula or batch code. */
function isNoIngredient(label: string): boolean {
  const text = spaced(label);
  return (
    !/[a-z]/i.test(label) ||
    text.search(COLOUR) === 0 ||
    /^E ?1\d\d$/.test(text) ||
    AMERICAN_COLOUR.test(text) ||
    /\b(?:ILLISIBLE|ILLEGIBLE|UNREADABLE|CODE|F ?I ?L)\b|\d{6}/.test(text)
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
        .split(/[,;•·\n،，、；]|\s[-–]\s/),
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
export function withinEditDistance(one: string, other: string, limit: number): boolean {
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
  ...{ WATER: 'AQUA', EAU: 'AQUA', PURIFIEDWATER: 'AQUA', DEIONIZEDWATER: 'AQUA' },
  ...{ FRAGRANCE: 'PARFUM', PERFUME: 'PARFUM', TALCUM: 'TALC', PETROLEUMJELLY: 'PETROLATUM' },
  ...{ MINERALOIL: 'PARAFFINUMLIQUIDUM', LIQUIDPARAFFIN: 'PARAFFINUMLIQUIDUM' },
  ...{
    BEESWAX: 'CERAALBA',
    CARNAUBAWAX: 'CERACARNAUBA',
    MICROCRYSTALLINEWAX: 'CERAMICROCRISTALLINA',
  },
  ...{ HONEY: 'MEL', MILK: 'LAC', SEASALT: 'MARISSAL', SEAWATER: 'MARISAQUA' },
  ...{ SHEABUTTER: 'BUTYROSPERMUMPARKIIBUTTER', COCOABUTTER: 'THEOBROMACACAOSEEDBUTTER' },
  ...{ COCONUTOIL: 'COCOSNUCIFERAOIL', OLIVEOIL: 'OLEAEUROPAEAFRUITOIL' },
  ...{ ALMONDOIL: 'PRUNUSAMYGDALUSDULCISOIL', SWEETALMONDOIL: 'PRUNUSAMYGDALUSDULCISOIL' },
  ...{ SUNFLOWEROIL: 'HELIANTHUSANNUUSSEEDOIL', SUNFLOWERSEEDOIL: 'HELIANTHUSANNUUSSEEDOIL' },
  ...{ ARGANOIL: 'ARGANIASPINOSAKERNELOIL', JOJOBAOIL: 'SIMMONDSIACHINENSISSEEDOIL' },
  ...{ CASTOROIL: 'RICINUSCOMMUNISSEEDOIL', VITAMINE: 'TOCOPHEROL', VITAMINC: 'ASCORBICACID' },
  ...{ WHITEPETROLATUM: 'PETROLATUM', VASELINE: 'PETROLATUM', SALT: 'SODIUMCHLORIDE' },
  ...{ VITAMINEACETATE: 'TOCOPHERYLACETATE', TEA: 'TRIETHANOLAMINE' },
  // Sun filters.
  ...{ AVOBENZONE: 'BUTYLMETHOXYDIBENZOYLMETHANE', OXYBENZONE: 'BENZOPHENONE3' },
  ...{ OCTINOXATE: 'ETHYLHEXYLMETHOXYCINNAMATE', OCTISALATE: 'ETHYLHEXYLSALICYLATE' },
  ...{ ENSULIZOLE: 'PHENYLBENZIMIDAZOLESULFONICACID' },
};

/** Americans add the pharmacopoeia or the kind of alcohol; aloe is called by its plant alone. */
function commonName(form: string): string {
  const name = form.replace(/(?<=[A-Z]{4})(USP|NF|BP)$/, '');
  if (/^ALOE(VERA|BARBADENSIS)/.test(name)) return 'ALOEBARBADENSIS';
  if (/^SDALCOHOL/.test(name)) return 'ALCOHOLDENAT';
  return COMMON_NAMES[name] ?? name;
}

/** Its names, also without what some packagings explain in brackets: "Butyrospermum Parkii (Shea) Butter". */
const formsOf = ({ label, forms }: IngredientEntry): string[] =>
  [
    ...forms,
    ...label
      .replace(/\([^)]*(\)|$)|\d+([.,]\d+)?\s*%/g, ' ')
      .split('/')
      .map(compact),
  ]
    .filter((form) => form.length >= 2)
    .map(commonName);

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

/** What also has a colorant's number, and may be printed under that alone. */
const COLOUR_NAMES: Record<string, string> = {
  ...{
    TITANIUMDIOXIDE: '77891',
    ZINCOXIDE: '77947',
    MICA: '77019',
    TALC: '77718',
    KAOLIN: '77004',
  },
  ...{ IRONOXIDE: '77491 77492 77499 77489', IRONOXIDES: '77491 77492 77499 77489' },
  ...{ ULTRAMARINES: '77007', TINOXIDE: '77861', BISMUTHOXYCHLORIDE: '77163', ALUMINA: '77002' },
  ...{ CHROMIUMOXIDEGREENS: '77288', CHROMIUMHYDROXIDEGREEN: '77289', MANGANESEVIOLET: '77742' },
  ...{ FERRICFERROCYANIDE: '77510', BARIUMSULFATE: '77120', CALCIUMCARBONATE: '77220' },
  ...{ CARMINE: '75470', ANNATTO: '75120', BETACAROTENE: '40800 75130', TARTRAZINE: '19140' },
};

const textOf = (list: unknown[]): string =>
  list
    .slice(0, MAX_ENTRIES)
    .filter((element) => typeof element === 'string')
    .join(', ');

/** The entries that the other list lacks, whatever it calls them. Colorants don't count. */
function absentFrom(others: IngredientEntry[], otherText: string, entries: IngredientEntry[]) {
  const colours = new Set(
    [...spaced(otherText).matchAll(new RegExp(COLOUR, 'g'))].map(([, number]) => number),
  );
  const isColour = (entry: IngredientEntry) =>
    COLOUR.test(spaced(entry.label)) ||
    formsOf(entry).some((form) =>
      COLOUR_NAMES[form]?.split(' ').some((number) => colours.has(number)),
    );
  return entries
    .filter((entry) => !isColour(entry) && !others.some((other) => sameIngredient(entry, other)))
    .map(({ label }) => label);
}

/** Words by which a list tells that it isn't in the language of ingredients, which is Latin and English. */
const LANGUAGES = Object.values({
  fr: 'DE EAU HUILE BEURRE ACIDE EXTRAIT ALCOOL CIRE GOMME OXYDE DIOXYDE CHLORURE',
  es: 'DE AGUA ACEITE ACIDO EXTRACTO MANTECA GOMA OXIDO DIOXIDO CLORURO GLICERINA',
  pt: 'DE AGUA OLEO ACIDO EXTRATO MANTEIGA ALCOOL GOMA OXIDO DIOXIDO CLORETO GLICERINA',
  it: 'DI ACQUA OLIO ACIDO ESTRATTO BURRO ALCOL GOMMA OSSIDO BIOSSIDO CLORURO GLICERINA',
  de: 'WASSER OL SAURE EXTRAKT WACHS ALKOHOL OXID DIOXID CHLORID GLYZERIN',
  nl: 'OLIE ZUUR BOTER ZOUT',
  pl: 'WODA OLEJ KWAS EKSTRAKT MASLO WOSK ALKOHOL GLICERYNA',
  tr: 'SU YAGI ASIT ASIDI OZU EKSTRAKTI ALKOL GLISERIN',
  id: 'AIR MINYAK ASAM ASID EKSTRAK ALKOHOL GLISERIN',
}).map((words) => new Set(words.split(' ')));

/** The place of a list's language among those above, -1 for none; null for those that aren't read here. */
function languageOf(entries: IngredientEntry[], text: string): number | null {
  const letters = text.match(/\p{L}/gu)?.length ?? 0;
  const latin = text.match(/\p{Script=Latin}/gu)?.length ?? 0;
  if (3 * latin < 2 * letters) return null;
  // Many lists give a translation beside the name.
  const names = entries.map(({ label }) => label.replace(/\([^)]*(\)|$)/g, ' ').split('/'));
  const counts = LANGUAGES.map(
    (words) =>
      names.filter((forms) =>
        forms.every((form) =>
          spaced(form)
            .split(' ')
            .some((word) => words.has(word)),
        ),
      ).length,
  );
  const most = Math.max(...counts);
  const isTelling = (count: number) => count >= 2 && 5 * count >= entries.length;
  if (isTelling(most)) return counts.indexOf(most);
  // Neither Latin nor English has accents: it is in a language that isn't known here.
  const accented = names.filter((forms) => forms.every((form) => /[^\p{ASCII}\P{L}]/u.test(form)));
  return isTelling(accented.length) ? null : -1;
}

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
  const [officialText, packagingText] = [officialList, packagingList].map(textOf) as [
    string,
    string,
  ];
  const language = languageOf(official, officialText);
  if (language === null || language !== languageOf(packaging, packagingText)) return null;
  return {
    // What a partial reading lacks may well be printed.
    missingOnPackaging: packagingListComplete ? absentFrom(packaging, packagingText, official) : [],
    addedOnPackaging: absentFrom(official, officialText, packaging),
    officialCount: official.length,
    packagingCount: packaging.length,
  };
}
