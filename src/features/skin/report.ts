/*
 * Turns whatever JSON was stored as a report into one fixed shape that screens can show without
 * further checks. normalizeSkinReport reads the photo coverage first, because the number of photos
 * decides how the texts are polished, then passes each field through its reader and polishes the
 * sentences. Missing or malformed fields become null or an empty list, and nothing is thrown for
 * them.
 */
import { isPlainObject } from '../../core/ai-answer.ts';
import {
  listOf,
  readApparentAge,
  readSkinActivesToAvoid,
  readSkinActivesToFavor,
  readSkinBrandOptions,
  readSkinGoals,
  readSkinGoldenRules,
  readSkinKeyConcerns,
  readSkinRoutine,
  readSkinTips,
  readSkinVisibleSigns,
  SKIN_MESSAGE_MAX,
  type SkinBrandOption,
  type SkinBrandProduct,
  type SkinRoutineStep,
  skinPlainText,
  skinText,
} from './report-readers.ts';

/** How many of the photos sent the analysis has described. */
export interface SkinPhotoCoverage {
  /**
   * A whole number, at least 1.
   */
  sent: number;
  /**
   * A whole number from 0 to sent.
   */
  described: number;
}

/**
 * The u flag makes the dot take a whole code point, so a character made of two UTF-16 units isn't
 * split. An empty text stays empty.
 */
export const capitalise = (text: string) =>
  text.replace(/^./u, (first) => first.toLocaleUpperCase('fr'));

const IN_PHOTO_1 = '(?:sur|en|dans)\\s';
const PHOTO_1 = '(?:la\\s)?photo\\s*1';
const BRACKETED = new RegExp(`\\s*\\((?:${IN_PHOTO_1})?${PHOTO_1}\\)`, 'gi');
/**
 * Needs a separator after the 1, so "Photo 1 : rougeurs" loses its start while "Photo 12 : taches"
 * doesn't match.
 */
const LEADING = new RegExp(`^(?:${IN_PHOTO_1})?${PHOTO_1}\\s*[:,—–-]\\s*`, 'i');
/**
 * The lookahead keeps "sur la photo 12" from being cut to a stray 2.
 */
const INSIDE = new RegExp(`\\s${IN_PHOTO_1}${PHOTO_1}(?!\\w)`, 'gi');

/** Who sent one photo needs not be told which: "Rougeurs (photo 1)." reads "Rougeurs." */
export function withoutSinglePhotoMention(text: string): string {
  const rest = text
    .replace(BRACKETED, '')
    .replace(LEADING, '')
    .replace(INSIDE, '')
    .replace(/\s+([.,])/g, '$1')
    .replace(/[ \t]{2,}/g, ' ')
    .trim();
  // A text that was nothing but the mention comes back unchanged, so a required field never turns
  // empty here.
  return rest ? capitalise(rest) : text;
}

function readPhotoCoverage(value: unknown): SkinPhotoCoverage | null {
  if (!isPlainObject(value)) return null;
  const { sent, described } = value;
  if (typeof sent !== 'number' || !Number.isInteger(sent) || sent < 1) return null;
  if (typeof described !== 'number') return null;
  // With 3 photos sent, 5 described becomes 3, and 2.7 becomes 2.
  return { sent, described: Math.min(Math.max(Math.trunc(described), 0), sent) };
}

/** The steps of a routine that was stored as mere sentences. */
const readPlainRoutine = listOf<SkinRoutineStep>(6, (value) => {
  const instruction = skinText(value, 400);
  return instruction ? { step: null, instruction, reason: null, frequency: null } : null;
});

/** Whatever was stored as a report, in the form in which it is shown. */
export function normalizeSkinReport(value: unknown) {
  const report = isPlainObject(value) ? value : {};
  const photoCoverage = readPhotoCoverage(report.photoCoverage);
  // Drops the photo's number only when exactly one photo is known to have been sent. Without
  // coverage the mention stays, since there may have been several.
  const polish = (text: string) =>
    capitalise(photoCoverage?.sent === 1 ? withoutSinglePhotoMention(text) : text);
  const polishIfAny = (text: string | null) => text && polish(text);
  const polishEach = <Field extends string, Entry extends Record<Field, string>>(
    entries: Entry[],
    field: Field,
  ) => entries.map((entry) => ({ ...entry, [field]: polish(entry[field]) }));

  // The older list counts only when the current one yields no valid step at all; the two are never
  // mixed. Older steps are bare sentences and get null for the rest.
  const routine = (current: unknown, earlier: unknown): SkinRoutineStep[] => {
    const steps = readSkinRoutine(current);
    return (steps.length > 0 ? steps : readPlainRoutine(earlier)).map((step) => ({
      ...step,
      instruction: polish(step.instruction),
      reason: polishIfAny(step.reason),
    }));
  };
  const age = readApparentAge(report.apparentAge);
  // Also the mark of a detailed report: without a skin type isDetailed is false, however many
  // other fields are filled.
  const skinType = skinText(report.skinType);
  return {
    isDetailed: skinType !== null,
    observedZone: skinPlainText(report.observedZone, 150),
    apparentAge: age === 'UNKNOWN' ? null : age,
    ageAdaptation: polishIfAny(skinText(report.ageAdaptation, 300)),
    skinType,
    keyConcerns: readSkinKeyConcerns(report.keyConcerns),
    visibleSigns: polishEach(readSkinVisibleSigns(report.visibleSigns), 'detail'),
    treatmentGoals: polishEach(readSkinGoals(report.treatmentGoals), 'detail'),
    activesToFavor: polishEach(readSkinActivesToFavor(report.activesToFavor), 'role'),
    activesToAvoid: polishEach(readSkinActivesToAvoid(report.activesToAvoid), 'reason'),
    goldenRules: polishEach(readSkinGoldenRules(report.goldenRules), 'text'),
    morningRoutine: routine(report.morningRoutine, report.routineMorning),
    eveningRoutine: routine(report.eveningRoutine, report.routineEvening),
    brandOptions: polishEach(readSkinBrandOptions(report.brandOptions), 'why').map((option) => ({
      ...option,
      products: option.products.map((product) => ({
        ...product,
        benefit: capitalise(product.benefit),
      })),
    })),
    tips: polishEach(readSkinTips(report.tips), 'text'),
    dermatologistMessage: polishIfAny(skinPlainText(report.dermatologistMessage, SKIN_MESSAGE_MAX)),
    photoCoverage,
    insufficientReason: skinText(report.insufficientReason),
  };
}

export type NormalizedSkinReport = ReturnType<typeof normalizeSkinReport>;

/**
 * Keeps the stored order. A product for both moments appears in the morning list and in the
 * evening list.
 */
export const brandProductsFor = (
  { products }: SkinBrandOption,
  moment: 'MORNING' | 'EVENING',
): SkinBrandProduct[] =>
  products.filter((product) => [moment, 'MORNING_AND_EVENING'].includes(product.moment));
