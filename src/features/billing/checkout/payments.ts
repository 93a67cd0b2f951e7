import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { BackendError, isAnswerLost, unwrap, unwrapFunction } from '#/core/errors';
import { queryClient } from '#/core/query';
import type { createSendingIds } from '#/core/sending-ids';
import { withTimeout } from '#/core/with-timeout';
import type { Subject } from '../subject';
import { type Offer, offerQuery } from './offer';
import type { PlanChange } from './plan-change';
import type { Purchase } from './purchase';
import { OPERATOR_ASKED, type PaymentInitiateReply, type PaymentInitiateRequest } from './requests';

type Payment = Row<'payments'>;
export type PaymentMethod = Payment['payment_method'];

interface PaymentRequest {
  subject: Subject;
  purchase: Purchase;
  method: PaymentMethod;
  /** What its buyer was shown: nobody pays another price. Null for what isn't sold. */
  offer: Offer | null;
  /** The plan that makes room for the bought one, as they were shown, too. */
  replaces?: PlanChange | null;
  /** Whether staff give it, since nobody's phone can be asked. */
  byHand: boolean;
  /** The idempotency key: a second request with it returns the same payment. */
  key: string;
}

async function record(request: PaymentRequest): Promise<Payment> {
  const { subject, purchase, method, offer, byHand, key } = request;
  const terms = {
    // The generated types don't know that a procedure's argument may be null.
    p_page_id: subject.pageId as string,
    p_idempotency_key: key,
    p_payment_method: method,
    p_seen: { amount: offer?.amount, quantity: offer?.count, quality: offer?.quality },
  };
  const p_for = subject.pageId ? 'page' : 'profile';
  switch (purchase.kind) {
    case 'plan': {
      const { tier: replaces, ends_at: replaces_until } = request.replaces ?? {};
      const p_seen = { ...terms.p_seen, replaces: replaces ?? null, replaces_until };
      const wanted = { p_for, p_tier: purchase.tier, p_by_hand: byHand, p_seen };
      return unwrap(await supabase.rpc('request_subscription_payment', { ...terms, ...wanted }));
    }
    case 'creditPack': {
      const wanted = { p_for, p_pack_code: purchase.code };
      return unwrap(await supabase.rpc('request_scanner_credit_purchase', { ...terms, ...wanted }));
    }
    case 'scanPass': {
      const wanted = { p_action: purchase.action, p_quality: purchase.quality };
      return unwrap(await supabase.rpc('request_scan_pass_payment', { ...terms, ...wanted }));
    }
    case 'questionPack': {
      const wanted = { p_pack_code: purchase.code };
      return unwrap(await supabase.rpc('request_assistant_pack_payment', { ...terms, ...wanted }));
    }
  }
}

/** The operator is asked within seconds; the payer's answer comes later. */
const PATIENCE_MS = 60_000;

/** Whom to ask for the money. */
export interface Payer {
  phone: string;
  /** Null in a country without operators: then staff see to the payment. */
  network: string | null;
}

interface RequestedPayment {
  id: string;
  /** Whether the payer's operator was asked. */
  isReal: boolean;
}

/**
 * Has the payer's phone ask for the payment. Where it still asks for the same purchase, from a try
 * that the app has forgotten, that payment is returned instead.
 */
async function initiatePayment(
  id: string,
  network: string,
  phoneE164: string,
): Promise<RequestedPayment> {
  const body: PaymentInitiateRequest = { paymentId: id, network, phoneE164 };
  const asking = supabase.functions.invoke('payment-initiate', { body });
  const reply = await unwrapFunction<Partial<PaymentInitiateReply>>(
    await withTimeout(asking, PATIENCE_MS, () => new Error('ERR-NET-UNANSWERED')),
  );
  if (!reply.ok) throw new BackendError({ message: "ERR-PAY-001: échec de l'initiation" });
  return { id: reply.paymentId ?? id, isReal: reply.provider === OPERATOR_ASKED };
}

