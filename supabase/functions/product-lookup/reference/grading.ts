/*
 * Grades the differences between a packaging and a brand's official pages, then turns the grades
 * into a status, report rows and French sentences. Evaluation first drops whatever doesn't come
 * from an accepted page, grades the rest by field and kind, reads contradicted quantities again,
 * and prefers a computed ingredient comparison to the model's own claim. The worst grade left
 * decides the status: HIGH fails, MEDIUM warns, and LOW or nothing passes. The rows and sentences
 * are derived from that finished evaluation, so a change of severity reaches them too. The last
 * functions serve lookups by their outcome alone, without an evaluation.
 */
import { shorten } from '../../../../src/core/ai-answer.ts';
import { canonicalUrl } from '../../../../src/features/scanner/reference/hosts.ts';
import type { AuthenticityCheck, CheckStatus } from '../../../../src/features/scanner/report.ts';
import type {
  DivergenceField,
  DivergenceKind,
  OfficialDivergence,
  OfficialReferenceOutput,
  OfficialSource,
} from './comparison.ts';
import { compareIngredientLists } from './ingredients.ts';

// Turns what the model found into a verdict by fixed rules.

export type DivergenceSeverity = 'LOW' | 'MEDIUM' | 'HIGH';
type GradedDivergence = OfficialDivergence & { severity: DivergenceSeverity };

export interface OfficialReferenceEvaluation {
  /**
   * INCONCLUSIVE is left out because an evaluation ends in a verdict or in NOT_APPLICABLE; only
   * officialLookupCheckStatus gives INCONCLUSIVE.
   */
  status: Exclude<CheckStatus, 'INCONCLUSIVE'>;
  officialSources: OfficialSource[];
  divergences: GradedDivergence[];
  comparedFields: DivergenceField[];
  variantOrOldPackagingPossible: boolean;
  summary: string;
}

/**
 * Gives a first grade only: regradeQuantity and evaluateOfficialReference may still lower it or
 * drop the divergence.
 */
export function classifyDivergence(
  field: DivergenceField,
  kind: DivergenceKind,
): DivergenceSeverity {
  switch (field) {
    case 'INGREDIENTS':
      return 'HIGH';
    case 'PRODUCT_NAME':
    case 'BRAND_NAME':
    case 'NET_QUANTITY':
      // A contradiction needs two texts that disagree, while a text absent on one side may just
      // not have been read, so it weighs less.
      return kind === 'CONTRADICTION' ? 'HIGH' : 'MEDIUM';
    case 'CLINICAL_OR_CERTIFICATION_CLAIM':
      return kind === 'MISSING_ON_PACKAGING' ? 'LOW' : 'MEDIUM';
    case 'USAGE_INSTRUCTIONS':
    case 'MARKETING_TEXT':
    case 'OTHER':
      return 'LOW';
    // Fields without a case of their own, such as MANUFACTURER or ADDRESS, warn but can't fail a
    // product.
    default:
      return 'MEDIUM';
  }
}

interface QuantityReading {
  value: number;
  unit: string;
}

/** Units as packagings write them, each with how much it is of which. */
const UNITS: [written: string, ...readings: [factor: number, unit: string][]][] = [
  ['fl\\.?\\s*oz', [29.5735, 'ml']],
  // An ounce alone may be one of volume or of weight.
  ['oz', [29.5735, 'ml'], [28.3495, 'g']],
  ['comprim[eé]s?|g[eé]lules?|capsules?', [1, 'unite']],
  ...['sachet', 'ampoule', 'dose', 'lingette', 'stick'].map((unit): [string, [number, string]] => [
    `${unit}s?`,
    [1, unit],
  ]),
  ['pi[eè]ces?', [1, 'piece']],
  ['ml|cc|millilit(?:re|er)s?|мл|毫升|مل|ملي?لتر', [1, 'ml']],
  ['cl|centilit(?:re|er)s?', [10, 'ml']],
  ['l|lit(?:re|er)s?|л|升|لتر', [1000, 'ml']],
  ['mg', [1, 'mg']],
  ['kg|кг|千克|公斤|كجم|كغ', [1000, 'g']],
  ['g|grs?|gms?|gram(?:me)?s?|г|克|جرام|غرام|جم|غ', [1, 'g']],
];
/**
 * Tested against the start of the unit as written, so "l" and "kg" count as large but "ml" and
 * "cl" don't.
 */
const LARGE = /^(l|л|升|لتر|k|кг|千克|公斤|ك|oz|fl)/i;

/**
 * The grouped form has to come first, or "1.000.000" would stop at "1.000". Its lookahead leaves
 * "1.0005" to the decimal form, and the last form reads ".5".
 */
