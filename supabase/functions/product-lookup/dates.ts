import type { AuthenticityCheck } from '../../../src/features/scanner/report.ts';
import { check } from './codes.ts';

// Dates as packagings of all countries print them. Some can be read in several ways: they accuse a
// product only when none of the ways is possible.

/** The days that a printed date covers: one, or a whole month. */
interface Span {
  first: number;
  last: number;
}

const DAY_MS = 86_400_000;

/** French and English, January first. */
const MONTHS = [
  ...['JANVIER JANUARY', 'FEVRIER FEBRUARY', 'MARS MARCH', 'AVRIL APRIL', 'MAI MAY', 'JUIN JUNE'],
  ...['JUILLET JULY', 'AOUT AUGUST', 'SEPTEMBRE SEPTEMBER', 'OCTOBRE OCTOBER'],
  ...['NOVEMBRE NOVEMBER', 'DECEMBRE DECEMBER'],
].map((names) => names.split(' '));

/** The months that a word may be short for. */
const monthsNamed = (word: string): number[] =>
  MONTHS.flatMap((names, month) => (names.some((name) => name.startsWith(word)) ? month + 1 : []));

/** None where there is no such day, or where the year is counted in another way than ours. */
function spanOf(year: number, month: number, day: number | null, now: Date): Span | [] {
  const whole = year < 100 ? 2000 + year : year;
  const isOurs = whole >= 2000 && whole <= now.getUTCFullYear() + 15;
  if (!isOurs || month < 1 || month > 12) return [];
  if (day === null) {
    return { first: Date.UTC(whole, month - 1), last: Date.UTC(whole, month) - 1 };
  }
  const first = Date.UTC(whole, month - 1, day);
  return new Date(first).getUTCMonth() === month - 1 && day > 0
    ? { first, last: first + DAY_MS - 1 }
    : [];
}

type Reading = [year: string, month: string | number, day?: string];

const NAME = '([A-Z]{3,9})';
const GAP = "[\\s./,'’-]*";
const DAY = '(\\d{1,2})(?:ST|ND|RD|TH|ER)?';
const YEAR = '(\\d{4}|\\d{2})';
const SURE_YEAR = '1[3-9]|[2-9]\\d';
const ALONE = '(?<!\\d|\\d[./-])';
const ENDS = '(?![./-]?\\d)';

/** The ways of writing a date, each with all that it may mean: the most usual first. */
const FORMS: [RegExp, (...parts: string[]) => Reading[]][] = (
  [
    // Jan 12, 2027
    [
      `${NAME}${GAP}${DAY}[\\s.,/-]+(\\d{4})${ENDS}`,
      (name, day, year) => monthsNamed(name).map((month) => [year, month, day]),
    ],
    // 2027 Jan 12
    [
      `${ALONE}(\\d{4})${GAP}${NAME}${GAP}(\\d{1,2})${ENDS}`,
      (year, name, day) => monthsNamed(name).map((month) => [year, month, day]),
    ],
    // 12 Jan 2027
    [
      `${ALONE}${DAY}${GAP}${NAME}${GAP}${YEAR}${ENDS}`,
      (day, name, year) => monthsNamed(name).map((month) => [year, month, day]),
    ],
    // Jan 2027. Below 13 a short number may as well be a day, here and at the end.
    [
      `${NAME}${GAP}(\\d{4}|${SURE_YEAR})${ENDS}`,
      (name, year) => monthsNamed(name).map((month) => [year, month]),
    ],
    // 2027-01-12
    [`${ALONE}(\\d{4})([\\s./-]+)(\\d{1,2})\\2(\\d{1,2})${ENDS}`, (y, _, m, d) => [[y, m, d]]],
    // 12/01/2027, the day or the month first
    [
      `${ALONE}(\\d{1,2})([\\s./-]+)(\\d{1,2})\\2(\\d{4})${ENDS}`,
      (one, _, two, year) => [
        [year, two, one],
        [year, one, two],
      ],
    ],
    // 12/01/27, in any order
    [
      `${ALONE}(\\d{1,2})([\\s./-]+)(\\d{1,2})\\2(\\d{2})${ENDS}`,
      (one, _, two, three) => [
        [three, two, one],
        [three, one, two],
        [one, two, three],
      ],
    ],
    [`${ALONE}(\\d{1,2})[\\s./-]+(\\d{4})${ENDS}`, (month, year) => [[year, month]]],
    [`${ALONE}(\\d{4})[\\s./-]+(\\d{1,2})${ENDS}`, (year, month) => [[year, month]]],
    [`${ALONE}(\\d{1,2})[./-](${SURE_YEAR})${ENDS}`, (month, year) => [[year, month]]],
  ] satisfies [string, (...parts: string[]) => Reading[]][]
).map(([form, read]) => [new RegExp(form, 'g'), read]);

