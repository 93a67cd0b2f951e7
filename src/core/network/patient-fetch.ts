import { withTimeout } from '../with-timeout';
import { type Fetch, isSafeToHedge, methodOf, urlOf } from './resilient-fetch';

/** A change is small, and its answer smaller: on a slow network both take some seconds. */
const CHANGE_PATIENCE_MS = 30_000;
/** Server functions analyse photos, and end by themselves before that. */
const WORK_PATIENCE_MS = 180_000;

function patienceWith(method: string, url: string): number | null {
  if (isSafeToHedge(method, url)) return null;
  return /\/(rest|auth)\/v1\//.test(url) ? CHANGE_PATIENCE_MS : WORK_PATIENCE_MS;
}

/** How long a reply that has begun may say nothing more: its network is gone. */
const SILENCE_MS = 20_000;

/** The reply, once all of its body is there: it may stop half-way, and would then never end by itself. */
async function withWholeBody(reply: Response, makeError: () => Error): Promise<Response> {
  const reader = reply.clone().body?.getReader();
  if (!reader) return reply;
  try {
    while (!(await withTimeout(reader.read(), SILENCE_MS, makeError)).done);
    return reply;
  } catch (error) {
    // The connection is let go only when both copies are.
    for (const copy of [reader, reply.body]) copy?.cancel().catch(() => undefined);
    throw error;
  }
}

/**
 * Gives up on changes whose answer doesn't come: they would lock their screen for minutes. Whether they were
 * made isn't known then, so the request itself goes on, and is not sent again. Reads have their own deadline.
 */
export function createPatientFetch(fetch: Fetch): Fetch {
  return async (input, init) => {
    const url = urlOf(input);
    const patience = url ? patienceWith(methodOf(init), url) : null;
    const makeError = () => new Error(patience === null ? 'ERR-NET-TIMEOUT' : 'ERR-NET-UNANSWERED');
    const reply = fetch(input, init);
    return withWholeBody(
      await (patience === null ? reply : withTimeout(reply, patience, makeError)),
      makeError,
    );
  };
}
