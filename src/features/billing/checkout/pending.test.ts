import { expect, it } from 'vitest';
import { followedPayment, phaseOf, TIME_LIMIT } from './pending';

it.each([
  [
    { scanPaymentId: 'a', scanAction: 'SKIN_ANALYSIS' },
    { kind: 'scanPass', id: 'a' },
  ],
  [
    { scanPaymentId: 'a', assistantPaymentId: 'b' },
    { kind: 'questionPack', id: 'b' },
  ],
  [{ scanPaymentId: 'a' }, null],
  [{ scanPaymentId: 'a', scanAction: 'HAIR' }, null],
  [{}, null],
])('of %o it follows %o', (params, followed) => {
  const payment = followedPayment(params);
  expect(payment).toEqual(followed && expect.objectContaining(followed));
});

it.each([
  ['SUCCEEDED', 'pass', 0, 'succeeded'],
  ['SUCCEEDED', null, 0, 'waiting'],
  ['FAILED', null, 0, 'failed'],
  ['CANCELLED', null, TIME_LIMIT, 'failed'],
  ['PENDING', null, TIME_LIMIT - 1, 'waiting'],
  ['PENDING', null, TIME_LIMIT, 'timeout'],
] as const)('%s with %s after %i ms is %s', (status, grantId, waited, phase) => {
  expect(phaseOf({ status, grantId }, waited)).toBe(phase);
});

it.each(['SUCCEEDED', 'FAILED'] as const)(
  '%s for money that bought nothing is a refund',
  (status) => {
    const why = { in_vain: 'payment.too_little', refunded_at: null, pages: null } as const;
    const refund = { id: 'a', amount: 300, received: 200, ...why };
    expect(phaseOf({ status, grantId: 'a', refund }, 0)).toBe('refund');
  },
);
