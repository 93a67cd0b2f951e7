/*
 * Adds finished requests up in one set of counters per route, so that a report carries routes and
 * numbers instead of full addresses. `record` classifies the address and counts, `drain` moves out
 * what fits one report, and `restore` takes it back after a failed sending, merged with what was
 * counted meanwhile. They share one map, whose insertion order decides what is reported first.
 * Both the number of routes and the requests of each are limited, and what goes beyond is dropped.
 */
import { stripRelayPrefix } from './relay';
import type { NetworkEvent } from './resilient-fetch';

/** The counters of one route; the backend takes them under these names. */
export interface NetworkHealthBucket {
  route: string;
  req_total: number;
  /**
   * Requests that took more than one attempt. The same request may count as slow and as failed
   * too.
   */
  req_stalled: number;
  req_slow: number;
  req_failed: number;
  max_ms: number;
  sum_ms: number;
}

export const SLOW_THRESHOLD_MS = 3000;
export const MAX_BUCKETS_PER_REPORT = 40;
/**
 * Limits the sum of `req_total` over a report, not its number of counters.
 */
export const MAX_REQUESTS_PER_REPORT = 5000;
const MAX_DURATION_MS = 120_000;
/**
 * Must stay within MAX_REQUESTS_PER_REPORT: `drain` would pass over a fuller counter each time,
 * and it would keep its place in the map for good.
 */
const MAX_REQUESTS_PER_BUCKET = 4000;
const MAX_BUCKETS = 120;
/** The report is not counted: it would cause the next one for ever. */
const REPORT_ROUTE = 'rpc:record_network_health';

const clean = (name: string) =>
  name
    .toLowerCase()
    .replace(/[^a-z0-9_]/g, '_')
    .slice(0, 50);

/** What a request was for, without the ids and texts that its address may hold. */
export function classifyRoute(url: string): string {
  if (!URL.canParse(url)) return 'other';
  // Without the prefix, a request counts under the same route whether it took the relay or not.
  const path = stripRelayPrefix(new URL(url).pathname);
  const procedure = path.match(/^\/rest\/v1\/rpc\/(\w+)$/)?.[1];
  if (procedure) return `rpc:${clean(procedure)}`;
  const table = path.match(/^\/rest\/v1\/(\w+)$/)?.[1];
  if (table) return `table:${clean(table)}`;
  const serverFunction = path.match(/^\/functions\/v1\/([\w-]+)/)?.[1];
  if (serverFunction) return `fn:${clean(serverFunction)}`;
  if (path.startsWith('/auth/v1/')) return 'auth';
  return path.startsWith('/storage/v1/') ? 'storage' : 'other';
}

/** Adds requests up in counters until they are reported. Its size is bounded. */
export class NetworkHealthAggregator {
  private readonly buckets = new Map<string, NetworkHealthBucket>();

  get size(): number {
    return this.buckets.size;
  }

  record(event: NetworkEvent): void {
    if (event.outcome === 'aborted') return;
    const route = classifyRoute(event.url);
    if (route === REPORT_ROUTE) return;
    const bucket = this.buckets.get(route) ?? this.add({ ...EMPTY, route });
    // A full counter takes nothing more, durations included, so that its sum still belongs to its
    // number of requests. A new route beyond the limit is ignored.
    if (!bucket || bucket.req_total >= MAX_REQUESTS_PER_BUCKET) return;
    const duration = Math.min(Math.max(Math.round(event.durationMs), 0), MAX_DURATION_MS);
    bucket.req_total += 1;
    if (event.attempts > 1) bucket.req_stalled += 1;
    if (duration >= SLOW_THRESHOLD_MS) bucket.req_slow += 1;
    if (event.outcome !== 'ok') bucket.req_failed += 1;
    bucket.max_ms = Math.max(bucket.max_ms, duration);
    bucket.sum_ms += duration;
  }

  /** Removes and returns as many counters as one report may hold. */
  drain(): NetworkHealthBucket[] {
    const taken: NetworkHealthBucket[] = [];
    let requests = 0;
    for (const [route, bucket] of this.buckets) {
      if (taken.length === MAX_BUCKETS_PER_REPORT) break;
      // Goes on instead of stopping, because a smaller counter further back may still fit.
      if (requests + bucket.req_total > MAX_REQUESTS_PER_REPORT) continue;
      requests += bucket.req_total;
      taken.push(bucket);
      // A Map allows the current entry to be deleted while it is walked through. The next request
      // of this route then starts a new counter, and the caller owns this one.
      this.buckets.delete(route);
    }
    return taken;
  }

  /** Adds counters back that could not be reported. */
  restore(unsent: NetworkHealthBucket[]): void {
    // A route that is not held gets a copy, so later counting leaves the caller's objects alone.
    // If the map has filled up meanwhile, `add` refuses and these counters are lost.
    for (const bucket of unsent) {
      const held = this.buckets.get(bucket.route);
      if (held) merge(held, bucket);
      else this.add({ ...bucket });
    }
  }

  private add(bucket: NetworkHealthBucket): NetworkHealthBucket | undefined {
    if (this.buckets.size >= MAX_BUCKETS) return undefined;
    this.buckets.set(bucket.route, bucket);
    return bucket;
  }
}

const EMPTY = { req_total: 0, req_stalled: 0, req_slow: 0, req_failed: 0, max_ms: 0, sum_ms: 0 };

/**
 * Changes `held` in place. The total is cut first, since the other counters are limited by it.
 */
function merge(held: NetworkHealthBucket, other: NetworkHealthBucket): void {
  const total = Math.min(held.req_total + other.req_total, MAX_REQUESTS_PER_BUCKET);
  held.req_total = total;
  held.req_stalled = Math.min(held.req_stalled + other.req_stalled, total);
  held.req_slow = Math.min(held.req_slow + other.req_slow, total);
  held.req_failed = Math.min(held.req_failed + other.req_failed, total);
  held.max_ms = Math.max(held.max_ms, other.max_ms);
  // Holds the sum between two bounds: the longest duration for each request at most, and the
  // longest one seen at least.
  const sum = Math.min(held.sum_ms + other.sum_ms, total * MAX_DURATION_MS);
  held.sum_ms = Math.max(sum, held.max_ms);
}
