/*
 * Turns moments given as dates, texts or timestamps into text for the reader, or into a unit and a
 * count that the caller words itself. The absolute formatters first pass their value through
 * `toDate`, so missing and unreadable values both end as the placeholder. Relative time does its
 * own parsing and hands old or unreadable moments back as "date".
 */
import { localeOf } from '#/i18n/languages';

export const EMPTY_DATE_PLACEHOLDER = '—';

const day = { day: 'numeric', year: 'numeric' } as const;
const time = { hour: '2-digit', minute: '2-digit' } as const;
/**
 * `satisfies` checks the options yet keeps the literal keys, from which `DateTimePreset` is
 * derived.
 */
const PRESETS = {
  full: { ...day, ...time, weekday: 'long', month: 'long' },
  date: { ...day, weekday: 'long', month: 'long' },
  short: { ...day, ...time, month: 'short' },
  longDate: { ...day, month: 'long' },
  shortDate: { ...day, month: 'short' },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>;

export type DateTimePreset = keyof typeof PRESETS;
export type Moment = Date | string | number | null | undefined;

function toDate(value: Moment): Date | null {
  // `new Date(null)` would be the start of 1970, so null must be caught before parsing. The number
  // 0 passes as a real moment.
  if (value === null || value === undefined || value === '') return null;
  const date = value instanceof Date ? value : new Date(value);
  return Number.isNaN(date.getTime()) ? null : date;
}

/** An absolute date in the reader's language; "—" for a missing or unreadable one. */
export function formatDateTime(
  value: Moment,
  locale: string,
  preset: DateTimePreset = 'full',
  timeZone?: string,
): string {
  const date = toDate(value);
  if (!date) return EMPTY_DATE_PLACEHOLDER;
  // `Intl.DateTimeFormat` throws a RangeError for a malformed locale or an unknown zone. The
  // fallback therefore uses neither of the two given values; an undefined zone means the device's.
  try {
    return new Intl.DateTimeFormat(localeOf(locale), { ...PRESETS[preset], timeZone }).format(date);
  } catch {
    return new Intl.DateTimeFormat('fr', PRESETS[preset]).format(date);
  }
}

/** A date in figures, as short as the language writes it. */
export function formatNumericDate(value: Moment, locale: string): string {
  return toDate(value)?.toLocaleDateString(localeOf(locale)) ?? EMPTY_DATE_PLACEHOLDER;
}

export type RelativeUnit = 'now' | 'minutes' | 'hours' | 'days' | 'weeks' | 'date';

/** How long ago a moment was; from five weeks on, "date": show the date itself. */
export function relativeTimeFrom(iso: string, now: number): { unit: RelativeUnit; value: number } {
  // An unreadable text gives NaN, for which every comparison below is false, so it reaches "date".
  // A future moment is negative and becomes "now".
  const minutes = Math.floor((now - new Date(iso).getTime()) / 60_000);
  if (minutes < 1) return { unit: 'now', value: 0 };
  if (minutes < 60) return { unit: 'minutes', value: minutes };
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return { unit: 'hours', value: hours };
  const days = Math.floor(hours / 24);
  if (days < 7) return { unit: 'days', value: days };
  // 34 days give 4 weeks; 35 give 5 and fall through to "date".
  const weeks = Math.floor(days / 7);
  if (weeks < 5) return { unit: 'weeks', value: weeks };
  return { unit: 'date', value: 0 };
}
