/*
 * Checks the phone, has the database begin the recorded payment as the caller, and asks the
 * aggregator to prompt the payer. The service client then notes either the failure or the time of
 * the request. That time is what keeps a repeated call from prompting twice.
 */
import { parsePhoneNumberFromString } from 'libphonenumber-js/min';
import { z } from 'zod';
import {
  OPERATOR_ASKED,
  type PaymentInitiateReply,
} from '../../../src/features/billing/checkout/requests.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { PayinRefused } from '../_shared/payments/aggregator.ts';

/**
 * The keys are also the reasons that a PayinRefused carries, so a new reason needs its text here.
 */
const REFUSALS = {
  phone: 'ERR-PAY-002: numéro Mobile Money invalide',
  amount: 'ERR-PAY-003: montant refusé par l’opérateur',
  other: 'ERR-PAY-001: paiement indisponible',
};

const INPUT = z.object({ paymentId: z.uuid(), network: z.string(), phoneE164: z.string() });

/**
 * The aggregator and the phone are checked before begin_payment, so neither refusal touches the
 * payment.
 */
async function begin({ paymentId, network, phoneE164 }: z.infer<typeof INPUT>, call: Call) {
  const { aggregator } = call.env;
  if (!aggregator) throw new Refusal(REFUSALS.other, 503);
  const phone = parsePhoneNumberFromString(phoneE164);
  if (!phone?.isValid() || !phone.country) throw new Refusal(REFUSALS.phone);
  const payment = unwrap(
    await call.caller.rpc('begin_payment', {
      p_payment_id: paymentId,
      p_network: network,
      p_country: phone.country,
      p_phone: phone.number,
    }),
  );
  return { aggregator, phone, payment };
}

/** Has the payer's phone ask for a payment that the caller recorded before. */
export const handler = endpoint(INPUT, async (input, call) => {
  const { service } = call;
  const { aggregator, phone, payment } = await begin(input, call);
  const asked: Omit<PaymentInitiateReply, 'ok'> = {
    paymentId: payment.id,
    status: payment.status,
    provider: OPERATOR_ASKED,
  };
  // A repeated call ends here once the operator was asked or the money came, and gets the same
  // form of reply without a second prompt.
  if (payment.status === 'SUCCEEDED' || payment.initiated_at) return asked;

  try {
    await aggregator.requestPayin({
      reference: payment.id,
      amount: payment.amount,
      currency: payment.currency,
      network: input.network,
      phone: phone.number,
    });
  } catch (error) {
    if (!(error instanceof PayinRefused)) {
      // The phone may have been prompted: the app has to ask again for the same payment.
      console.error(error);
      throw new Refusal('ERR-NET-DOWN: l’opérateur n’a pas répondu', 504);
    }
    // Only a clear refusal closes the payment as FAILED. After any other error it stays open with
    // initiated_at unset, so a new call gets past the early return and asks again under the same
    // reference.
    unwrap(
      await service.rpc('settle_payment', {
        p_payment_id: payment.id,
        p_status: 'FAILED',
        p_amount: payment.amount,
      }),
    );
    throw new Refusal(REFUSALS[error.reason]);
  }
  // Written after requestPayin has returned; set earlier, it would block the retry that an
  // unanswered request needs.
  const initiated = { initiated_at: new Date().toISOString() };
  unwrap(await service.from('payments').update(initiated).eq('id', payment.id));
  return asked;
});
