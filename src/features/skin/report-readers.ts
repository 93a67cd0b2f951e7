import { isPlainObject, type Members, shorten } from '../../core/ai-answer.ts';

// What a report on somebody's skin consists of, read from the JSON that an AI model wrote. The server
// reads the model's answer with it, and the app what was stored, maybe years ago.

/** Up to 2 years, 11, 17, 30, 50, and over. */
export const SKIN_APPARENT_AGES = [
  'BABY',
  'CHILD',
  'TEEN',
  'YOUNG_ADULT',
  'ADULT',
  'MATURE',
  'UNKNOWN',
] as const;
type SkinApparentAge = (typeof SKIN_APPARENT_AGES)[number];

export const SKIN_RULE_SEVERITIES = ['FORBIDDEN', 'IMPORTANT'] as const;
export const SKIN_PRODUCT_MOMENTS = ['MORNING', 'EVENING', 'MORNING_AND_EVENING'] as const;

const SKIN_TEXT_MAX = 500;
export const SKIN_MESSAGE_MAX = 1800;

const INVISIBLE_CHARACTERS = /(?!\n)\p{Cc}|[\u200B-\u200F\u202A-\u202E\u2060-\u2069\uFEFF]/gu;

/** A text that may have bold and code marks; null when there is none. */
export function skinText(value: unknown, max = SKIN_TEXT_MAX): string | null {
  if (typeof value !== 'string') return null;
  const text = value.replace(/\t/g, ' ').replace(INVISIBLE_CHARACTERS, '').trim();
  return shorten(text, max) || null;
}

/** A text without marks. */
export function skinPlainText(value: unknown, max = SKIN_TEXT_MAX): string | null {
  const text = skinText(value, max);
  return (
    text
      ?.replace(/\*\*|`/g, '')
      .replace(/[ \t]{2,}/g, ' ')
      .trim() || null
  );
}

export const readApparentAge = (value: unknown): SkinApparentAge =>
  SKIN_APPARENT_AGES.find((age) => age === value) ?? 'UNKNOWN';

type Reader<Value> = (value: unknown) => Value | null;

const text =
  (max: number): Reader<string> =>
  (value) =>
    skinText(value, max);
const plain =
  (max: number): Reader<string> =>
  (value) =>
    skinPlainText(value, max);
const oneOf =
  <Value extends string>(values: readonly Value[]): Reader<Value> =>
  (value) =>
    values.find((each) => each === value) ?? null;

type ReadBy<Readers> = {
  [Field in keyof Readers]: Readers[Field] extends Reader<infer V> ? V : never;
};

/** Reads an object; null when one of its fields has no value. */
const objectOf =
  <Readers extends Record<string, Reader<unknown>>>(readers: Readers): Reader<ReadBy<Readers>> =>
  (value) => {
    if (!isPlainObject(value)) return null;
    const fields = Object.entries(readers).map(([name, read]) => [name, read(value[name])]);
    return fields.some(([, field]) => field === null)
      ? null
      : (Object.fromEntries(fields) as ReadBy<Readers>);
  };

/** The first valid entries of a list. */
export const listOf =
  <Item>(most: number, read: Reader<Item>) =>
  (value: unknown): Item[] => {
    const items: Item[] = [];
    for (const entry of Array.isArray(value) ? value : []) {
      if (items.length === most) break;
      const item = read(entry);
      if (item !== null) items.push(item);
    }
    return items;
  };

/** "Nettoyer/Hydrater" reads "Nettoyer et hydrater". */
const readStepName: Reader<string> = (value) =>
  skinPlainText(value, 60)?.replace(
    /\s*\/\s*(\p{L})/gu,
    (_, letter: string) => ` et ${letter.toLocaleLowerCase('fr')}`,
  ) ?? null;

/** Without the size that may stand behind it in parentheses. */
const readProductName: Reader<string> = (value) => {
  const name = skinPlainText(value, 140);
  return name?.replace(/\s*\([^()]*\)\s*$/, '') || name;
};

export interface SkinRoutineStep {
  /** Older reports have the instruction alone. */
  step: string | null;
  instruction: string;
  reason: string | null;
  /** Null is every day. */
  frequency: string | null;
}

const readNamedStep = objectOf({ step: readStepName, instruction: text(400), reason: text(300) });
const readRoutineStep: Reader<SkinRoutineStep> = (value) => {
  const step = readNamedStep(value);
  return step && { ...step, frequency: skinText((value as Members).frequency, 80) };
};

export const readSkinVisibleSigns = listOf(8, objectOf({ label: plain(150), detail: text(500) }));
export const readSkinGoals = listOf(6, objectOf({ title: plain(80), detail: text(400) }));
export const readSkinActivesToFavor = listOf(8, objectOf({ name: plain(100), role: text(400) }));
export const readSkinActivesToAvoid = listOf(8, objectOf({ name: plain(100), reason: text(400) }));
export const readSkinGoldenRules = listOf(
  8,
  objectOf({ severity: oneOf(SKIN_RULE_SEVERITIES), text: text(400) }),
);
export const readSkinRoutine = listOf(6, readRoutineStep);
export const readSkinTips = listOf(3, objectOf({ topic: plain(40), text: text(500) }));
export const readSkinKeyConcerns = listOf(6, plain(80));
export const readSkinPhotoInventory = listOf(20, text(200));

const readProducts = listOf(
  8,
  objectOf({
    brand: plain(60),
    name: readProductName,
    step: readStepName,
    moment: oneOf(SKIN_PRODUCT_MOMENTS),
    benefit: plain(200),
  }),
);
export const readSkinBrandOptions = listOf(
  3,
  objectOf({
    brand: plain(60),
    why: text(300),
    products: (value) => {
      const products = readProducts(value);
      return products.length > 0 ? products : null;
    },
  }),
);

export type SkinBrandOption = ReturnType<typeof readSkinBrandOptions>[number];
export type SkinBrandProduct = SkinBrandOption['products'][number];
