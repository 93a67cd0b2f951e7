import { expect, it } from 'vitest';
import { addFoundCodes, classifyScannedCode, withoutPhoto } from './scanned-codes';

it.each([
  [' 4006381-333 931\n', { kind: 'GTIN', value: '4006381333931' }],
  // A wrong check digit is a finding of the analysis.
  ['4006381333930', { kind: 'GTIN', value: '4006381333930' }],
  ['12345678', { kind: 'GTIN', value: '12345678' }],
  ['1234567890', { kind: 'UNRECOGNIZED' }],
  ['40063813339x1', { kind: 'UNRECOGNIZED' }],
  ['HTTPS://Marque.example/a b', { kind: 'QR_URL', value: 'HTTPS://Marque.example/a b' }],
  [' https://marque.example', { kind: 'UNRECOGNIZED' }],
  ['javascript:alert(1)', { kind: 'UNRECOGNIZED' }],
])('takes %j for what it is', (text, code) => {
  expect(classifyScannedCode(text)).toEqual(code);
});

it('keeps the first code of each kind, until its photo is taken out', () => {
  const live = { GTIN: { value: '87654321' } };
  const first = addFoundCodes(live, ['12345678', 'https://a.example'], 'a');
  expect(first).toEqual({ ...live, QR_URL: { value: 'https://a.example', photo: 'a' } });
  const second = addFoundCodes(first, ['https://b.example'], 'b');
  expect(withoutPhoto(second, 'b')).toEqual(first);
  expect(withoutPhoto(second, 'a')).toEqual(live);
});

it('puts a barcode in the place of digits that are none, and never the other way', () => {
  const batch = addFoundCodes({}, ['20260145'], 'a');
  const found = addFoundCodes(batch, ['4006381333931', '20260145'], 'b');
  expect(found).toEqual({ GTIN: { value: '4006381333931', photo: 'b' } });
});
