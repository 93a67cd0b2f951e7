import type { NetworkHealthAggregator, NetworkHealthBucket } from './network-health';
import type { Fetch } from './resilient-fetch';

const FLUSH_PERIOD_MS = 60_000;
const PROBE_TIMEOUT_MS = 5000;
const MAX_PROBES = 3;
const UNKNOWN_COLO = 'UNK';

/** The code of the network edge that serves this device, as a trace page names it. */
export function parseColo(trace: string): string {
  return trace.match(/^colo=([a-z]{3})\r?$/im)?.[1]?.toUpperCase() ?? UNKNOWN_COLO;
}

/** Finds out the edge location, once it is needed, and asks again only while it is unknown. */
export function createColoProbe(fetch: Fetch, traceUrl: string): () => Promise<string> {
  let colo = UNKNOWN_COLO;
  let probes = 0;
  return async () => {
    if (colo !== UNKNOWN_COLO || probes === MAX_PROBES) return colo;
    probes += 1;
    const abort = new AbortController();
    const timer = setTimeout(() => abort.abort(), PROBE_TIMEOUT_MS);
    try {
      const reply = await fetch(traceUrl, { signal: abort.signal });
      if (reply.ok) colo = parseColo(await reply.text());
    } catch {
      // The report goes without it.
    } finally {
      clearTimeout(timer);
    }
    return colo;
  };
}

interface ReportTarget {
  isSignedIn(): Promise<boolean>;
  /** Resolves to whether the backend accepted the report. */
  send(buckets: NetworkHealthBucket[]): Promise<boolean>;
}

/** Reports what was counted, every minute from the first call on, while somebody is signed in. */
export function createReporter(aggregator: NetworkHealthAggregator, target: ReportTarget) {
  let started = false;
  let flushing = false;

  const flush = async () => {
    if (flushing || aggregator.size === 0) return;
    flushing = true;
    let taken: NetworkHealthBucket[] = [];
    try {
      if (!(await target.isSignedIn())) return;
      taken = aggregator.drain();
      if (taken.length > 0 && !(await target.send(taken))) aggregator.restore(taken);
    } catch {
      aggregator.restore(taken);
    } finally {
      flushing = false;
    }
  };

  return () => {
    if (!started) setInterval(flush, FLUSH_PERIOD_MS);
    started = true;
  };
}
