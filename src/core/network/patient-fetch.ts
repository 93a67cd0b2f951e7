import { withTimeout } from '../with-timeout';
import { type Fetch, isSafeToHedge, methodOf, urlOf } from './resilient-fetch';

/** A change is small, and its answer smaller: on a slow network both take some seconds. */
const CHANGE_PATIENCE_MS = 30_000;
/** Server functions analyse photos, and end by themselves before that. */
const WORK_PATIENCE_MS = 180_000;

function patienceWith(method: string, url: string): number | null {
  if (isSafeToHedge(method, url)) return null;
  // A session that is lost on its way signs the person out, which is worse than to wait.
  if (/\/auth\/v1\/token\?grant_type=refresh_token/.test(url)) return null;
  return /\/(rest|auth)\/v1\//.test(url) ? CHANGE_PATIENCE_MS : WORK_PATIENCE_MS;
}

/**
 * Gives up on changes whose answer doesn't come: they would lock their screen for minutes. Whether they were
 * made isn't known then, so the request itself goes on, and is not sent again. Reads have their own deadline.
 */
export function createPatientFetch(fetch: Fetch): Fetch {
  return (input, init) => {
    const url = urlOf(input);
    const patience = url ? patienceWith(methodOf(init), url) : null;
    const reply = fetch(input, init);
    return patience === null
      ? reply
      : withTimeout(reply, patience, () => new Error('ERR-NET-UNANSWERED'));
  };
}
