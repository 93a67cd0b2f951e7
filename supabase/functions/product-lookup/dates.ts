import type { AuthenticityCheck } from '../../../src/features/scanner/report.ts';
import { check } from './codes.ts';

// Dates as packagings of all countries print them. Some can be read in several ways: they accuse a
// product only when none of the ways is possible.

/** The days that a printed date covers: one, a whole month or a whole year. */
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
function spanOf(year: number, month: number | null, day: number | null, now: Date): Span | [] {
  const whole = year < 100 ? 2000 + year : year;
  const isOurs = whole >= 2000 && whole <= now.getUTCFullYear() + 15;
  if (!isOurs) return [];
  if (month === null) return { first: Date.UTC(whole, 0), last: Date.UTC(whole + 1, 0) - 1 };
  if (month < 1 || month > 12) return [];
  if (day === null) {
    return { first: Date.UTC(whole, month - 1), last: Date.UTC(whole, month) - 1 };
  }
  const first = Date.UTC(whole, month - 1, day);
  return new Date(first).getUTCMonth() === month - 1 && day > 0
    ? { first, last: first + DAY_MS - 1 }
    : [];
}

type Reading = [year: string, month?: string | number, day?: string];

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
    [`${ALONE}(\\d{1,2})[\\s./-](${SURE_YEAR})${ENDS}`, (month, year) => [[year, month]]],
  ] satisfies [string, (...parts: string[]) => Reading[]][]
).map(([form, read]) => [new RegExp(form, 'g'), read]);

/** Digits in a row: eight, six, or four for a month or a year. */
function readDigits(text: string): Reading[] {
  // A batch number often has the form of a date.
  if (/\bLOT|\bBATCH|\bB\.? ?N(O|R|\b)/.test(text)) return [];
  const rows = text.match(/\d+/g) ?? [];
  const long = rows.filter((row) => row.length >= 6);
  const [digits = '', ...others] = long.length > 0 ? long : rows;
  if (others.length > 0) return [];
  const [a = '', b = '', c = '', d = ''] = digits.match(/../g) ?? [];
  switch (digits.length) {
    case 8:
      return [
        [a + b, c, d],
        [c + d, b, a],
        [c + d, a, b],
      ];
    case 6:
      return [
        [c, b, a],
        [c, a, b],
        [a, b, c],
        [b + c, a],
        [a + b, c],
      ];
    case 4:
      return [[b, a], [a, b], [a + b]];
    default:
      return [];
  }
}

/** Two to five, as they stand before years and months. */
const NUMBER_WORDS = [
  'TWO|DEUX|二|两|兩',
  'THREE|TROIS|ثلاثة?|三',
  'FOUR|QUATRE|اربعة?|四',
  'FIVE|CINQ|خمسة?|五',
].map((words) => new RegExp(`(?<![A-Z\\p{Script=Arabic}])(?:${words})(?=\\s*[\\p{L}])`, 'gu'));

/** In capitals, without accents, with our digits. */
const plain = (printed: string | null | undefined): string =>
  NUMBER_WORDS.reduce(
    (text, words, place) => text.replace(words, `${place + 2} `),
    (printed ?? '')
      .normalize('NFD')
      .replace(/\p{M}/gu, '')
      .normalize()
      .toUpperCase()
      // Arabic and Persian digits end with their value.
      .replace(/[\u0660-\u0669\u06F0-\u06F9]/g, (digit) => String(digit.charCodeAt(0) % 16)),
  );

/** What a printed date may mean; nothing for none, or for several. */
function readDate(printed: string, now: Date): Span[] {
  const text = printed
    .replace(/\s*[年月년월]\s*/g, '-')
    // The hour is often printed beside the date.
    .replace(/\d{1,2}[:H]\d{2}(:\d{2})?/g, ' ');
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
    spanOf(
      Number(year),
      month === undefined ? null : Number(month),
      day === undefined ? null : Number(day),
      now,
    ),
  );
}

const YEARS =
  'YEARS?|YRS?|ANS?|ANNEES?|ANOS?|ANNI|JAHREN?|سنه|سنة|سنوات|سنين|سنتان|سنتين|عام|اعوام|ГОДА?|ЛЕТ';
const IN_MONTHS =
  'MONTHS?|MTHS?|MOS?|MOIS|MES(?:ES)?|MESI|MONATEN?|شهر|شهرا|شهور|اشهر|МЕСЯЦ\\p{L}*|МЕС';
