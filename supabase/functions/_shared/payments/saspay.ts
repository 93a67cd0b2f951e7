/*
 * Talks to the payment aggregator over HTTP and checks whatever comes back before it is believed.
 * News of a payment arrives in two ways, by signed callback or by asking for it, and both are read
 * with the same schemas. Starting a payment keeps three results apart: a plain return, a
 * `PayinRefused` with its reason, and any other error, after which the payment may still go
 * through.
 */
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

// All others mean that it isn't over yet.
const FINAL = z.enum(['SUCCEEDED', 'FAILED', 'CANCELLED']);
const STATUS = z.object({ status: z.string() });
/**
 * The amount must be a whole number: 300 passes, 300.5 throws.
 */
const OUTCOME = z.object({ status: FINAL, amount: z.int() });

const CALLBACK = STATUS.extend({ reference: z.string() });
const isOurs = (reference: string) => z.uuid().safeParse(reference).success;

/** Reads callbacks that are signed with this secret. */
export const signedCallback =
  (secret: string): Aggregator['readCallback'] =>
  async (request) => {
    // Kept as text, since the signature covers the body as it was sent; parsing and writing it
    // anew could change it.
    const body = await request.text();
    const isOwn = await isSigned(body, request.headers.get(SIGNATURE_HEADER), secret);
    if (!isOwn) return null;
    const news = JSON.parse(body);
    const { reference, status } = CALLBACK.parse(news);
    // Checked before the whole outcome is parsed, so a PENDING callback may lack an amount and is
    // still no error.
    if (!FINAL.safeParse(status).success) return 'no news';
    if (!isOurs(reference)) {
      console.error(`A payment that is none of ours: ${reference} ${status}`);
      return 'no news';
    }
    // Throws when a final status comes without a valid amount, rather than passing on half an
    // outcome.
    return { reference, ...OUTCOME.parse(news) };
  };

/** What the aggregator says. Something that stands before it may answer in its place, with any status. */
async function answerOf(response: Response): Promise<{ code?: string }> {
  const answer = await response.json().catch(() => null);
  if (answer === null || typeof answer !== 'object') {
    throw new Error(`payin: ${response.status}, not by the aggregator`);
  }
  return answer;
}

/** The aggregator over HTTP; none while the project's settings don't name it. */
export function saspay(setting: (name: string) => string | undefined): Aggregator | undefined {
  const url = setting('SASPAY_URL');
  const key = setting('SASPAY_API_KEY');
  const callbackSecret = setting('SASPAY_CALLBACK_SECRET');
  if (!url || !key || !callbackSecret) return undefined;

  // `headers` comes after `init`, so a caller can't replace the key. After 20 seconds the call
  // throws, which leaves its outcome unsure.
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
      // Read before the status is looked at: a 200 or 409 with an HTML page throws here and never
      // counts as asked.
      const { code = '' } = await answerOf(response);
      // A conflict: an earlier request with this reference has arrived.
      if (response.ok || response.status === 409) return;
      // From 500 on a code is not believed: 400 with INVALID_PHONE gives 'phone', 502 with the
      // same code falls through to the plain error.
      const reason = response.status < 500 && REASONS[code];
      if (reason) throw new PayinRefused(reason);
      throw new Error(`payin: ${response.status} ${code}`);
    },
    async outcomeOf(reference) {
      const response = await call(`/payins/${reference}`);
      // Must come before the 404 check, or a 404 page from something in between would pass for a
      // request that never arrived.
      const answer = await answerOf(response);
      // The request never arrived.
      if (response.status === 404) return null;
      if (!response.ok) throw new Error(`payin: ${response.status}`);
      const isOver = FINAL.safeParse(STATUS.parse(answer).status).success;
      return isOver ? OUTCOME.parse(answer) : null;
    },
    async listOperators() {
      const response = await call('/operators');
      if (!response.ok) throw new Error(`operators: ${response.status}`);
      return OPERATORS.parse(await response.json());
    },
  };
}
