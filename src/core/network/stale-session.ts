import { classifySupabaseError } from '#/core/errors';
import { type Fetch, urlOf } from './resilient-fetch';

async function messageOf(reply: Response): Promise<string> {
  try {
    const body = await reply.clone().json();
    return typeof body?.message === 'string' ? body.message : '';
  } catch {
    return '';
  }
}

/**
 * Has the session looked at when a REST response reads as if it had ended; several responses do so once. A late
 * response to a former session must not end the one that has followed it.
 */
export function createStaleSessionFetch(
  fetch: Fetch,
  isCurrent: (authorization: string | null) => Promise<boolean>,
  endIfOver: () => Promise<unknown>,
): Fetch {
  let looking = false;
  return async (input, init) => {
    const reply = await fetch(input, init);
    if (reply.ok || looking || !urlOf(input)?.includes('/rest/v1/')) return reply;
    const isStale =
      classifySupabaseError(await messageOf(reply)) === 'staleSession' &&
      (await isCurrent(new Headers(init?.headers).get('authorization')));
    if (isStale && !looking) {
      looking = true;
      const done = () => {
        looking = false;
      };
      endIfOver().then(done, done);
    }
    return reply;
  };
}
