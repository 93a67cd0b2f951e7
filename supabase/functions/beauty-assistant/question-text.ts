/*
 * Builds the text that goes to the model with a question. `buildAssistantUserText` sets out the
 * scan result, the Page's catalog, the known brands and the earlier turns, each in a fenced block
 * and only if there is something to show; the question follows, and the fixed rules come last. A
 * scan result first passes `sanitizeScanContext`, which copies listed fields only, so a new field
 * of a report stays hidden until it is added to a list here.
 */
import { type Members, membersOf } from '../../../src/core/ai-answer.ts';
import { cutText } from '../../../src/core/text-length.ts';
import { ASSISTANT_FIXED_RULES } from '../../../src/features/assistant/fixed-rules.ts';
import type { ScanAction } from '../../../src/features/scanner/requests.ts';

// What the assistant is given with a question.

const SCAN_CONTEXT_MAX_CHARS = 12_000;
const REFERENCE_BRAND_MAX_CHARS = 60;
const MAX_REFERENCE_BRANDS = 250;
/**
 * Holds for each list on its own: alerts, positive signs and pieces of advice.
 */
const MOST_FINDINGS = 10;

// The fields of reports in their present form and in the older ones that are still stored.
const SKIN_CONTEXT_FIELDS = [
  ...['skinType', 'apparentAge', 'observedZone', 'keyConcerns', 'mainConcern', 'visibleSigns'],
  ...['treatmentGoals', 'activesToFavor', 'activesToAvoid', 'morningRoutine', 'eveningRoutine'],
  ...['routineMorning', 'routineEvening', 'brandOptions', 'tips', 'goldenRules', 'ageAdaptation'],
  ...['texture', 'hydration', 'advice', 'dermatologistMessage', 'insufficientReason'],
];
const PRODUCT_CONTEXT_FIELDS = [
  ...['brand', 'productName', 'volume', 'lotNumber', 'expirationDate', 'countryOfOrigin'],
];

/** The result that a conversation is about. */
export interface AssistantScanContext {
  kind: ScanAction;
  decision: string;
  /** Its owner let a Page see it. */
  shared?: boolean;
  /** Of a skin analysis. */
  zone?: string;
  /**
   * Its form differs between stored scans, so it is read only through `membersOf` and `pick`.
   */
  report?: unknown;
  /** Brand and name of a scanned product. */
  detectedLabel?: string | null;
}

export interface AssistantPromptInput {
  context?: AssistantScanContext | null;
  catalog: { id: string; name: string; brand?: string | null; category?: string | null }[];
  brands?: string[];
  /** The oldest first. */
  history: { role: 'USER' | 'ASSISTANT'; content: string }[];
  question: string;
}

/**
 * Whatever is not an array counts as empty, so callers can slice and map without a check.
 */
const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/**
 * Copies the listed keys that have a value. Null and undefined are left out, while false, 0 and an
 * empty text stay. From `{ issue: 'Faute', rank: 1 }` and the key 'issue' comes `{ issue: 'Faute'
 * }`.
 */
function pick(value: unknown, keys: readonly string[]): Members {
  const members = membersOf(value);
  return Object.fromEntries(
    keys.filter((key) => (members[key] ?? null) !== null).map((key) => [key, members[key]]),
  );
}

/**
 * Other entries go before the cut, so they take no place from the texts.
 */
const firstTexts = (value: unknown) =>
  listOf(value)
    .filter((entry) => typeof entry === 'string')
    .slice(0, MOST_FINDINGS);

/** What the assistant may know of a result: nothing of how it was found. */
export function sanitizeScanContext(scan: AssistantScanContext): object {
  const { kind, decision, zone, detectedLabel } = scan;
  // Only a true `shared` is passed on; otherwise the key is missing altogether.
  const summary = { kind, decision, ...(scan.shared === true && { shared: true }) };
  if (kind === 'SKIN_ANALYSIS') {
    return { ...summary, zone, report: pick(scan.report, SKIN_CONTEXT_FIELDS) };
  }
  // A scan without a report gets through as well: both objects are then empty, the lists too, and
  // the summary is null.
  const report = membersOf(scan.report);
  const analysis = membersOf(report.analysis);
  const { evidenceSummary } = analysis;
  return {
    ...summary,
    product: {
      ...pick(report.extractedInfo, PRODUCT_CONTEXT_FIELDS),
      ...(typeof detectedLabel === 'string' && { detectedLabel }),
    },
    observedAlerts: listOf(analysis.redFlags)
      .slice(0, MOST_FINDINGS)
      .map((flag) => pick(flag, ['issue', 'evidence', 'location', 'severity'])),
    observedPositiveSigns: firstTexts(analysis.positiveSignals),
    summary: typeof evidenceSummary === 'string' ? evidenceSummary : null,
    manualCheckAdvice: firstTexts(report.physicalCheckAdvice),
  };
}

const block = (heading: string, data: string) => `${heading} :\n<<<\n${data}\n>>>`;

export function buildAssistantUserText({
  context,
  catalog,
  brands = [],
  history,
  question,
}: AssistantPromptInput): string {
  const products = catalog.map(
    ({ id, name, brand, category }) =>
      `- ${id} | ${name}${brand ? ` (${brand})` : ''}${category ? ` · ${category}` : ''}`,
  );
  // Without line breaks and angle brackets, a brand can neither begin a new line nor close the
  // fence around its block. Empty names go before the list is cut, so they do not count towards
  // the 250.
  const knownBrands = brands
    .map((brand) => cutText(brand.replace(/[\r\n<>]/g, ' ').trim(), REFERENCE_BRAND_MAX_CHARS))
    .filter(Boolean)
    .slice(0, MAX_REFERENCE_BRANDS);
  const turns = history.map(
    ({ role, content }) => `${role === 'USER' ? 'Utilisateur' : 'Assistant'} : ${content}`,
  );
  // Parts with nothing to show are null, undefined or false here and are filtered out before
  // joining, so they leave no gap. The JSON of a long scan may end in the middle of a value: it is
  // read as text, not parsed.
  return [
    context &&
      block(
        'RÉSULTAT DE SCAN (données, à utiliser comme contexte)',
        cutText(JSON.stringify(sanitizeScanContext(context)), SCAN_CONTEXT_MAX_CHARS),
      ),
    products.length > 0 && block('CATALOGUE DE LA PAGE (données)', products.join('\n')),
    knownBrands.length > 0 && block('MARQUES DE RÉFÉRENCE (données)', knownBrands.join(', ')),
    turns.length > 0 && block('DISCUSSION PRÉCÉDENTE', turns.join('\n')),
    block("QUESTION DE L'UTILISATEUR", question),
    ASSISTANT_FIXED_RULES,
  ]
    .filter(Boolean)
    .join('\n\n');
}
