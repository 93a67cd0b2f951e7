import { type Fetch, urlOf } from './resilient-fetch';

const RENEWAL = /\/auth\/v1\/token\?grant_type=refresh_token/;
/** What operators and the relay ask for with a 429: thousands of people may share their address. */
const PAUSE_MS = 30_000;

type Body = Record<string, unknown> | null;

async function bodyOf(reply: Response): Promise<Body> {
  try {
    const body = await reply.clone().json();
    return typeof body === 'object' ? body : null;
  } catch {
    return null;
  }
}

/** The sign-in service names the reason by a code. Gateways and captive portals on the way don't. */
const isItsOwnWord = (status: number, body: Body) =>
  [400, 401, 403].includes(status) &&
  (typeof (body?.error_code ?? body?.code) === 'string' || body?.error === 'invalid_grant');

const notReached = () => new Response(null, { status: 503 });

/**
 * Stands between the sign-in service and its client library, which signs people out for any refusal of a renewal
 * and trusts the device's clock. Here only the service's own word ends a session, all else means that it was not
 * reached, and a session's end is counted from when its reply came.
 */
export function createSessionFetch(fetch: Fetch): Fetch {
  let pausedUntil = 0;
  return async (input, init) => {
    const url = urlOf(input) ?? '';
    if (!url.includes('/auth/v1/')) return fetch(input, init);
    const isRenewal = RENEWAL.test(url);
    if (isRenewal && Date.now() < pausedUntil && pausedUntil - Date.now() <= PAUSE_MS) {
      return notReached();
    }
    const reply = await fetch(input, init);
    const body = await bodyOf(reply);
    // A page of something on the way refuses neither a code nor a password.
    if (!reply.ok && !isRenewal) return body ? reply : notReached();
    if (!reply.ok) {
      if (reply.status === 429) pausedUntil = Date.now() + PAUSE_MS;
      return isItsOwnWord(reply.status, body) ? reply : notReached();
    }
    if (isRenewal && !(body?.access_token && body.refresh_token)) return notReached();
    if (body?.expires_at === undefined) return reply;
    // By the server's clock. Without it, the library adds `expires_in` to the device's own.
    const { expires_at: _, ...session } = body;
    const { status, headers } = reply;
    return new Response(JSON.stringify(session), { status, headers });
  };
}
