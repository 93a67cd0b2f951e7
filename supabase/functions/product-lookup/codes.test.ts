import { expect, it } from 'vitest';
import {
  checkDates,
  checkGtin,
  checkQrLink,
  checkSerial,
  isExpired,
  isOtherGtin,
  serialKeyOf,
} from './codes.ts';

it.each([
  ['6170001234019', 'PASS'],
  ['6170001234018', 'FAIL'],
  ['96385074', 'PASS'],
  // The short form of 042100005264.
  ['04252614', 'PASS'],
  [null, 'NOT_APPLICABLE'],
])('barcode %s: %s', (gtin, status) => {
  expect(checkGtin(gtin).status).toBe(status);
});

it('knows a barcode with and without its leading zeros', () => {
  expect(isOtherGtin('036000291452', '0036000291452')).toBe(false);
  expect(isOtherGtin('036000291452', '6170001234019')).toBe(true);
  expect(isOtherGtin('04252614', '0042100005264')).toBe(false);
  expect(isOtherGtin(null, '6170001234019')).toBe(false);
});

it.each([
  ['https://marque.com/p', 'PASS'],
  ['http://marque.com/p', 'FAIL'],
  ['https://bit.ly/x', 'FAIL'],
  ['https://192.168.1.1/', 'FAIL'],
  ['https://', 'INCONCLUSIVE'],
  [null, 'NOT_APPLICABLE'],
])('QR code to %s: %s', (link, status) => {
  expect(checkQrLink(link).status).toBe(status);
});

it.each([
  ['01/2025', '01/2028', 'PASS'],
  ['2025-03-14', 'EXP 03.27', 'PASS'],
  ['06/2027', '01/2026', 'FAIL'],
  ['06/2030', null, 'FAIL'],
  [null, '12/01/2020', 'PASS'],
  ['15/06/25 10:45', '06/2028', 'PASS'],
  ['lot 7', null, 'INCONCLUSIVE'],
  ['', undefined, 'NOT_APPLICABLE'],
])('made %s, expires %s: %s', (made, expires, status) => {
  expect(checkDates(made, expires, new Date('2026-06-15')).status).toBe(status);
});

it.each([
  ['05/2026', true],
  ['06/2026', false],
  ['illisible', false],
  [null, false],
])('%s is past in June 2026: %s', (expires, isPast) => {
  expect(isExpired(expires, new Date('2026-06-15'))).toBe(isPast);
});

it('counts where others scanned the same serial number', () => {
  const key = serialKeyOf('Éclat Doré', 'sn-12 34.56');
  expect(key).toBe('eclatdore:SN123456');
  expect(serialKeyOf('Éclat Doré', '12')).toBeNull();
  const seen = (country: string | null, count: number) => ({ country, city: null, count });
  expect(checkSerial(key, []).status).toBe('PASS');
  expect(checkSerial(key, [seen('Gabon', 1), seen(null, 1)])).toMatchObject({
    status: 'WARNING',
    evidenceParams: { countryCount: 1 },
  });
  expect(checkSerial(key, [seen('Gabon', 5)]).status).toBe('WARNING');
  expect(checkSerial(key, [seen('Gabon', 20)]).status).toBe('FAIL');
  expect(
    checkSerial(
      key,
      ['A', 'B', 'C'].map((country) => seen(country, 1)),
    ).status,
  ).toBe('FAIL');
  expect(checkSerial(null, null).status).toBe('NOT_APPLICABLE');
});
