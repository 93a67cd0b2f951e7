/** What AI proposes for a product's listing. An empty text or list proposes nothing. */
export interface ProductImportProposal {
  name: string;
  brand: string | null;
  /** Codes of `PRODUCT_CATEGORIES`. */
  categories: string[];
  /** In words, where no code fits. */
  customCategory?: string;
  skinTypes: string[];
  ageGroups: string[];
  quantity: string | null;
  description: string;
  howToUse: string;
  /** "GENERAL" for advice that is not printed on the packaging. */
  howToUseSource?: string;
}

/** What of a product's form an import may fill, in the order of the form. */
export const PRODUCT_IMPORT_FIELDS = [
  'name',
  'brand',
  'categories',
  'skinTypes',
  'ageGroups',
  'quantity',
  'description',
  'howToUse',
] as const;

export type ImportField = (typeof PRODUCT_IMPORT_FIELDS)[number];

export interface ImportForm {
  name: string;
  brand: string;
  categories: string[];
  customCategory: string;
  skinTypes: string[];
  ageGroups: string[];
  quantity: string;
  description: string;
  howToUse: string;
}

interface FillPlan {
  fill: Partial<ImportForm>;
  filled: ImportField[];
  /** Proposed, too, but the person had filled them in. */
  keptExisting: ImportField[];
  howToUseNeedsCheck: boolean;
}

const isSaid = (value: string | string[] | null | undefined): value is string | string[] =>
  typeof value === 'string' ? value.trim() !== '' : Boolean(value?.length);

/** Fills what is empty, and never touches what the person has entered. */
export function planProductImportFill(form: ImportForm, proposal: ProductImportProposal): FillPlan {
  const { customCategory } = proposal;
  const isFree = proposal.categories.length === 0 && isSaid(customCategory);
  const proposed = { ...proposal, ...(isFree && { categories: ['AUTRE'] }) };
  const plan: FillPlan = { fill: {}, filled: [], keptExisting: [], howToUseNeedsCheck: false };
  for (const field of PRODUCT_IMPORT_FIELDS) {
    const value = proposed[field];
    if (!isSaid(value)) continue;
    if (isSaid(form[field])) {
      plan.keptExisting.push(field);
    } else {
      plan.filled.push(field);
      Object.assign(plan.fill, { [field]: value });
    }
  }
  if (isFree && plan.filled.includes('categories')) plan.fill.customCategory = customCategory;
  plan.howToUseNeedsCheck =
    plan.filled.includes('howToUse') && proposal.howToUseSource === 'GENERAL';
  return plan;
}

const FAILURES = {
  noCredit: ['001'],
  tooManyFailures: ['003'],
  invalidImage: ['013', '014', '016'],
  notAllowed: ['017', '018'],
  multiple: ['020'],
  none: ['021'],
  unreadable: ['022'],
  unavailable: ['030', '031', '033', '034', '040'],
  contentRejected: ['032'],
};

type ImportFailure = keyof typeof FAILURES;

/** The kind of failure behind a message of the server; null for any other message. */
export function classifyProductImportFailure(message: string): ImportFailure | null {
  const code = message.match(/ERR-IMPORT-(\d{3})/)?.[1];
  const kinds = Object.keys(FAILURES) as ImportFailure[];
  return kinds.find((kind) => code !== undefined && FAILURES[kind].includes(code)) ?? null;
}
