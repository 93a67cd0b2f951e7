import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import { makePerson, makeStaff } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();

async function check(key = backend.serviceKey) {
  const response = await fetch(`${backend.url}/functions/v1/deployment-check`, {
    method: 'POST',
    headers: { authorization: `Bearer ${key}`, 'content-type': 'application/json' },
    body: '{}',
  });
  return response.json();
}

it('an empty project hears what it lacks, until nothing is left', async () => {
  const count = async () => (await backend.db.query('select from auth.users')).rows.length;
  const hooks = ['hook_before_user_created', 'hook_password_verification_attempt'];
  for (const hook of hooks) await backend.db.query(`alter function ${hook} rename to off_${hook}`);
  const { lacks } = await check();
  for (const lack of ['the scheduler', 'job_worker_url', 'cron_secret', ...hooks, 'staff']) {
    expect(lacks.join('\n')).toContain(lack);
  }
  expect(await count()).toBe(0);

  for (const hook of hooks) await backend.db.query(`alter function off_${hook} rename to ${hook}`);
  await runTimedWork(backend);
  await makeStaff(backend);
  await backend.db.query(`insert into ingredients (inci_name) values ('Aqua')`);
  expect(await check()).toEqual({ ok: true, lacks: [] });
  expect(await count()).toBe(1);
});

it('nobody else hears it', async () => {
  const { token } = await makePerson(backend);
  expect(await check(token)).toMatchObject({ ok: false });
});

it('the guide names every secret of the functions', () => {
  const root = join(import.meta.dirname, '../..');
  const folder = join(root, 'supabase/functions');
  const code = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts'))
    .map((file) => readFileSync(join(folder, file), 'utf8'))
    .join('');
  const secrets = [...code.matchAll(/\b(?:setting|get)\('([A-Z]+_[A-Z_]+)'\)/g)];
  expect(secrets.length).toBeGreaterThan(10);
  const guide = readFileSync(join(root, 'DEPLOYING.md'), 'utf8');
  expect(secrets.map(([, name]) => name).filter((name) => !guide.includes(`\`${name}\``))).toEqual(
    [],
  );
});