/** Six or eight digits in a row. */
function readDigits(text: string): Reading[] {
  const [digits, ...others] = text.match(/\d{6,}/g) ?? [];
  if (!digits || others.length > 0) return [];
  const [a = '', b = '', c = '', d = ''] = digits.match(/../g) ?? [];
  if (digits.length === 8) {
    return [
      [a + b, c, d],
      [c + d, b, a],
      [c + d, a, b],
    ];
  }
  return digits.length === 6
    ? [
        [c, b, a],
        [c, a, b],
        [a, b, c],
        [b + c, a],
        [a + b, c],
      ]
    : [];
}

/** What a printed date may mean; nothing for none, or for several. */
function readDate(printed: string | null | undefined, now: Date): Span[] {
  const text = (printed ?? '')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .normalize()
    .toUpperCase()
    // Arabic and Persian digits end with their value.
    .replace(/[\u0660-\u0669\u06F0-\u06F9]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/\s*[年月년월]\s*/g, '-')
    // The hour is often printed beside the date.
    .replace(/\d{1,2}[:H]\d{2}(:\d{2})?/g, ' ');
  // "24 months from manufacture" holds no date of its own.
  if (/MONTH|\bMOIS\b|\bYEARS?\b|\bANS?\b/.test(text)) return [];
  let rest = text;
  const found: Reading[][] = [];
  for (const [form, read] of FORMS) {
    rest = rest.replace(form, (whole, ...parts) => {
      const readings = read(...(parts.slice(0, -2) as string[]));
      if (readings.length === 0) return whole;
      found.push(readings);
      return ' # ';
    });
  }
  if (found.length > 1) return [];
  return (found[0] ?? readDigits(text)).flatMap(([year, month, day]) =>
    spanOf(Number(year), Number(month), day === undefined ? null : Number(day), now),
  );
}

export const isExpired = ({ detail }: AuthenticityCheck): boolean =>
  detail === 'authenticity.checks.DATE_COHERENCE.EXPIRED';

/** Nothing is made after it expires, or in the future. Also tells of a product that is too old. */
export function checkDates(
  printedMade: string | null | undefined,
  printedExpires: string | null | undefined,
  now = new Date(),
): AuthenticityCheck {
  if (!printedMade && !printedExpires) return check('DATE_COHERENCE', 'NOT_APPLICABLE');
  const expires = readDate(printedExpires, now);
  const read = readDate(printedMade, now);
  // A single date may have been taken for both: it is the one of expiry.
  const made = JSON.stringify(read) === JSON.stringify(expires) ? [] : read;
  if (made.length === 0 && expires.length === 0) return check('DATE_COHERENCE', 'INCONCLUSIVE');

  const soon = now.getTime() + 31 * DAY_MS;
  const past = made.filter(({ first }) => first <= soon);
  // One date may tell how the other is to be read.
  const possible = expires.filter(
    ({ last }) => made.length === 0 || past.some(({ first }) => first <= last),
  );
  const isImpossible =
    (made.length > 0 && past.length === 0) || (expires.length > 0 && possible.length === 0);
  if (isImpossible) return check('DATE_COHERENCE', 'FAIL');

  const isOver = ({ last }: Span) => last < now.getTime();
  // The first reading is the usual one.
  if (possible[0] && isOver(possible[0])) {
    const ending = possible.every(isOver) ? 'EXPIRED' : 'PERHAPS_EXPIRED';
    return check('DATE_COHERENCE', 'WARNING', { ending });
  }
  return made.length > 0 && expires.length > 0
    ? check('DATE_COHERENCE', 'PASS')
    : check('DATE_COHERENCE', 'NOT_APPLICABLE', { ending: 'ONE_DATE' });
}
