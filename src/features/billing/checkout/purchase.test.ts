import { expect, it } from 'vitest';
import { type CheckoutRouteParams, purchaseOf } from './purchase';

const scan = { scanAction: 'SKIN_ANALYSIS', scanQuality: 'GO' };

it.each<[CheckoutRouteParams, object]>([
  [{ tier: 'PRO' }, { kind: 'plan', tier: 'PRO' }],
  [{}, { kind: 'plan', tier: '' }],
  [
    { tier: 'PRO', packCode: 'TEN' },
    { kind: 'creditPack', code: 'TEN' },
  ],
  [
    { ...scan, packCode: 'TEN' },
    { kind: 'scanPass', action: 'SKIN_ANALYSIS', quality: 'GO' },
  ],
  [{ scanAction: 'SKIN_ANALYSIS' }, { kind: 'plan' }],
  [{ ...scan, scanQuality: 'BEST' }, { kind: 'plan' }],
  [
    { ...scan, assistantPack: 'Q_10' },
    { kind: 'questionPack', code: 'Q_10' },
  ],
  [{ assistantPack: 'q_10' }, { kind: 'plan' }],
  [{ assistantPack: 'Q1' }, { kind: 'plan' }],
  [{ assistantPack: 'Q'.repeat(41) }, { kind: 'plan' }],
  [{ assistantPack: 'Q-10' }, { kind: 'plan' }],
])('%o buys %o', (params, purchase) => {
  expect(purchaseOf(params)).toMatchObject(purchase);
});