const NUMBER = "\\d{1,3}(?:[.,'’]\\d{3})+(?!\\d)|\\d+(?:[.,]\\d+)?|(?<!\\d)\\.\\d+";
/**
 * Each unit gets a group u0, u1 and so on, by its place in UNITS, so that quantitiesOf can find
 * its readings again. The lookahead at the end keeps "10 gel" from being read as 10 g. The shared
 * expression is global, which matchAll requires; matchAll works on a copy, so no position carries
 * over between texts.
 */
const QUANTITY = new RegExp(
  `(?:(?<packs>\\d{1,2})\\s*[x×*]\\s*)?(?:(?<thousands>[1-9])\\s(?=\\d{3}\\s*\\p{L}))?(?<number>${NUMBER})\\s*(?:${UNITS.map(([written], i) => `(?<u${i}>${written})`).join('|')})(?![a-z\\p{Script=Arabic}\\p{Script=Cyrillic}])`,
  'giu',
);

/** "1.000" is a thousand of small units, and one of large ones. */
function amountOf(number: string, unit: string): number {
  // "1.000 ml" becomes 1000 but "1.000 l" stays 1. A leading zero rules out grouping, so "0.500 g"
  // is half a gram.
  const isGrouped = /^[1-9]\d{0,2}([.,'’]\d{3})+$/.test(number) && !LARGE.test(unit);
  return Number(isGrouped ? number.replace(/\D/g, '') : number.replace(',', '.'));
}

/** What a text says of quantities; what can be read in two ways gives both. */
export const quantitiesOf = (text: string): QuantityReading[] =>
  [
    ...text
      .normalize('NFKC')
      .replace(/[\u0660-\u0669]/g, (digit) => String(digit.charCodeAt(0) % 16))
      .matchAll(QUANTITY),
  ].flatMap(({ groups = {} }) => {
    const { packs, thousands, number = '' } = groups;
    // The alternatives exclude each other, so one unit group at most is filled, and a match always
    // has one.
    const place = UNITS.findIndex((_, i) => groups[`u${i}`]);
    const [, ...readings] = UNITS[place]!;
    const value = amountOf(number, groups[`u${place}`]!);
    // "3 x 50 ml" gives 50 and 150, since either may be the size that the other side states. "1
    // 250 ml" gives 250 and 1250, because the 1 may belong to the words before it. "1 000 ml"
    // gives 0 and 1000, and the filter drops the 0.
    const values = [
      value,
      ...(thousands ? [1000 * Number(thousands) + value] : []),
      ...(packs ? [Number(packs) * value] : []),
    ].filter((one) => Number.isFinite(one) && one > 0);
    // An ambiguous unit multiplies the readings: "2 oz" gives about 59.1 ml and 56.7 g.
    return values.flatMap((one) =>
      readings.map(([factor, unit]) => ({ value: one * factor, unit })),
    );
  });

/**
 * The 3% margin absorbs rounding between unit systems: 1.7 fl oz is 50.27 ml and equals 50 ml,
 * whereas 52 ml is 2 away from 50 and the margin is 1.56. Units must be the same, so mg and g are
 * never matched.
 */
const isSameQuantity = (one: QuantityReading, other: QuantityReading) =>
  one.unit === other.unit &&
  Math.abs(one.value - other.value) <= 0.03 * Math.max(one.value, other.value);

/** Reads the two quantities that are said to differ: none is left when they agree. */
function regradeQuantity(divergence: GradedDivergence): GradedDivergence | [] {
  // The empty array returned below makes the caller's flatMap remove the divergence; everything
  // but a contradicted quantity passes unchanged.
  if (divergence.field !== 'NET_QUANTITY' || divergence.kind !== 'CONTRADICTION') return divergence;
  const official = quantitiesOf(divergence.officialText);
  const packaging = quantitiesOf(divergence.packagingText);
  if (packaging.some((one) => official.some((other) => isSameQuantity(one, other)))) return [];
  // A page that lists several sizes doesn't contradict one of its own.
  const sizes = new Set(official.map(({ unit, value }) => `${Math.round(value)} ${unit}`));
  // HIGH needs one official size and a readable packaging: "50 ml" against "30 ml" is clear. "30
  // ml, 50 ml" against "75 ml" stays MEDIUM, as does an official "1 oz", which counts as two
  // sizes.
  const isClear = sizes.size === 1 && packaging.length > 0;
  return { ...divergence, severity: isClear ? 'HIGH' : 'MEDIUM' };
}

/** The differences between the two ingredient lists; null when they can't be compared. */
function ingredientDivergences(
  lists: NonNullable<OfficialReferenceOutput['ingredientLists']>,
): GradedDivergence[] | null {
  const compared = compareIngredientLists(
    lists.officialIngredients,
    lists.packagingIngredients,
    lists.packagingListComplete,
  );
  // Null and an empty array differ for the caller: null falls back on the model's claims, an empty
  // array says that the lists agree.
  if (!compared) return null;
  const { missingOnPackaging: missing, addedOnPackaging: added } = compared;
  // The larger side counts, not the sum, because one swapped ingredient shows up as both missing
  // and added.
  const differences = Math.max(missing.length, added.length);
  const shorter = Math.min(compared.officialCount, compared.packagingCount);
  // Three differences must also make up a fifth of the shorter list: 3 against 15 entries is HIGH,
  // 3 against 16 is MEDIUM.
  const severity = differences >= 3 && 5 * differences >= shorter ? 'HIGH' : 'MEDIUM';
  // The given texts are spread last so that they replace the empty ones. The explanation stays
  // empty, and describeDivergences then words it by kind.
  const divergence = (kind: DivergenceKind, texts: object) => ({
    field: 'INGREDIENTS' as const,
    kind,
    packagingText: '',
    officialText: '',
    sourceUrl: lists.officialSourceUrl,
    explanation: '',
    severity: severity as DivergenceSeverity,
    ...texts,
  });
  return [
    ...(missing.length > 0
      ? [divergence('MISSING_ON_PACKAGING', { officialText: missing.join(' • ') })]
      : []),
    ...(added.length > 0
      ? [divergence('ADDED_ON_PACKAGING', { packagingText: added.join(' • ') })]
      : []),
  ];
}

const isHigh = ({ severity }: GradedDivergence) => severity === 'HIGH';
const isMedium = ({ severity }: GradedDivergence) => severity === 'MEDIUM';

/**
 * An empty list passes, so callers must first make sure that something was compared.
 */
const statusOf = (divergences: GradedDivergence[]) =>
  divergences.some(isHigh) ? 'FAIL' : divergences.some(isMedium) ? 'WARNING' : 'PASS';

/** Judges the model's answer. Only pages that we gave it ourselves can count as official. */
export function evaluateOfficialReference(
  output: OfficialReferenceOutput,
  referenceUrls: string[],
): OfficialReferenceEvaluation {
  // Both sides go through canonicalUrl, so that two spellings it treats as one still match.
  const accepted = new Set(referenceUrls.map(canonicalUrl));
  const officialSources = output.sources.filter(
    ({ url, isOfficial }) => isOfficial && accepted.has(canonicalUrl(url)),
  );
  const { summary } = output;
  // Without an accepted page there is nothing to judge against, so the model's divergences are
  // dropped, not graded.
  if (officialSources.length === 0) {
    return {
      status: 'NOT_APPLICABLE',
      officialSources,
      divergences: [],
      comparedFields: [],
      variantOrOldPackagingPossible: false,
      summary,
    };
  }
  const official = new Set(officialSources.map(({ url }) => canonicalUrl(url)));
  const isFromOfficialPage = (url: string) => official.has(canonicalUrl(url));

  const lists = output.ingredientLists;
  const usable = lists && isFromOfficialPage(lists.officialSourceUrl) ? lists : null;
  // Null when there are no lists, when their page isn't official, or when they can't be compared.
  const compared = usable && ingredientDivergences(usable);

  // Grades must be set before regradeQuantity, which keeps or replaces them.
  let divergences = output.divergences
    .filter(({ sourceUrl }) => isFromOfficialPage(sourceUrl))
    .map((found) => ({ ...found, severity: classifyDivergence(found.field, found.kind) }))
    .flatMap(regradeQuantity);
  // An empty array is truthy, so lists that agree also remove the model's ingredient claims.
  divergences = compared
    ? [...divergences.filter(({ field }) => field !== 'INGREDIENTS'), ...compared]
    : // The model's own word on ingredients proves less than a comparison.
      divergences.map((found) =>
        found.field === 'INGREDIENTS' ? { ...found, severity: 'MEDIUM' } : found,
      );
  // A product name that differs can't fail a product by itself: unless another field is HIGH, it
  // drops to MEDIUM and the status becomes WARNING.
  if (!divergences.some((found) => isHigh(found) && found.field !== 'PRODUCT_NAME')) {
    divergences = divergences.map((found) =>
      isHigh(found) ? { ...found, severity: 'MEDIUM' } : found,
    );
  }

  // When usable lists turned out not to be comparable, the model's claim to have compared
  // ingredients is discarded, so that their row doesn't pass unproven.
  const comparedFields = new Set([
    ...output.comparedFields.filter((field) => field !== 'INGREDIENTS' || !usable || compared),
    ...(compared ? ['INGREDIENTS' as const] : []),
    ...divergences.map(({ field }) => field),
  ]);
  return {
    status: statusOf(divergences),
    officialSources,
    divergences,
    comparedFields: [...comparedFields],
    variantOrOldPackagingPossible: output.variantOrOldPackagingPossible,
    summary,
  };
}

const FIELD_CHECKS = [
  ['INCI_OFFICIAL_MATCH', ['INGREDIENTS']],
  ['CONTACT_INFO_MATCH', ['MANUFACTURER', 'ADDRESS', 'WEBSITE']],
] as const;

/** The rows of the report that the official pages decide. */
export const deriveOfficialFieldChecks = ({
  divergences,
  comparedFields,
}: OfficialReferenceEvaluation): AuthenticityCheck[] =>
  FIELD_CHECKS.map(([source, group]) => {
    const fields: readonly DivergenceField[] = group;
    const found = divergences.filter(({ field }) => fields.includes(field));
    // A compared field without divergences passes, and one that wasn't compared is NOT_APPLICABLE.
    const wasCompared = found.length > 0 || comparedFields.some((field) => fields.includes(field));
    const status = wasCompared ? statusOf(found) : 'NOT_APPLICABLE';
    return {
      source,
      status,
      detail: `authenticity.checks.${source}.${wasCompared ? status : 'NO_OFFICIAL_DATA'}`,
      evidence: (found.find(isHigh) ?? found.find(isMedium))?.explanation ?? null,
      basis: 'OFFICIAL_PAGES',
    };
  });

/** What to compare by hand: whoever reads that a product differs from its official page can see where. */
export const describeDivergences = (
  evaluation: OfficialReferenceEvaluation | undefined,
): string[] =>
  (evaluation?.divergences ?? [])
    .filter(({ severity }) => severity !== 'LOW')
    .slice(0, 4)
    .map(({ explanation, kind, packagingText, officialText }) => {
      // Only the ingredient comparison is sure to leave the explanation empty, hence two fallbacks
      // that speak of ingredients.
      const what =
        explanation ||
        (kind === 'MISSING_ON_PACKAGING'
          ? "L'emballage n'a pas tous les ingrédients de cette page."
          : "L'emballage a des ingrédients que cette page n'a pas.");
      // An empty text stays empty here and is filtered out below, so no empty quotation marks
      // appear.
      const read = packagingText && `sur l'emballage « ${shorten(packagingText, 160)} »`;
      const official = officialText && `sur la page de la marque « ${shorten(officialText, 160)} »`;
      const texts = [read, official].filter(Boolean).join(', ');
      return ['Page officielle :', what, texts && `À comparer : ${texts}.`]
        .filter(Boolean)
        .join(' ');
    });

/** How far a lookup got. */
export type OfficialLookupOutcome =
  | 'FOUND'
  | 'NO_PACKAGING_TEXT'
  | 'NO_DOMAIN'
  | 'SITE_UNREACHABLE'
  | 'NO_PRODUCT_PAGE'
  | 'PAGE_UNREADABLE'
  | 'NOT_THIS_PRODUCT'
  | 'TIME_BUDGET'
  | 'AI_UNAVAILABLE';

/**
 * Outcomes that leave nothing to compare with. Others, such as TIME_BUDGET, leave the question
 * open and become INCONCLUSIVE.
 */
const NOTHING_TO_COMPARE: OfficialLookupOutcome[] = [
  ...(['NO_PACKAGING_TEXT', 'NO_DOMAIN', 'NO_PRODUCT_PAGE', 'NOT_THIS_PRODUCT'] as const),
];

export const officialLookupCheckStatus = (outcome: OfficialLookupOutcome) =>
  NOTHING_TO_COMPARE.includes(outcome) ? 'NOT_APPLICABLE' : 'INCONCLUSIVE';

type ScannerGapKind = 'BRAND_NOT_FOUND' | 'PRODUCT_PAGE_NOT_FOUND' | 'SITE_UNREADABLE';

/** What staff could mend so that the next lookup gets further. */
export function scannerLookupGapKind(
  outcome: OfficialLookupOutcome,
  site: { notFound: boolean; domains: string[] },
): ScannerGapKind | null {
  // Comes before the outcome, since an unknown brand explains whatever failed later.
  if (site.notFound) return 'BRAND_NOT_FOUND';
  if (site.domains.length === 0) return null;
  switch (outcome) {
    case 'NO_PRODUCT_PAGE':
    case 'NOT_THIS_PRODUCT':
      return 'PRODUCT_PAGE_NOT_FOUND';
    case 'SITE_UNREACHABLE':
    case 'PAGE_UNREADABLE':
      return 'SITE_UNREADABLE';
    // Running out of time or an unavailable AI is nothing that staff can mend in the brand's data.
    default:
      return null;
  }
}
