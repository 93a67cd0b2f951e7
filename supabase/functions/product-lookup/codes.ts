import { brandKeyOf } from '../../../src/features/scanner/reference/brands.ts';
import { normalizeHostname, parseUrl } from '../../../src/features/scanner/reference/hosts.ts';
import type { AuthenticityCheck, CheckSource } from '../../../src/features/scanner/report.ts';
import { hasValidCheckDigit, isSameGtin } from './gtin.ts';

// The checks of what is printed as codes and dates: they need no AI.

const SHORTENERS = new Set([
  ...['bit.ly', 'tinyurl.com', 't.co', 'goo.gl', 'ow.ly', 'is.gd', 'buff.ly', 'cutt.ly'],
  ...['rebrand.ly', 'shorturl.at', 't.ly', 'rb.gy', 'lnkd.in', 'tiny.cc', 'v.gd', 'bl.ink'],
]);

/** A row of the report; its text is the one of its status, or of the ending given. */
export const check = (
  source: CheckSource,
  status: AuthenticityCheck['status'],
  { ending = status, ...more }: Partial<AuthenticityCheck> & { ending?: string } = {},
): AuthenticityCheck => ({
  source,
  status,
  detail: `authenticity.checks.${source}.${ending}`,
  ...more,
});

export function checkGtin(gtin: string | null): AuthenticityCheck {
  if (!gtin) return check('GTIN_CHECKSUM', 'NOT_APPLICABLE');
  const status = hasValidCheckDigit(gtin) ? 'PASS' : 'FAIL';
  const evidenceKey = `authenticity.evidence.GTIN_CHECKSUM.${status}`;
  return check('GTIN_CHECKSUM', status, { evidenceKey, evidenceParams: { gtin } });
}

/** Was another barcode scanned than the photos show? */
export const isOtherGtin = (scanned: string | null, read: string | null): boolean =>
  scanned !== null && read !== null && !isSameGtin(scanned, read);

/** Does the QR code lead to an open, encrypted address? */
export function checkQrLink(link: string | null): AuthenticityCheck {
  if (!link) return check('QR_DOMAIN', 'NOT_APPLICABLE');
  const url = parseUrl(link);
  if (!url) return check('QR_DOMAIN', 'INCONCLUSIVE');
  const host = normalizeHostname(url.hostname);
  const isSafe = url.protocol === 'https:' && host !== null && !SHORTENERS.has(host);
  const status = isSafe ? 'PASS' : 'FAIL';
  const evidenceKey = `authenticity.evidence.QR_DOMAIN.${status}`;
  const evidenceParams = { domain: host ?? url.hostname };
  return check('QR_DOMAIN', status, { evidenceKey, evidenceParams });
}

/** The months that a printed date may mean, counted from the year 0; null when it can't be read. */
function monthOf(printed: string): number | null {
  // The hour is often printed beside the date.
  const parts =
    printed
      .replace(/\d+:\d+(:\d+)?/g, '')
      .match(/\d+/g)
      ?.map(Number) ?? [];
  if (parts.length > 3) return null;
  const yearFirst = parts[0]! > 31;
  const [year, month] = yearFirst ? parts : [...parts].reverse();
  if (year === undefined || month === undefined || month < 1 || month > 12) return null;
  const whole = year < 100 ? 2000 + year : year;
  return whole >= 1990 && whole <= 2100 ? whole * 12 + month - 1 : null;
}

const monthAt = (time: Date) => time.getUTCFullYear() * 12 + time.getUTCMonth();

export function isExpired(expires: string | null | undefined, now = new Date()): boolean {
  const month = expires ? monthOf(expires) : null;
  return month !== null && month < monthAt(now);
}

/** Nothing is made after it expires, or in the future. */
export function checkDates(
  made: string | null | undefined,
  expires: string | null | undefined,
  now = new Date(),
): AuthenticityCheck {
  if (!made && !expires) return check('DATE_COHERENCE', 'NOT_APPLICABLE');
  const [madeIn, expiresIn] = [made, expires].map((date) => (date ? monthOf(date) : null));
  if (madeIn == null && expiresIn == null) return check('DATE_COHERENCE', 'INCONCLUSIVE');
  const isImpossible =
    madeIn != null && (madeIn > monthAt(now) + 1 || (expiresIn != null && expiresIn < madeIn));
  return check('DATE_COHERENCE', isImpossible ? 'FAIL' : 'PASS');
}

/** By which a serial number is found on other products of its brand. Short numbers repeat by nature. */
export function serialKeyOf(
  brand: string | null | undefined,
  serial: string | null | undefined,
): string | null {
  const key = brandKeyOf(brand);
  const code = (serial ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '');
  return key && code.length >= 6 && code.length <= 60 ? `${key}:${code}` : null;
}

export interface SerialSighting {
  country: string | null;
  city: string | null;
  count: number;
}

/**
 * A number that is unique by right, but was scanned by others before. A few of them in one country may
 * all have held the same jar.
 */
export function checkSerial(
  key: string | null,
  sightings: SerialSighting[] | null,
): AuthenticityCheck {
  if (!key) return check('SERIAL_CODE_REUSE', 'NOT_APPLICABLE');
  if (!sightings) return check('SERIAL_CODE_REUSE', 'INCONCLUSIVE');
  const scans = sightings.reduce((sum, { count }) => sum + count, 0);
  if (scans === 0) return check('SERIAL_CODE_REUSE', 'PASS');
  const countries = new Set(sightings.map(({ country }) => country).filter(Boolean)).size;
  const status = scans >= 20 || countries >= 3 ? 'FAIL' : 'WARNING';
  return check('SERIAL_CODE_REUSE', status, {
    evidenceKey: `authenticity.evidence.SERIAL_CODE_REUSE.${status}`,
    ...(status === 'WARNING' && { evidenceParams: { countryCount: Math.max(countries, 1) } }),
    localities: sightings,
  });
}
