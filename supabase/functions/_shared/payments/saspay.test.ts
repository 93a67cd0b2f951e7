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

/** What the person's payment comes to when the aggregator answers so. */
async function outcomeOf(status: number, body: object): Promise<string> {
  vi.stubGlobal('fetch', async () => Response.json(body, { status }));
  const aggregator = saspay(() => 'https://payments.example')!;
  return aggregator.requestPayin(PAYIN).then(
    () => 'asked',
    (error) => (error instanceof PayinRefused ? `refused: ${error.reason}` : 'unsure'),
  );
}

it.each<[number, object, string]>([
  [200, {}, 'asked'],
  // It has this reference already.
  [409, {}, 'asked'],
  [400, { code: 'INVALID_PHONE' }, 'refused: phone'],
  [422, { code: 'INVALID_AMOUNT' }, 'refused: amount'],
  [400, {}, 'unsure'],
  [401, {}, 'unsure'],
  [408, {}, 'unsure'],
  [429, { code: 'TOO_MANY' }, 'unsure'],
  [502, { code: 'INVALID_PHONE' }, 'unsure'],
])('an answer %i %j leaves the payment %s', async (status, body, outcome) => {
  expect(await outcomeOf(status, body)).toBe(outcome);
});
