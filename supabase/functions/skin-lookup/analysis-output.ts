/*
 * Describes the answer asked of the model and turns what comes back into a report fit to show.
 * `parseSkinAnalysisOutput` first refuses an answer of the wrong shape, then passes each part
 * through its reader and drops what names a medicine or a web address. Since that can empty a
 * part, `isCompleteSkinReport` has to judge the parsed report and not the raw answer.
 */
import { flag, isPlainObject, list, object, oneOf, text } from '../../../src/core/ai-answer.ts';
import {
  readApparentAge,
  readSkinActivesToAvoid,
  readSkinActivesToFavor,
  readSkinBrandOptions,
  readSkinGoals,
  readSkinGoldenRules,
  readSkinKeyConcerns,
  readSkinPhotoInventory,
  readSkinRoutine,
  readSkinTips,
  readSkinVisibleSigns,
  SKIN_APPARENT_AGES,
  SKIN_MESSAGE_MAX,
  SKIN_PRODUCT_MOMENTS,
  SKIN_RULE_SEVERITIES,
  skinPlainText,
  skinText,
} from '../../../src/features/skin/report-readers.ts';
import { mentionsMedicine } from '../_shared/medicines.ts';

// What an AI model has to answer about photos of skin, and what is kept of its answer.

const maybeText = { type: 'string', nullable: true };
const routine = list(object({ step: text, instruction: text, reason: text, frequency: text }));

export const SKIN_ANALYSIS_SCHEMA_NAME = 'skin_analysis_visual_check';

/**
 * Asks for more than the parser insists on: a missing `tips` or `brandOptions` doesn't get the
 * answer refused. A field added here reaches the report only if the parser reads it too.
 */
export const SKIN_ANALYSIS_JSON_SCHEMA = object({
  photoInventory: list(text),
  sufficientForAnalysis: flag,
  insufficientReason: maybeText,
  observedZone: maybeText,
  apparentAge: oneOf(SKIN_APPARENT_AGES),
  visibleSigns: list(object({ label: text, detail: text })),
  skinType: maybeText,
  keyConcerns: list(text),
  hydration: maybeText,
  texture: maybeText,
  mainConcern: maybeText,
  treatmentGoals: list(object({ title: text, detail: text })),
  activesToFavor: list(object({ name: text, role: text })),
  activesToAvoid: list(object({ name: text, reason: text })),
  goldenRules: list(object({ severity: oneOf(SKIN_RULE_SEVERITIES), text })),
  morningRoutine: routine,
  eveningRoutine: routine,
  brandOptions: list(
    object({
      brand: text,
      why: text,
      products: list(
        object({
          brand: text,
          name: text,
          step: text,
          moment: oneOf(SKIN_PRODUCT_MOMENTS),
          benefit: text,
        }),
      ),
    }),
  ),
  tips: list(object({ topic: text, text })),
  ageAdaptation: maybeText,
  advice: maybeText,
  dermatologistMessage: maybeText,
  confidence: { type: 'number' },
});

/**
 * Finds an address by its start, or a bare name by its ending: `peau-saine.fr/conseils` matches at
 * `peau-saine.fr`. Without the `g` flag, `test` keeps no position between calls, so the pattern
 * can be shared.
 */
const WEB_ADDRESS_PATTERN =
  /(?:https?:\/\/|www\.)\S|\b[a-z0-9-]+\.(?:com|net|org|fr|info|biz|shop|cg|cd|cm|ci|sn|ga|io|me|app|link)\b/i;

/** Whether nothing in it, however deep, names a medicine or a web address. */
const isClean = (value: unknown): boolean =>
  typeof value === 'string'
    ? !mentionsMedicine(value) && !WEB_ADDRESS_PATTERN.test(value)
    : typeof value !== 'object' || value === null || Object.values(value).every(isClean);

/**
 * One forbidden word costs the whole text, as cutting it out could leave a sentence with another
 * meaning. Null passes through as null.
 */
const clean = (value: string | null) => (isClean(value) ? value : null);

