import { randomBytes } from 'node:crypto';
import {
  type Aggregator,
  type OperatorRate,
  type PayinOutcome,
  PayinRefused,
  type PayinRequest,
} from '../../../supabase/functions/_shared/payments/aggregator.ts';
import { signedCallback } from '../../../supabase/functions/_shared/payments/saspay.ts';
import { SIGNATURE_HEADER, sign } from '../../../supabase/functions/_shared/signature.ts';
import type { Backend } from '../../backend.ts';

const operator = (
  country_code: string,
  country_name: string,
  network_name: string,
  more: Partial<OperatorRate> = {},
): OperatorRate => ({
  network_code: `${network_name.split(' ')[0]!.toUpperCase()}_${country_code}`,
  network_name,
  country_code,
  country_name,
  currency: 'XAF',
  payin_available: true,
  payin_otp_required: false,
  payin_tiers: [
    { min_amount: 0, max_amount: 5000, percent: 2, fixed: 0, fee_charge_mode: 'DEDUCTED' },
    { min_amount: 5001, max_amount: null, percent: 1.5, fixed: 0, fee_charge_mode: 'DEDUCTED' },
  ],
  ...more,
});

const OPERATORS = [
  operator('CG', 'Congo', 'Fleuve Money'),
  operator('CG', 'Congo', 'Mosaka Mobile'),
  operator('CM', 'Cameroun', 'Sanaga Mobile'),
  operator('CM', 'Cameroun', 'Wouri Money', { payin_otp_required: true }),
  operator('GA', 'Gabon', 'Ogooué Money'),
  operator('SN', 'Sénégal', 'Teranga Money', { currency: 'XOF', payin_available: false }),
];

const callbackSecret = randomBytes(32).toString('hex');
const prompted = new Set<string>();
const outcomes = new Map<string, PayinOutcome>();

/** Tells the backend what became of a payment, as the aggregator does. */
export async function sendCallback(
  backend: Backend,
  reference: string,
  status: string,
  amount: number,
): Promise<Response> {
  const body = JSON.stringify({ reference, status, amount });
  return fetch(`${backend.url}/functions/v1/payment-callback`, {
    method: 'POST',
    headers: { [SIGNATURE_HEADER]: await sign(body, callbackSecret) },
    body,
  });
}

function prompt(backend: Backend, { reference, amount, currency, phone }: PayinRequest): void {
  if (prompted.has(reference)) return;
  prompted.add(reference);
  backend.outbox.send({
    kind: 'sms',
    to: phone,
    subject: 'Mobile Money',
    body: `Confirme le paiement de ${amount} ${currency}.`,
  });
  if (phone.endsWith('01')) return;
  const status = phone.endsWith('00') ? 'FAILED' : 'SUCCEEDED';
  setTimeout(() => {
    outcomes.set(reference, { status, amount });
    if (phone.endsWith('04')) return;
    sendCallback(backend, reference, status, amount).catch(() => {
      // The backend has stopped meanwhile.
    });
  }, backend.settings.paymentSeconds * 1000).unref();
}

/**
 * Plays the Mobile Money aggregator. The last digits of the number decide what its owner does:
 * 00 refuses, 01 never answers, 02 confirms although the request seemed to time out, 03 is refused
 * at once as no Mobile Money number, 04 confirms but the callback is lost, and all others confirm.
 */
export const localAggregator = (backend: Backend): Aggregator => ({
  readCallback: signedCallback(callbackSecret),
  async requestPayin(request) {
    if (request.phone.endsWith('03')) throw new PayinRefused('phone');
    const again = prompted.has(request.reference);
    prompt(backend, request);
    if (request.phone.endsWith('02') && !again) throw new Error('stand-in: timed out');
  },
  outcomeOf: async (reference) => outcomes.get(reference) ?? null,
  listOperators: async () => OPERATORS,
});