/** A refusal says that nothing was asked for. After anything else the payment may be under way. */
const isRefusal = ({ message }: Error) => /^ERR-/.test(message) && !isAnswerLost(message);

/**
 * Records a payment and has its payer asked. Pressed again after a lost answer it goes on with the same
 * payment: nobody is asked twice.
 */
export async function pay(
  ids: ReturnType<typeof createSendingIds>,
  request: Omit<PaymentRequest, 'key' | 'byHand'>,
  payer?: Payer,
): Promise<RequestedPayment> {
  const network = payer?.network ?? null;
  // The payment itself changes which plan runs: that makes no other payment of it.
  const { replaces: _, ...wish } = request;
  const once = () => record({ ...request, byHand: network === null, key: ids.idOf(wish, payer) });
  try {
    let payment = await once();
    if (payment.status === 'FAILED' || payment.status === 'CANCELLED') {
      ids.arrived();
      payment = await once();
    }
    // Keeps the key, so that pressing again makes no second request to staff.
    if (!payer || network === null) return { id: payment.id, isReal: false };
    const requested = await initiatePayment(payment.id, network, payer.phone);
    ids.arrived();
    return requested;
  } catch (error) {
    if (isRefusal(error as Error)) ids.arrived();
    if (/ERR-PAY-021/.test(String(error))) {
      // The new price shows together with the reason.
      await queryClient.invalidateQueries(offerQuery(request.subject, request.purchase));
    }
    throw error;
  }
}

/** Money that came in and bought nothing. */
export type Refund = Pick<Payment, 'id' | 'amount' | 'received' | 'in_vain' | 'refunded_at'> & {
  /** For which Page it was, unless that is gone. */
  pages: { name: string } | null;
};

const refunds = () =>
  supabase
    .from('payments')
    .select('id, amount, received, in_vain, refunded_at, pages(name)')
    .not('in_vain', 'is', null);

/** What became of a payment that is waited for, with what it brought. */
export interface PaymentOutcome {
  status: Payment['status'];
  grantId: string | null;
  refund?: Refund;
}

async function fetchOutcome(
  paymentId: string,
  waitsFor?: 'scanPass' | 'questionPack',
): Promise<PaymentOutcome | null> {
  if (!waitsFor) {
    const payments = supabase.from('payments').select('status').eq('id', paymentId);
    const payment = unwrap(await payments.maybeSingle());
    return payment && { status: payment.status, grantId: paymentId };
  }
  const asked = { p_payment_id: paymentId };
  if (waitsFor === 'scanPass') {
    const [row] = unwrap(await supabase.rpc('get_scan_pass_payment_status', asked));
    return row ? { status: row.payment_status as Payment['status'], grantId: row.pass_id } : null;
  }
  const [row] = unwrap(await supabase.rpc('get_assistant_pack_payment_status', asked));
  return row ? { status: row.payment_status as Payment['status'], grantId: row.lot_id } : null;
}

export const paymentOutcomeQuery = (paymentId: string, waitsFor?: 'scanPass' | 'questionPack') =>
  queryOptions({
    queryKey: ['payment-outcome', paymentId],
    queryFn: async () => {
      const outcome = await fetchOutcome(paymentId, waitsFor);
      if (!outcome || outcome.status === 'PENDING') return outcome;
      const [refund] = unwrap(await refunds().eq('id', paymentId));
      return { ...outcome, refund };
    },
  });

/**
 * What staff still have to give back to the person of what they paid here. Among their own is what they paid for
 * Pages, too, whose screens may be gone or closed to them.
 */
export const refundsQuery = ({ accountId, pageId }: Subject) =>
  queryOptions({
    queryKey: ['refunds', pageId ?? accountId],
    queryFn: async () => {
      const own = refunds().eq('account_id', accountId).is('refunded_at', null);
      return unwrap(await (pageId ? own.eq('page_id', pageId) : own).order('settled_at'));
    },
  });
