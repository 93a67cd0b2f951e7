/*
 * Checks what the daily limit does to e-mails that expire after three days.
 */
import { expect, it } from 'vitest';
import { emailForecast } from './email-forecast';

// With 500 behind 200, 300 of the 700 leave in three days and 400 are lost. Behind 900, 700 would
// be left over, but only the 100 new ones count as lost.
it.each([
  [50, 20, 100, null],
  [100, 0, 100, null],
  [250, 0, 100, { key: 'emailCapSpread', cap: 100, days: 3 }],
  [301, 0, 100, { key: 'emailCapLoss', cap: 100, days: 3, lost: 1 }],
  [500, 200, 100, { key: 'emailCapLoss', cap: 100, days: 3, lost: 400 }],
  [100, 900, 100, { key: 'emailCapLoss', cap: 100, days: 3, lost: 100 }],
  [5, 0, 0, { key: 'emailCapPaused' }],
  [0, 900, 0, null],
])('%i e-mails behind %i, %i a day', (count, pending, dailyCap, forecast) => {
  expect(emailForecast({ count, pending, dailyCap, expiryDays: 3 })).toEqual(forecast);
});