/**
 * Each must be there as a string or as null. A missing key reads as undefined and gets the answer
 * refused.
 */
const REQUIRED_TEXTS = [
  'insufficientReason',
  'hydration',
  'texture',
  'mainConcern',
  'advice',
  'skinType',
  'dermatologistMessage',
];
/**
 * Each must be a list, but may be empty; `isCompleteSkinReport` asks later for the routines to
 * have steps.
 */
const REQUIRED_LISTS = ['visibleSigns', 'goldenRules', 'morningRoutine', 'eveningRoutine'];

/** The model's answer without what people must not read; null when it isn't one. */
export function parseSkinAnalysisOutput(value: unknown) {
  if (!isPlainObject(value)) return null;
  const { sufficientForAnalysis, confidence } = value;
  if (typeof sufficientForAnalysis !== 'boolean') return null;
  // Written as a negated range so that NaN is refused too: it fails both comparisons. 0 and 1 are
  // accepted, 1.01 isn't.
  if (typeof confidence !== 'number' || !(confidence >= 0 && confidence <= 1)) return null;
  if (REQUIRED_TEXTS.some((name) => value[name] !== null && typeof value[name] !== 'string')) {
    return null;
  }
  if (REQUIRED_LISTS.some((name) => !Array.isArray(value[name]))) return null;
  // Readers run first, so the filter sees the text as it will be kept. In lists, one forbidden
  // word drops its whole entry and spares the others. Brands are filtered in two steps: products
  // first, so that one bad product doesn't cost the brand, then the brands left without products
  // or with a forbidden word in their own texts.
  return {
    sufficientForAnalysis,
    confidence,
    insufficientReason: clean(skinText(value.insufficientReason)),
    photoInventory: readSkinPhotoInventory(value.photoInventory).filter(isClean),
    observedZone: clean(skinPlainText(value.observedZone, 150)),
    apparentAge: readApparentAge(value.apparentAge),
    ageAdaptation: clean(skinText(value.ageAdaptation, 300)),
    hydration: clean(skinText(value.hydration)),
    texture: clean(skinText(value.texture)),
    mainConcern: clean(skinText(value.mainConcern)),
    advice: clean(skinText(value.advice)),
    skinType: clean(skinText(value.skinType)),
    keyConcerns: readSkinKeyConcerns(value.keyConcerns).filter(isClean),
    visibleSigns: readSkinVisibleSigns(value.visibleSigns).filter(isClean),
    treatmentGoals: readSkinGoals(value.treatmentGoals).filter(isClean),
    activesToFavor: readSkinActivesToFavor(value.activesToFavor).filter(isClean),
    activesToAvoid: readSkinActivesToAvoid(value.activesToAvoid).filter(isClean),
    goldenRules: readSkinGoldenRules(value.goldenRules).filter(isClean),
    morningRoutine: readSkinRoutine(value.morningRoutine).filter(isClean),
    eveningRoutine: readSkinRoutine(value.eveningRoutine).filter(isClean),
    brandOptions: readSkinBrandOptions(value.brandOptions)
      .map((option) => ({ ...option, products: option.products.filter(isClean) }))
      .filter((option) => option.products.length > 0 && isClean(option)),
    tips: readSkinTips(value.tips).filter(isClean),
    dermatologistMessage: clean(skinPlainText(value.dermatologistMessage, SKIN_MESSAGE_MAX)),
  };
}

/**
 * Follows the parser's result, so a field added or removed there changes this type as well.
 */
export type SkinAnalysisOutput = NonNullable<ReturnType<typeof parseSkinAnalysisOutput>>;

/** Whether a report has all that was paid for. */
export const isCompleteSkinReport = (report: SkinAnalysisOutput): boolean =>
  [
    report.hydration,
    report.texture,
    report.mainConcern,
    report.advice,
    report.skinType,
    report.dermatologistMessage,
    report.morningRoutine,
    report.eveningRoutine,
    report.treatmentGoals,
    report.activesToFavor,
    report.brandOptions,
  ].every((part) => part?.length);
