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
 * Signs out when a REST response shows that the session has ended; several responses sign out once. A late
 * response to a former session must not end the one that has followed it.
 */
export function createStaleSessionFetch(
  fetch: Fetch,
  isCurrent: (authorization: string | null) => Promise<boolean>,
  signOut: () => Promise<unknown>,
): Fetch {
  let signingOut = false;
  return async (input, init) => {
    const reply = await fetch(input, init);
    if (reply.ok || signingOut || !urlOf(input)?.includes('/rest/v1/')) return reply;
    const isStale =
      classifySupabaseError(await messageOf(reply)) === 'staleSession' &&
      (await isCurrent(new Headers(init?.headers).get('authorization')));
    if (isStale && !signingOut) {
      signingOut = true;
      const done = () => {
        signingOut = false;
      };
      signOut().then(done, done);
    }
    return reply;
  };
}
