/*
 * Tests how a batch of push messages is split and its outcomes put together, with `fetch` replaced
 * by a service that can refuse, fail or accept by the tokens it is sent.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { expoPush } from './expo.ts';

afterEach(() => vi.unstubAllGlobals());

const push = expoPush(() => undefined);
const send = (...tokens: string[]) =>
  push.send(tokens.map((to) => ({ to, title: 'Orvelle', body: 'Salut', data: { type: 'X' } })));

/** Answers as `reply` says, and otherwise takes what is sent; returns to whom that was. */
function service(reply: (tokens: string[]) => Response | undefined) {
  // Filled as requests come in, so the caller holds the same array and reads it after sending.
  const taken: string[] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const tokens = JSON.parse(body).map(({ to }: { to: string }) => to);
    const own = reply(tokens);
    if (own) return own;
    taken.push(...tokens);
    return Response.json({ data: tokens.map(() => ({ status: 'ok' })) });
  });
  return taken;
}

const refusal = () =>
  Response.json({ errors: [{ code: 'PUSH_TOO_MANY_EXPERIENCE_IDS' }] }, { status: 400 });

// Five are refused, then split into a, b, c, which go through, and x, d, which are refused and
// split again. Only x is refused alone, and the outcomes keep the order of the messages.
it('tells everybody else when the service refuses all for one token, and drops that token', async () => {
  const taken = service((tokens) => (tokens.includes('x') ? refusal() : undefined));
  expect(await send('a', 'b', 'c', 'x', 'd')).toEqual(['sent', 'sent', 'sent', 'gone', 'sent']);
  expect(taken).toEqual(['a', 'b', 'c', 'd']);
});

// A 401, 429 or 503 on the first request says nothing about a token, so it throws instead of
// giving an outcome.
it('drops no token where the service refuses each of them, or the sender', async () => {
  service(refusal);
  await expect(send('a', 'b')).rejects.toThrow('every message');
  for (const status of [401, 429, 503]) {
    service(() => new Response('', { status }));
    await expect(send('a')).rejects.toThrow(String(status));
  }
});

// The 503 meets only the half with c and d. Were it thrown on, a and b would be sent twice.
it('sends again only the half that did not get through', async () => {
  service((tokens) => {
    if (tokens.length === 4) return refusal();
    return tokens.includes('d') ? new Response('', { status: 503 }) : undefined;
  });
  expect(await send('a', 'b', 'c', 'd')).toEqual(['sent', 'sent', 'failed', 'failed']);
});

// Both answers have status 200, so the messages may have been taken; one outcome for two messages
// can't be matched to either.
it.each([
  ['a page', () => new Response('<html>')],
  ['too few outcomes', () => Response.json({ data: [{ status: 'ok' }] })],
])('takes nothing for unsent that is answered with %s', async (_, reply) => {
  service(reply);
  expect(await send('a', 'b')).toEqual(['unclear', 'unclear']);
});
