import { isProductGtin, isSameGtin } from '../../../src/features/scanner/gtin.ts';
import { brandKeyOf } from '../../../src/features/scanner/reference/brands.ts';
import {
  isOfDomain,
  normalizeHostname,
  parseUrl,
  wordsOf,
} from '../../../src/features/scanner/reference/hosts.ts';
import type { AuthenticityCheck, CheckSource } from '../../../src/features/scanner/report.ts';

// The checks of what is printed as codes: they need no AI.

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

/**
 * The barcodes among the numbers that were scanned and read, each once: importers stick their own beside the
 * maker's. Digits of another kind are often taken for one; eight of them, as a date or a batch has, may even
 * fit by chance. Where nothing fits, the first number stands for what was read.
 */
export function barcodesOf(numbers: (string | null)[]): string[] {
  const read = numbers.filter((number) => number !== null);
  const valid = read.filter(isProductGtin);
  const long = valid.filter((number) => number.length > 8);
  if (long.length === 0) return [...valid, ...read].slice(0, 1);
  const isFirst = (number: string, place: number) =>
    long.findIndex((other) => isSameGtin(other, number)) === place;
  return long.filter(isFirst).slice(0, 3);
}

/** A wrong check digit accuses nobody: it is misread, or no barcode's. Nor do several barcodes. */
export function checkGtin([gtin, ...others]: string[]): AuthenticityCheck {
  if (!gtin) return check('GTIN_CHECKSUM', 'NOT_APPLICABLE');
  if (!isProductGtin(gtin)) return check('GTIN_CHECKSUM', 'INCONCLUSIVE');
  const ending = others.length > 0 ? 'SEVERAL' : 'PASS';
  return check('GTIN_CHECKSUM', others.length > 0 ? 'INCONCLUSIVE' : 'PASS', {
    ending,
    evidenceKey: `authenticity.evidence.GTIN_CHECKSUM.${ending}`,
    evidenceParams: { gtin: [gtin, ...others].join(', ') },
  });
}

/**
 * Where does the QR code lead? Only the brand's own site, as others know it, is safe. Only an address that
 * hides where it leads is dubious: genuine packagings link to makers, rules for waste and much else.
 */
export function checkQrLink(link: string | null, domains: string[]): AuthenticityCheck {
  if (!link) return check('QR_DOMAIN', 'NOT_APPLICABLE');
  const url = parseUrl(link);
  if (!url || !/^https?:$/.test(url.protocol)) return check('QR_DOMAIN', 'INCONCLUSIVE');
  const host = normalizeHostname(url.hostname);
  const answer = (status: AuthenticityCheck['status'], ending: string) =>
    check('QR_DOMAIN', status, {
      ending,
      evidenceKey: `authenticity.evidence.QR_DOMAIN.${ending}`,
      evidenceParams: { domain: host ?? url.hostname },
    });
  if (host && domains.some((domain) => isOfDomain(host, domain)))
    return answer('PASS', 'BRAND_SITE');
  return !host || SHORTENERS.has(host)
    ? answer('FAIL', 'FAIL')
    : answer('INCONCLUSIVE', 'UNKNOWN_SITE');
}

/** How codes are compared: capitals and digits alone. */
export const plainCode = (code: string | null | undefined): string =>
  (code ?? '').toUpperCase().replace(/[^A-Z0-9]/g, '');

/** By which a serial number is found on other products of its brand. Short numbers repeat by nature. */
export function serialKeyOf(
  brand: string | null | undefined,
  serial: string | null | undefined,
): string | null {
  const key = brandKeyOf(brand);
  const code = plainCode(serial);
  return key && code.length >= 6 && code.length <= 60 ? `${key}:${code}` : null;
}

export interface SerialSighting {
  country: string | null;
  city: string | null;
  count: number;
}

/**
 * A number that is unique by right, but was scanned by others before. Some of them may have held the same
 * jar: only very many, in several countries, accuse it.
 */
export function checkSerial(
  key: string | null,
  sightings: SerialSighting[] | null,
): AuthenticityCheck {
  if (!key) return check('SERIAL_CODE_REUSE', 'NOT_APPLICABLE');
  if (!sightings) return check('SERIAL_CODE_REUSE', 'INCONCLUSIVE');
  const scans = sightings.reduce((sum, { count }) => sum + count, 0);
  if (scans === 0) return check('SERIAL_CODE_REUSE', 'PASS');
  const countries = new Set(
    // As people wrote them.
    sightings.map(({ country }) => wordsOf(country).join('')).filter(Boolean),
  ).size;
  const status = scans >= 20 && countries >= 2 ? 'FAIL' : 'WARNING';
  return check('SERIAL_CODE_REUSE', status, {
    ...(countries > 0 && {
      evidenceKey: `authenticity.evidence.SERIAL_CODE_REUSE.${status}`,
      evidenceParams: { countryCount: countries },
    }),
    localities: sightings,
  });
}
