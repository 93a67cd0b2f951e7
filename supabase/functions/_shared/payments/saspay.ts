import { z } from 'zod';
import { isSigned, SIGNATURE_HEADER } from '../signature.ts';
import { type Aggregator, PayinRefused } from './aggregator.ts';

const OPERATORS = z.array(
  z.object({
    network_code: z.string(),
    network_name: z.string(),
    country_code: z.string(),
    country_name: z.string(),
    currency: z.string(),
    payin_available: z.boolean(),
    payin_otp_required: z.boolean(),
    payin_tiers: z.array(z.record(z.string(), z.unknown())).nullable(),
  }),
);

const REASONS: Record<string, PayinRefused['reason']> = {
  INVALID_PHONE: 'phone',
  INVALID_AMOUNT: 'amount',
};

const PAYIN = z.object({
  status: z.enum(['PENDING', 'SUCCEEDED', 'FAILED', 'CANCELLED']),
  amount: z.int(),
});

const NEWS = z.object({
  reference: z.uuid(),
  status: z.enum(['SUCCEEDED', 'FAILED', 'CANCELLED']),
  amount: z.int(),
});

/** Reads callbacks that are signed with this secret. */
export const signedCallback =
  (secret: string): Aggregator['readCallback'] =>
  async (request) => {
    const body = await request.text();
    const isOwn = await isSigned(body, request.headers.get(SIGNATURE_HEADER), secret);
    return isOwn ? NEWS.parse(JSON.parse(body)) : null;
  };

/** The aggregator over HTTP; none while the project's settings don't name it. */
export function saspay(setting: (name: string) => string | undefined): Aggregator | undefined {
  const url = setting('SASPAY_URL');
  const key = setting('SASPAY_API_KEY');
  const callbackSecret = setting('SASPAY_CALLBACK_SECRET');
  if (!url || !key || !callbackSecret) return undefined;

  const call = (path: string, init?: RequestInit) =>
    fetch(`${url}${path}`, {
      ...init,
      headers: { authorization: `Bearer ${key}`, 'content-type': 'application/json' },
      signal: AbortSignal.timeout(20_000),
    });

  return {
    readCallback: signedCallback(callbackSecret),
    async requestPayin(request) {
      const response = await call('/payins', { method: 'POST', body: JSON.stringify(request) });
      // A conflict: an earlier request with this reference has arrived.
      if (response.ok || response.status === 409) return;
      const { code = '' } = await response.json().catch(() => ({}));
      const reason = response.status < 500 && REASONS[code];
      if (reason) throw new PayinRefused(reason);
      throw new Error(`payin: ${response.status} ${code}`);
    },
    async outcomeOf(reference) {
      const response = await call(`/payins/${reference}`);
      // The request never arrived.
      if (response.status === 404) return null;
      if (!response.ok) throw new Error(`payin: ${response.status}`);
      const { status, amount } = PAYIN.parse(await response.json());
      return status === 'PENDING' ? null : { status, amount };
    },
    async listOperators() {
      const response = await call('/operators');
      if (!response.ok) throw new Error(`operators: ${response.status}`);
      return OPERATORS.parse(await response.json());
    },
  };
}
