/** Local calendar days as "YYYY-MM-DD", whose order as texts is their order in time. */
export interface DateRange {
  start: string | null;
  end: string | null;
}

export interface DateRangePreset {
  label: string;
  /** How many days the range has. */
  days: number;
}

export const NO_DATES: DateRange = { start: null, end: null };

const twoDigits = (value: number) => String(value).padStart(2, '0');

export const localDateKey = (date: Date): string =>
  [date.getFullYear(), twoDigits(date.getMonth() + 1), twoDigits(date.getDate())].join('-');

/** The local midnight at which a day begins. */
export function dateOfKey(key: string): Date {
  const [year, month, day] = key.split('-').map(Number);
  return new Date(year!, month! - 1, day);
}

/** So many days from today on, or up to today. */
export function presetRange(
  days: number,
  direction: 'forward' | 'backward',
  today: Date,
): DateRange {
  const shift = direction === 'forward' ? days - 1 : 1 - days;
  const other = new Date(today.getFullYear(), today.getMonth(), today.getDate() + shift);
  const [start, end] = [localDateKey(today), localDateKey(other)].sort();
  return { start: start!, end: end! };
}

/** The weeks of a month, Monday first; null where a week has days of other months. */
export function monthWeeks(month: Date): (string | null)[][] {
  const year = month.getFullYear();
  const index = month.getMonth();
  const blanks = (new Date(year, index, 1).getDay() + 6) % 7;
  const length = new Date(year, index + 1, 0).getDate();
  const weeks = Math.ceil((blanks + length) / 7);
  return Array.from({ length: weeks }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      const day = week * 7 + weekday - blanks + 1;
      return day >= 1 && day <= length ? localDateKey(new Date(year, index, day)) : null;
    }),
  );
}

/** The day under a point of the drawn month, whose cells are squares. */
export function dayAt(
  weeks: (string | null)[][],
  cellSize: number,
  point: { x: number; y: number },
): string | null {
  if (cellSize <= 0) return null;
  return weeks[Math.floor(point.y / cellSize)]?.[Math.floor(point.x / cellSize)] ?? null;
}
