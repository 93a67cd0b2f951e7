import { spawnSync } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { localEnv } from '../../local/functions/env.ts';
import { runTimedWork } from '../../local/timers.ts';
import { signToken } from '../../local/tokens.ts';
import { makePerson, makeStaff } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import type { Env } from '../functions/_shared/env.ts';

const backend = await testBackend();

async function check(headers: HeadersInit = { apikey: backend.serviceKey }) {
  const response = await fetch(`${backend.url}/functions/v1/deployment-check`, {
    method: 'POST',
    headers,
    body: '{}',
  });
  return response.json();
}

it('an empty project hears what it lacks, until nothing is left', async () => {
  const count = async () => (await backend.db.query('select from auth.users')).rows.length;
  const hooks = ['hook_before_user_created', 'hook_password_verification_attempt'];
  for (const hook of hooks) await backend.db.query(`alter function ${hook} rename to off_${hook}`);
  await backend.db.query('insert into auth.audit_log_entries (id) values (gen_random_uuid())');
  const { lacks } = await check();
  for (const lack of [
    'the scheduler',
    'job_worker_url',
    'cron_secret',
    ...hooks,
    'log of sign-ins',
    'staff',
  ]) {
    expect(lacks.join('\n')).toContain(lack);
  }
  expect(await count()).toBe(0);

  for (const hook of hooks) await backend.db.query(`alter function off_${hook} rename to ${hook}`);
  await backend.db.query('delete from auth.audit_log_entries');
  await runTimedWork(backend);
  await makeStaff(backend);
  await backend.db.query(`insert into ingredients (inci_name) values ('Aqua')`);
  expect(await check()).toEqual({ ok: true, lacks: [] });
  expect(await count()).toBe(1);

  await backend.db.query(
    `update vault.decrypted_secrets set decrypted_secret = 'of another project'`,
  );
  await backend.db.pg.exec(`
    drop trigger check_new_address on auth.users;
    drop policy "own support photos" on storage.objects;
    update storage.buckets set public = true where id = 'scanner-media';
    alter publication supabase_realtime drop table messages;
    update cron.job set active = false where jobname = 'jobs';
    alter role authenticator reset pgrst.db_pre_request;
    grant select on accounts to anon;
    grant execute on function take_emails to anon`);
  expect((await check()).lacks.map((lack: string) => lack.split(/: |, /)[0]).sort()).toEqual([
    'an end to the public bucket scanner-media',
    'an end to the right of visitors to use public.accounts',
    'an end to the right of visitors to use public.take_emails(integer)',
    'cron_secret in the vault',
    'job_worker_url in the vault',
    'live updates of messages',
    'pgrst.db_pre_request=private.require_session for the role authenticator',
    'the private bucket scanner-media',
    'the rule "own support photos" on storage.objects',
    "the scheduler's job jobs (* * * * *)",
    'the trigger check_new_address on auth.users',
  ]);
});

it('a table of a later migration is closed, and named when it is opened without row rules', async () => {
  await backend.db.pg.exec('create table notes (body text)');
  const member = await makePerson(backend);
  const read = async () => (await member.client.from('notes').select()).error?.code;
  expect(await read()).toBe('42501');
  await backend.db.pg.exec('grant select on notes to authenticated');
  expect(await read()).toBeUndefined();
  expect((await check()).lacks.join('\n')).toContain(
    'an end to the right of every member to read all of',
  );
  await backend.db.pg.exec('alter table notes enable row level security');
  expect((await check()).lacks.join('\n')).not.toContain('notes');
  await backend.db.pg.exec('drop table notes');
});

it('names each secret that the functions lack, and what is wrong with others', async () => {
  const { handler } = await import('../functions/deployment-check/handler.ts');
  const env = localEnv(backend);
  const lacksWith = async (changed: Partial<Env>) => {
    const headers = { apikey: backend.serviceKey };
    const request = new Request('http://functions', { method: 'POST', headers, body: '{}' });
    const { lacks } = await (await handler(request, { ...env, ...changed })).json();
    return lacks.filter((lack: string) => !lack.includes('in the vault'));
  };
  const usual = await lacksWith({});
  const added = async (changed: Partial<Env>) =>
    (await lacksWith(changed)).filter((lack: string) => !usual.includes(lack));

  const settings: Record<string, string> = { WEB_ORIGIN: 'app.example.com', MAIL_FROM: '' };
  const setting = (name: string) => settings[name] ?? env.setting?.(name);
  expect(await added({ setting })).toEqual([
    'MAIL_FROM: no e-mails but those with codes',
    expect.stringContaining('WEB_ORIGIN (https://…): '),
  ]);
  expect(await added({ serviceKeys: ['sb_secret_deleted'] })).toEqual([
    expect.stringContaining('deploy them again'),
  ]);
  await backend.db.query(
    `update payment_rate_sync_state set last_status = 'FAILED', last_error = 'operators: 401'`,
  );
  expect(await added({})).toEqual([expect.stringContaining('operators: 401')]);
});

it('knows all that the migrations add outside our schemas, and open to visitors', async () => {
  const fresh = await testBackend();
  const { rows } = await fresh.db.query(
    'select * from private.found_setup() except select item from private.setup',
  );
  // What is wanted gets its row in `private.setup`, in the migration that adds it.
  expect(rows).toEqual([]);
});

it('nobody else hears it', async () => {
  const { token } = await makePerson(backend);
  expect(await check({ authorization: `Bearer ${token}` })).toMatchObject({ ok: false });
});

const token = (role: string) => signToken({ role }, 'secret');

it.each([
  ['the public key', 'sb_publishable_a', [], 0, ''],
  ['the public token', token('anon'), [], 0, ''],
  ['a secret key', 'sb_secret_a', [], 1, 'EXPO_PUBLIC_ANON_KEY. The public'],
  ['a secret token', token('service_role'), [], 1, 'EXPO_PUBLIC_ANON_KEY. The public'],
  ['no key', ' ', [], 1, 'needs these settings'],
  ['half an address', 'sb_publishable_a', [], 1, 'https://: EXPO_PUBLIC_RELAY_URL', 'b.test/sb'],
  ['no support', 'sb_publishable_a', [], 1, 'SUPPORT_EMAIL or EXPO_PUBLIC_SUPPORT', '', ''],
  ['no pushes on phones', 'sb_publishable_a', ['--android'], 1, 'EXPO_PROJECT_ID'],
])('a release with %s', (_, key, options, code, reason, relay = '', email = 'aide@a.test') => {
  const env = {
    ...{ ...process.env, EXPO_PUBLIC_ANON_KEY: key, EXPO_PROJECT_ID: '' },
    EXPO_PUBLIC_RELAY_URL: relay,
    ...{ EXPO_PUBLIC_SUPPORT_EMAIL: email, EXPO_PUBLIC_SUPPORT_WHATSAPP_URL: 'http://a.test' },
    ...{ EXPO_PUBLIC_BACKEND_URL: 'https://a.test', EXPO_PUBLIC_WEB_ORIGIN: 'https://b.test' },
  };
  const script = join(import.meta.dirname, '../../scripts/required-settings.mjs');
  const { status, stderr } = spawnSync('node', [script, ...options], { env, encoding: 'utf8' });
  expect([status, stderr]).toEqual([code, expect.stringContaining(reason)]);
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
