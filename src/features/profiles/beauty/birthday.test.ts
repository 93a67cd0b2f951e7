import { expect, it } from 'vitest';
import { birthdayText, storedDate, typedDate } from './birthday';

it.each([
  [14, 2, null, '14 févr.'],
  [14, 2, 1998, '14 févr. 1998'],
  [14, null, 1998, null],
  [null, 2, null, null],
] as const)('writes day %s, month %s and year %s as %s', (day, month, year, text) => {
  expect(birthdayText(day, month, year)).toBe(text);
});

it.each([
  ['7', '3', '1995', '1995-03-07'],
  ['07', '05', '990', '0990-05-07'],
  ['7', '', '1995', null],
])('stores %s/%s/%s as %s', (day, month, year, stored) => {
  expect(storedDate({ day, month, year })).toBe(stored);
});

it('fills the fields with a stored date as it stands', () => {
  expect(typedDate('1990-05-07')).toEqual({ day: '07', month: '05', year: '1990' });
  expect(typedDate(null)).toEqual({ day: '', month: '', year: '' });
});
