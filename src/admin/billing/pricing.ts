/*
 * Reads and changes the prices of plans, the credits that scans take, the prices of single scans,
 * and the credit packs. Reads are query options whose keys start with a shared base key; changes
 * hand a database call and that base key to sendChange. Each change of something stored sends the
 * earlier values as p_seen, so callers must pass what was shown, not what was typed.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { planPricesQuery } from '#/features/billing/plans/prices';
import { scannerCreditPacksQuery } from '#/features/scanner/credits';
import { SCAN_QUALITIES, type ScanAction, type ScanQuality } from '#/features/scanner/scan-kinds';
import { sendChange } from '../kit/send-change';

// What the platform asks for its own services. Each change names what stood on the screen.

interface ScanKind {
  action: ScanAction;
  quality: ScanQuality;
}

/** By what is scanned, then from the lowest quality on. */
export const byScanKind = (one: ScanKind, other: ScanKind) =>
  one.action.localeCompare(other.action) ||
  SCAN_QUALITIES.indexOf(one.quality) - SCAN_QUALITIES.indexOf(other.quality);

/**
 * Query keys match by prefix, so this one covers the list below, which adds 'all', as well as the
 * query it is taken from.
 */
const PLANS = planPricesQuery().queryKey;
const COSTS = ['scan-costs'];
const SCANS = ['pay-per-use-prices'];

export const subscriptionPlansQuery = queryOptions({
  queryKey: [...PLANS, 'all'],
  // Ordered by code in the database, so the rows keep their places when a price changes.
  queryFn: async () =>
    unwrap(
      await supabase.from('subscription_plans').select('code, name, price_amount').order('code'),
    ),
});

/**
 * A plan's price also concerns the queries under 'plan-offer', so their key goes along with the
 * plans' own.
 */
export const setSubscriptionPlanPrice = (code: string, price: number, seen: number) =>
  sendChange(
    supabase.rpc('admin_set_subscription_plan_price', {
      p_code: code,
      p_price_amount: price,
      p_seen: { price_amount: seen },
    }),
    PLANS,
    ['plan-offer'],
  );

export const scannerCreditCostsQuery = queryOptions({
  queryKey: [...COSTS, 'all'],
  // Sorted here because the order of qualities comes from SCAN_QUALITIES: by name, GO_DEEP would
  // come before GO_PLUS.
  queryFn: async () =>
    unwrap(await supabase.from('scanner_credit_costs').select('action, quality, cost')).sort(
      byScanKind,
    ),
});

export const setScannerCreditCost = ({ action, quality }: ScanKind, cost: number, seen: number) =>
  sendChange(
    supabase.rpc('admin_set_scanner_credit_cost', {
      p_action: action,
      p_quality: quality,
      p_cost: cost,
      p_seen: { cost: seen },
    }),
    COSTS,
  );

export interface PayPerUsePrice extends ScanKind {
  /** Null for a kind of scan that has no price yet. */
  price_amount: number | null;
  /**
   * Separate from the price: a scan can keep its price while it is not offered.
   */
  active: boolean;
}

export const payPerUsePricesQuery = queryOptions({
  queryKey: [...SCANS, 'all'],
  queryFn: async (): Promise<PayPerUsePrice[]> =>
    unwrap(
      await supabase
        .from('scanner_pay_per_use_prices')
        .select('action, quality, price_amount, active'),
    ).sort(byScanKind),
});

/**
 * The first argument is the row as it was shown: it names the scan and fills p_seen. The new
 * values come after it, and a null price leaves the scan without one.
 */
export const setPayPerUsePrice = (
  { action, quality, price_amount, active }: PayPerUsePrice,
  price: number | null,
  isOffered: boolean,
) =>
  sendChange(
    supabase.rpc('admin_set_scanner_pay_per_use_price', {
      p_action: action,
      p_quality: quality,
      p_price_amount: price,
      p_active: isOffered,
      p_seen: { price_amount, active },
    }),
    SCANS,
  );

export interface CreditPack {
  code: string;
  credits: number;
  price_amount: number;
  active: boolean;
}

/** Changes the pack with this code; without `seen` it is a new one, and the code still has to be free. */
export const upsertScannerCreditPack = (
  { code, credits, price_amount, active }: CreditPack,
  seen?: CreditPack,
) =>
  sendChange(
    supabase.rpc('admin_upsert_scanner_credit_pack', {
      p_code: code,
      p_credits: credits,
      p_price_amount: price_amount,
      p_active: active,
      p_seen: { ...seen },
    }),
    scannerCreditPacksQuery().queryKey,
  );
