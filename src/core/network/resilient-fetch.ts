import { Exchange, type ExchangeOptions, RetryBudget } from './exchange';
import { stripRelayPrefix } from './relay';

export type Fetch = (input: RequestInfo | URL, init?: RequestInit) => Promise<Response>;

/** A finished backend request, as reported to telemetry. */
export interface NetworkEvent {
  url: string;
  method: string;
  durationMs: number;
  attempts: number;
  outcome: 'ok' | 'http_error' | 'aborted' | 'timeout' | 'network_error';
  status?: number;
}

export interface ResilientFetchOptions extends ExchangeOptions {
  retryBudget?: { initial: number; max: number; perRequest: number };
  isHedgeable: (method: string, url: string) => boolean;
  onSettled?: (event: NetworkEvent) => void;
}

export const DEFAULT_RESILIENT_FETCH_OPTIONS = {
  hedgeDelaysMs: [1500, 3500, 7000],
  deadlineMs: 20_000,
  retryOnStatus: [502, 503, 504],
  retryBudget: { initial: 40, max: 40, perRequest: 0.5 },
};

/** Procedures that are named like reads but must be sent only once. */
export const HEDGE_EXCLUDED_RPC = [
  'admin_get_active_prompt_version',
  'admin_get_ai_agents',
  'admin_get_image_moderation_scan',
  'admin_list_prompt_versions',
  'admin_search_email_integrity_accounts',
  'get_account_friends',
  'list_identity_verification_evidence_progress',
];

export function isReadRpcName(name: string): boolean {
  if (HEDGE_EXCLUDED_RPC.includes(name)) return false;
  return name === 'are_friends' || /^(admin_)?(get|list|search)_[a-z0-9_]+$/.test(name);
}

/** Whether a request may arrive several times: a table read, or a procedure that only reads. */
export function isSafeToHedge(method: string, url: string): boolean {
  const path = URL.canParse(url) ? stripRelayPrefix(new URL(url).pathname) : '';
  if (!path.startsWith('/rest/v1/')) return false;
  if (isReadMethod(method)) return true;
  const procedure = path.match(/^\/rest\/v1\/rpc\/([a-z0-9_]+)$/)?.[1];
  return method.toUpperCase() === 'POST' && procedure !== undefined && isReadRpcName(procedure);
}

export const isReadMethod = (method: string) => /^(GET|HEAD)$/i.test(method);

export function urlOf(input: RequestInfo | URL): string | undefined {
  if (typeof input === 'string') return input;
  return input instanceof URL ? input.toString() : undefined;
}

export const methodOf = (init?: RequestInit) => (init?.method ?? 'GET').toUpperCase();

/** The same key for reads with the same result; the headers include the authorisation. */
function readKey(method: string, url: string, init?: RequestInit): string {
  const headers: string[] = [];
  new Headers(init?.headers).forEach((value, name) => {
    headers.push(`${name}:${value}`);
  });
  return `${method} ${url}\n${headers.sort().join('\n')}\n${init?.body ?? ''}`;
}

function outcomeOfFailure(error: unknown): NetworkEvent['outcome'] {
  const { name, message } = (error ?? {}) as Partial<Error>;
  if (name === 'AbortError') return 'aborted';
  return message === 'ERR-NET-TIMEOUT' ? 'timeout' : 'network_error';
}

function abortError(): Error {
  const error = new Error('Aborted');
  error.name = 'AbortError';
  return error;
}

/** One caller's part of a shared response; aborting it does not abort the others'. */
function ownCopy(shared: Promise<Response>, signal?: AbortSignal | null): Promise<Response> {
  const copy = shared.then((reply) => reply.clone());
  if (!signal) return copy;
  return new Promise((resolve, reject) => {
    const onAbort = () => reject(abortError());
    if (signal.aborted) onAbort();
    signal.addEventListener('abort', onAbort);
    copy.then(resolve, reject).finally(() => signal.removeEventListener('abort', onAbort));
  });
}

/**
 * A fetch for slow and failing networks. Reads are attempted again while they hang or fail, and
 * equal reads under way share one exchange; everything else is sent once, as it is.
 */
export function createResilientFetch(baseFetch: Fetch, options: ResilientFetchOptions) {
  const budget = new RetryBudget(options.retryBudget);
  const inFlight = new Map<string, Exchange>();

  /** A read that began before a change may hold what has changed: later ones must not join it. */
  const forgetReads = () => inFlight.clear();

  const report = (
    request: { url: string; method: string; startedAt: number },
    reply: Promise<Response>,
    attempts: () => number,
  ) => {
    const { url, method, startedAt } = request;
    const tell = (result: Pick<NetworkEvent, 'outcome' | 'status'>) => {
      const durationMs = Date.now() - startedAt;
      try {
        options.onSettled?.({ url, method, durationMs, attempts: attempts(), ...result });
      } catch {
        // An error in the telemetry must not fail the request.
      }
    };
    reply.then(
      ({ status }) => tell({ outcome: status >= 500 ? 'http_error' : 'ok', status }),
      (error) => tell({ outcome: outcomeOfFailure(error) }),
    );
  };

  const sendOnce = (url: string, method: string, input: URL | string, init?: RequestInit) => {
    const reply = baseFetch(input, init);
    report({ url, method, startedAt: Date.now() }, reply, () => 1);
    if (isReadMethod(method)) return reply;
    return reply.finally(forgetReads);
  };

  const startExchange = (key: string, url: string, method: string, init?: RequestInit) => {
    budget.gain();
    const send = async (signal: AbortSignal) => baseFetch(url, { ...init, signal });
    const exchange = new Exchange(send, options, budget);
    report(
      { url, method, startedAt: exchange.startedAt },
      exchange.reply,
      () => exchange.attemptCount,
    );
    inFlight.set(key, exchange);
    const leave = () => {
      if (inFlight.get(key) === exchange) inFlight.delete(key);
    };
    exchange.reply.then(leave, leave);
    return exchange;
  };

  const fetch: Fetch = async (input, init) => {
    const url = urlOf(input);
    if (url === undefined) return baseFetch(input, init);
    const method = methodOf(init);
    const hasPlainBody = init?.body == null || typeof init.body === 'string';
    if (!hasPlainBody || !options.isHedgeable(method, url)) {
      return sendOnce(url, method, input as URL | string, init);
    }
    const key = readKey(method, url, init);
    const exchange = inFlight.get(key) ?? startExchange(key, url, method, init);
    return ownCopy(exchange.reply, init?.signal);
  };
  return { fetch, forgetReads };
}
