import { parsePhoneNumberFromString } from 'libphonenumber-js/min';
import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { PayinRefused } from '../_shared/payments/aggregator.ts';

const REFUSALS = {
  phone: 'ERR-PAY-002: numéro Mobile Money invalide',
  amount: 'ERR-PAY-003: montant refusé par l’opérateur',
  other: 'ERR-PAY-001: paiement indisponible',
};

const INPUT = z.object({ paymentId: z.uuid(), network: z.string(), phoneE164: z.string() });

/** Has the payer's phone ask for a payment that the caller recorded before. */
export const handler = endpoint(INPUT, async (input, { caller, service, env }) => {
  const phone = parsePhoneNumberFromString(input.phoneE164);
  if (!phone?.isValid() || !phone.country) throw new Refusal(REFUSALS.phone);
  const payment = unwrap(
    await caller.rpc('begin_payment', {
      p_payment_id: input.paymentId,
      p_network: input.network,
      p_country: phone.country,
      p_phone: phone.number,
    }),
  );
  const { aggregator } = env;
  if (!aggregator) throw new Refusal(REFUSALS.other, 503);
  // An earlier payment may have taken the place of the one that was named.
  const asked = { paymentId: payment.id, status: payment.status, provider: aggregator.name };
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
      throw new Refusal('ERR-NET-TIMEOUT: l’opérateur n’a pas répondu', 504);
    }
    unwrap(
      await service.rpc('settle_payment', {
        p_payment_id: payment.id,
        p_status: 'FAILED',
        p_amount: payment.amount,
      }),
    );
    throw new Refusal(REFUSALS[error.reason]);
  }
  const initiated = { initiated_at: new Date().toISOString(), provider: aggregator.name };
  unwrap(await service.from('payments').update(initiated).eq('id', payment.id));
  return asked;
});
