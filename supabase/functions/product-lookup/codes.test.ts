/*
 * Tries the checks of printed codes on plain values, with neither a backend nor AI. Barcodes, QR
 * links and serial numbers each go straight into their function, and the result is compared by its
 * status or by the last part of its detail. Between a pass and a fail lie the cases that must not
 * accuse a product: digits misread, a link to an unknown site, a serial number seen often but in
 * one country.
 */
import { expect, it } from 'vitest';
import { barcodesOf, checkGtin, checkQrLink, checkSerial, serialKeyOf } from './codes.ts';

it.each([
  ['6170001234019', 'PASS'],
  // Misread, or no barcode's: a batch in a QR code.
  ['6170001234018', 'INCONCLUSIVE'],
  ['20260145', 'INCONCLUSIVE'],
  // A shop's own label.
  ['2000000000015', 'INCONCLUSIVE'],
  ['96385074', 'PASS'],
  // The short form of 042100005264.
  ['04252614', 'PASS'],
  [null, 'NOT_APPLICABLE'],
])('barcode %s: %s', (gtin, status) => {
  // A missing number becomes an empty list, which gives NOT_APPLICABLE; one that doesn't fit stays
  // in the list.
  expect(checkGtin(gtin ? [gtin] : []).status).toBe(status);
});

it.each<[string, (string | null)[], string[]]>([
  ['with and without its leading zero', ['036000291452', '0036000291452'], ['036000291452']],
  ['in its short form', ['04252614', '0042100005264'], ['0042100005264']],
  ['on a carton', ['16170001234016', '6170001234019'], ['16170001234016']],
  ['under a shop’s label', ['2000000000015', '6170001234019'], ['6170001234019']],
  ['beside a batch number', ['20260145', '6170001234019'], ['6170001234019']],
  ['beside digits that fit by chance', ['96385074', '6170001234019'], ['6170001234019']],
  ['misread once', ['6170001234018', '6170001234019'], ['6170001234019']],
  ['under an importer’s', ['6170001234026', '6170001234019'], ['6170001234026', '6170001234019']],
  ['that doesn’t fit', ['20260145', null], ['20260145']],
  ['that isn’t there', [null], []],
])('knows a barcode %s', (_, numbers, barcodes) => {
  // The order is that of reading, and of two spellings of one barcode the first stays as it was
  // written. Eight digits that fit are kept only when nothing longer does.
  expect(barcodesOf(numbers)).toEqual(barcodes);
});

it('accuses nobody for several barcodes, and names them', () => {
  expect(checkGtin(['6170001234026', '6170001234019'])).toMatchObject({
    status: 'INCONCLUSIVE',
    detail: 'authenticity.checks.GTIN_CHECKSUM.SEVERAL',
    evidenceParams: { gtin: '6170001234026, 6170001234019' },
  });
});

it.each([
  ['https://marque.com/p', 'BRAND_SITE'],
  ['http://fr.marque.com/p', 'BRAND_SITE'],
  ['https://marque.com.ailleurs.com/', 'UNKNOWN_SITE'],
  ['https://marque.com@ailleurs.com/', 'UNKNOWN_SITE'],
  ['http://id.gs1.org/01/06170001234019', 'UNKNOWN_SITE'],
  ['https://bit.ly/x', 'FAIL'],
  ['https://192.168.1.1/', 'FAIL'],
  ['https://', 'INCONCLUSIVE'],
  ['mailto:a@marque.com', 'INCONCLUSIVE'],
  [null, 'NOT_APPLICABLE'],
])('QR code to %s: %s', (link, ending) => {
  const { detail, status } = checkQrLink(link, ['marque.com']);
  expect(detail.split('.').at(-1)).toBe(ending);
  // An unknown site and an unreadable link share the status INCONCLUSIVE, so only the ending tells
  // them apart.
  expect(status === 'PASS').toBe(ending === 'BRAND_SITE');
});

it('counts where others scanned the same serial number', () => {
  const key = serialKeyOf('Éclat Doré', 'sn-12 34.56');
  expect(key).toBe('eclatdore:SN123456');
  expect(serialKeyOf('Éclat Doré', '12')).toBeNull();
  const seen = (country: string | null, count: number) => ({ country, city: null, count });
  expect(checkSerial(key, []).status).toBe('PASS');
  // The scan without a country counts among the scans, not among the countries.
  expect(checkSerial(key, [seen('Gabon', 1), seen(null, 1)])).toMatchObject({
    status: 'WARNING',
    evidenceParams: { countryCount: 1 },
  });
  const countries = ['Gabon', 'Congo', 'Bénin'];
  const few = countries.map((country) => seen(country, 1));
  expect(checkSerial(key, few).status).toBe('WARNING');
  // Very often, but not in several countries.
  expect(checkSerial(key, [seen('Gabon', 20)]).status).toBe('WARNING');
  // Capitals and spaces don't matter: this is 29 scans in one country.
  expect(checkSerial(key, [seen('Gabon', 20), seen('gabon ', 9)]).status).toBe('WARNING');
  // 19 + 1 just reaches the 20 scans, and two countries are just enough.
  expect(checkSerial(key, [seen('Gabon', 19), seen('Congo', 1)]).status).toBe('FAIL');
  expect(checkSerial(key, [seen(null, 3)])).not.toHaveProperty('evidenceKey');
  expect(checkSerial(null, null).status).toBe('NOT_APPLICABLE');
});
