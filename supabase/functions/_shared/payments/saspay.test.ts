/*
 * Pins down what each answer of the aggregator makes of a payment, with `fetch` replaced so that
 * every case has one fixed status and body. A request ends as asked, refused with a reason, or
 * unsure; a lookup as an outcome, null while open, or unsure.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { PayinRefused } from './aggregator.ts';
import { saspay } from './saspay.ts';

afterEach(() => vi.unstubAllGlobals());

const PAYIN = {
  reference: 'r',
  amount: 300,
  currency: 'XAF',
  network: 'FLEUVE_CG',
  phone: '+242066123456',
};

/** The aggregator, which answers so. A text is a page of something that stands before it. */
function answering(status: number, body: object | string) {
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  vi.stubGlobal('fetch', async () => new Response(text, { status }));
  // Every setting gets this same text, which is enough for `saspay` to return an aggregator.
  return saspay(() => 'https://payments.example')!;
}

/** What the person's payment comes to. */
const asking = (status: number, body: object | string): Promise<string> =>
  answering(status, body)
    .requestPayin(PAYIN)
    .then(
      () => 'asked',
      (error) => (error instanceof PayinRefused ? `refused: ${error.reason}` : 'unsure'),
    );

// A reason counts only below 500, so the 502 with INVALID_PHONE stays unsure. A 409 means asked
// only when its body is JSON.
it.each<[number, object | string, string]>([
  [200, {}, 'asked'],
  // It has this reference already.
  [409, {}, 'asked'],
  [200, '<html>Maintenance</html>', 'unsure'],
  [409, '<html>Conflict</html>', 'unsure'],
  [400, { code: 'INVALID_PHONE' }, 'refused: phone'],
  [422, { code: 'INVALID_AMOUNT' }, 'refused: amount'],
  [400, {}, 'unsure'],
  [401, {}, 'unsure'],
  [408, {}, 'unsure'],
  [429, { code: 'TOO_MANY' }, 'unsure'],
  [502, { code: 'INVALID_PHONE' }, 'unsure'],
])('an answer %i %j leaves the payment %s', async (status, body, outcome) => {
  expect(await asking(status, body)).toBe(outcome);
});

// PROCESSING passes without an amount, because the amount is read only once a status is final.
it.each<[number, object | string, object | null | string]>([
  [200, { status: 'SUCCEEDED', amount: 300 }, { status: 'SUCCEEDED', amount: 300 }],
  [200, { status: 'PENDING', amount: 300 }, null],
  [200, { status: 'PROCESSING' }, null],
  [404, { code: 'NOT_FOUND' }, null],
  // Unknown: such a payment is not given up.
  [404, '<html>Not found</html>', 'unsure'],
  [200, {}, 'unsure'],
  [500, {}, 'unsure'],
])('asked what became of it, an answer %i %j means %j', async (status, body, outcome) => {
  const told = answering(status, body).outcomeOf('r');
  expect(await told.catch(() => 'unsure')).toEqual(outcome);
});
