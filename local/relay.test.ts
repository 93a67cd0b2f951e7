/*
 * Sends requests to one test backend both straight to its API and under `/sb`, where the relay
 * takes them, and tells the two ways apart by the `x-orv-relay` header. The tests share that
 * backend, its `echoes` table and the `call` helper.
 */
import { beforeAll, expect, test } from 'vitest';
import { testBackend } from '../tests/test-backend.ts';

const backend = await testBackend();
beforeAll(async () => {
  // `caller_address` returns the `x-forwarded-for` header that reached the database, so a test can
  // see which address the services were told.
  await backend.db.pg.exec(`
    create table echoes (id int primary key, text text);
    create function caller_address() returns text language sql stable as $$
      select current_setting('request.headers', true)::json ->> 'x-forwarded-for'
    $$;
    grant all on echoes to anon;
    grant execute on function caller_address to anon;
  `);
});

/**
 * `...init` comes first, as its `headers` would otherwise replace the merged ones and lose the API
 * key.
 */
const call = (path: string, init: RequestInit = {}) =>
  fetch(`${backend.url}${path}`, {
    ...init,
    headers: { apikey: backend.anonKey, 'content-type': 'application/json', ...init.headers },
  });

test('the relay passes requests on with their body, query and status, and marks the replies', async () => {
  const written = await call('/sb/rest/v1/echoes?select=text', {
    method: 'POST',
    body: '{"id":1,"text":"é"}',
    headers: { prefer: 'return=representation' },
  });
  // Only `text` comes back although `id` was written too, which shows that the query arrived; the
  // `é` shows that a body of more than ASCII did.
  expect([written.status, await written.json()]).toEqual([201, [{ text: 'é' }]]);
  const missing = await call('/sb/rest/v1/nothing');
  expect([missing.status, missing.headers.get('x-orv-relay')]).toEqual([404, '1']);
  const direct = await call('/rest/v1/echoes');
  expect(direct.headers.get('x-orv-relay')).toBeNull();
});

test.each([
  ['a path outside the API', '/sb/metrics', {}],
  ['a page of another origin', '/sb/rest/v1/echoes', { origin: 'https://evil.test' }],
])('the relay refuses %s, unmarked', async (_, path, headers) => {
  const reply = await call(path, { headers: headers as Record<string, string> });
  expect(reply.ok).toBe(false);
  expect(reply.headers.get('x-orv-relay')).toBeNull();
});

test('nobody can claim another address, by the relay or past it', async () => {
  const forged = {
    'x-forwarded-for': '6.6.6.6',
    'sb-forwarded-for': '6.6.6.6',
    'x-orv-relay-secret': 'guess',
  };
  for (const path of ['/rest/v1/rpc/caller_address', '/sb/rest/v1/rpc/caller_address']) {
    const reply = await call(path, { method: 'POST', body: '{}', headers: forged });
    expect(await reply.json()).toMatch(/127\.0\.0\.1|::1/);
  }
  const proven = { ...forged, 'x-orv-relay-secret': backend.relaySecret };
  const reply = await call('/rest/v1/rpc/caller_address', { method: 'POST', headers: proven });
  expect(await reply.json()).toBe('6.6.6.6');
});

test('the edge page names its location', async () => {
  expect(await (await call('/cdn-cgi/trace')).text()).toMatch(/^colo=[A-Z]{3}$/m);
});