/** A time, as in "3 YRS"; a jar with "12M" on it tells how long it keeps once it is open. */
const TIME = new RegExp(
  [
    `(?<![\\p{L}\\d]|\\d\\s)(?:(?<count>\\d{1,2})\\s*)?(?:(?<years>${YEARS})|${IN_MONTHS})(?!\\p{L})`,
    '(?<!\\d)(?<cjkYears>\\d{1,2})\\s*[年년](?!\\s*\\d)',
    '(?<!\\d)(?<cjkMonths>\\d{1,2})\\s*[个個ヶケか箇개]\\s*[月월]',
    '(?<!\\d)(?<open>\\d{1,2})\\s?M(?!\\p{L})',
  ].join('|'),
  'u',
);
const SINCE_MADE =
  /\b(FROM|AFTER|SINCE|DEPUIS|APRES|A PARTIR|A COMPTER|DESDE|DOPO|AB|NACH|MFG|MFD|MANUF|PROD|FAB)|(?<!\p{L})(من|بعد)(?!\p{L})|تصنيع|صنع|انتاج|ИЗГОТ|[产產]|制造|製造|제조/u;
/** So long a product keeps in all, wherever nothing says from when on. */
const SHELF_LIFE =
  /\b(SHELF|VALIDIT|DUREE DE VIE|DUREE DE CONSERV|(BEST|USE) BEFORE)|صلاحي|صالح|保[质質存]|有效期|기한/;
const ONCE_OPEN = /OPEN|OUVERT|ABERT|ABIERT|APERTURA|OFFN|فتح|ВСКР|[开開]封|개봉/;

/** A date that is said to be that of expiry, with all that follows. */
const MARKED_EXPIRY =
  /\b(?:EXP(?!ORT|ED)|PEREMPTION|(?:BEST|USE) B(?:EFORE|Y)\b|(?:UTILISER|CONSOMMER)\D* AVANT)(?<between>\D*)\d.*/s;

function later({ first, last }: Span, months: number): Span {
  const move = (time: number) => {
    const date = new Date(time);
    return date.setUTCMonth(date.getUTCMonth() + months);
  };
  return { first: move(first), last: move(last) };
}

/** The date that is marked as that of expiry, wherever this time stands beside it. */
const readMarked = (text: string, time: string, now: Date): Span[] =>
  text.split(time).flatMap((part) => {
    const marked = MARKED_EXPIRY.exec(part);
    return marked && !SINCE_MADE.test(marked.groups!.between!) ? readDate(marked[0], now) : [];
  });

/** When a product expires: by its date, or so long after it was made. */
function readExpiry(text: string, made: Span[], now: Date): { spans: Span[]; isOwn: boolean } {
  const time = TIME.exec(text);
  if (!time) return { spans: readDate(text, now), isOwn: true };
  const marked = ONCE_OPEN.test(text) || /\bPAO\b/.test(text) ? readMarked(text, time[0], now) : [];
  if (marked.length > 0) return { spans: marked, isOwn: true };
  const { count, years, cjkYears, cjkMonths, open } = time.groups!;
  const rest = text.replace(time[0], ' ');
  const isLife = made.length > 0 && !open && SHELF_LIFE.test(rest) && !/\d/.test(rest);
  const isSinceMade = (isLife || SINCE_MADE.test(rest)) && !ONCE_OPEN.test(rest);
  if (open && !isSinceMade) return { spans: readDate(rest, now), isOwn: true };
  const length = Number(count ?? cjkYears ?? cjkMonths ?? open ?? 0);
  // Where it isn't said from when on, a date beside it may be either of the two.
  if (!isSinceMade || !length) return { spans: [], isOwn: true };
  const months = years || cjkYears ? 12 * length : length;
  const start = made.length > 0 ? made : readDate(rest, now);
  return { spans: start.map((span) => later(span, months)), isOwn: false };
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
  const read = readDate(plain(printedMade).replace(TIME, ' '), now);
  const { spans: expires, isOwn } = readExpiry(plain(printedExpires), read, now);
  // A single date may have been taken for both: it is the one of expiry. One that was worked out from
  // the other agrees with it by itself.
  const made = !isOwn || JSON.stringify(read) === JSON.stringify(expires) ? [] : read;
  if (made.length === 0 && expires.length === 0) return check('DATE_COHERENCE', 'INCONCLUSIVE');

  const soon = now.getTime() + 31 * DAY_MS;
  const past = made.filter(({ first }) => first <= soon);
  // One date may tell how the other is to be read: nothing is made to keep for some days.
  const keeps = (least: number) =>
    expires.filter(
      ({ last }) => made.length === 0 || past.some(({ first }) => first + least <= last),
    );
  const lasting = keeps(150 * DAY_MS);
  const possible = lasting.length > 0 ? lasting : keeps(0);
  // Alone, a date to come is that of expiry, whatever it was taken for.
  if (expires.length > 0 && possible.length === 0) return check('DATE_COHERENCE', 'FAIL');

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
