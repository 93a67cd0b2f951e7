import { describe, expect, it, vi } from 'vitest';
import { makePerson } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { functionsOf } from './index.ts';

const backend = await testBackend();
const run = functionsOf(`${import.meta.dirname}/fixtures`);

const person = await makePerson(backend);

async function call(name: string, body: object = {}, token: string | null = person.token) {
  const request = new Request(`${backend.url}/functions/v1/${name}`, {
    method: 'POST',
    headers: token ? { authorization: `Bearer ${token}` } : {},
    body: JSON.stringify(body),
  });
  const response = await run(request, backend);
  return [response.status, await response.json()];
}

describe('the functions gateway', () => {
  it('refuses unknown names and callers without a valid token', async () => {
    expect((await call('nothing'))[0]).toBe(404);
    expect((await call('..%2Fecho'))[0]).toBe(404);
    expect((await call('echo', { act: 'greet' }, null))[0]).toBe(401);
    expect((await call('echo', { act: 'greet' }, 'a.b.c'))[0]).toBe(401);
    expect(await call('open', {}, null)).toEqual([200, { open: true }]);
  });

  it('survives a function that throws', async () => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    expect((await call('broken'))[0]).toBe(500);
    expect(log).toHaveBeenCalled();
    log.mockRestore();
  });
});

it('answers results, refusals and failures in one form', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await call('echo', { act: 'greet' })).toEqual([200, { ok: true, greeting: 'hello' }]);
  expect(await call('echo', { act: 'refuse' })).toEqual([
    422,
    { ok: false, error: { code: 'ERR-TEST-001', message: 'ERR-TEST-001: non' } },
  ]);
  expect((await call('echo', { act: 'other' }))[0]).toBe(400);
  const failure = await call('echo', { act: 'fail' });
  expect(failure[0]).toBe(500);
  expect(JSON.stringify(failure[1])).not.toContain('secret');
  log.mockRestore();
});
