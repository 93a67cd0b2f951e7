/*
 * Defines the queries for the network report and for the presence totals, and the helpers that
 * turn their numbers into text. Each query has its period in the key, so switching periods never
 * shows one period's figures as another's. The helpers keep no state and are given the language:
 * `percent` takes its number from `shareOf` and its notation from `figure`.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';

/** Requests of some kind, and how many of them had to be sent again. */
interface Measured {
  total: number;
  stalled: number;
}

export interface NetworkHealthReport {
  totals: Measured & {
    slow: number;
    failed: number;
    avg_ms: number;
    max_ms: number;
    reporters: number;
  };
  alert_state: { is_down: boolean; updated_at: string | null } | null;
  /**
   * Unlike in `totals`, the average may be null here, and has to be checked before it is
   * formatted.
   */
  by_colo: (Measured & { colo: string; avg_ms: number | null; reporters: number })[];
  by_platform: (Measured & { platform: 'android' | 'ios' | 'web' })[];
  top_routes: (Measured & { route: string; avg_ms: number | null; max_ms: number })[];
  /**
   * Expected oldest first: `latestHours` takes the end of this list.
   */
  by_hour: (Measured & { hour: string })[];
}

/**
 * In hours: one hour, a day, and a week of 7 × 24 = 168.
 */
export const REPORT_HOURS = [1, 24, 168] as const;
export type ReportHours = (typeof REPORT_HOURS)[number];

const getNetworkHealth = async (hours: ReportHours) =>
  unwrapJson<NetworkHealthReport>(
    await supabase.rpc('admin_get_network_health', { p_hours: hours }),
  );

export const networkHealthQuery = (hours: ReportHours) =>
  queryOptions({
    queryKey: ['admin', 'network-health', hours],
    queryFn: () => getNetworkHealth(hours),
  });

/** In accounts. */
export interface PlatformPresenceTotals {
  total: number;
  webOnly: number;
  appOnly: number;
  both: number;
  web: number;
  android: number;
  ios: number;
}

export const PRESENCE_DAYS = [7, 30] as const;
export type PresenceDays = (typeof PRESENCE_DAYS)[number];

export const presenceSummaryQuery = (days: PresenceDays) =>
  queryOptions({
    queryKey: ['admin', 'platform-presence', days],
    queryFn: async () =>
      unwrapJson<PlatformPresenceTotals>(
        await supabase.rpc('admin_get_platform_presence_summary', { p_days: days }),
      ),
  });

/**
 * Nothing out of nothing counts as 0; dividing would give NaN, and that would end up in the text.
 */
export const shareOf = (part: number, total: number) => (total === 0 ? 0 : (part / total) * 100);

/**
 * Rounds to one decimal at most: 33.333 becomes "33.3" in English and "33,3" in French, and 12
 * stays "12".
 */
export const figure = (value: number, language: string) =>
  value.toLocaleString(language, { maximumFractionDigits: 1 });

export const percent = (part: number, total: number, language: string) =>
  `${figure(shareOf(part, total), language)} %`;

/**
 * A shorter report is listed whole. `slice` makes a copy, so `reverse` does not turn round the
 * list in the cache.
 */
const LISTED_HOURS = 24;

/** The newest first. */
export const latestHours = (hours: NetworkHealthReport['by_hour']) =>
  hours.slice(-LISTED_HOURS).reverse();
