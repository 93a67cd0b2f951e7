import { execFile } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { promisify } from 'node:util';
import { pgDump } from '@electric-sql/pglite-tools/pg_dump';
import { afterAll, describe, expect, it, onTestFinished } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { hostedProjects, migrate, type Project, WITHOUT_SERVER } from '../../tests/postgres.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { seedDemo } from '../seed/index.ts';

const OURS = ['public', 'private', 'jobs'];

/** The functions, tables, indexes and columns of these schemas. */
async function contents({ connect }: Project, schemas: string[]): Promise<string[]> {
  const rows = await connect()<{ item: string }[]>`
    select oid::regprocedure::text as item from pg_proc
    where pronamespace::regnamespace::text = any (${schemas})
    union all
    select oid::regclass || coalesce('.' || attname, '')
    from pg_class left join pg_attribute on attrelid = oid and attnum > 0 and not attisdropped
    where relnamespace::regnamespace::text = any (${schemas})
    order by 1`;
  return rows.map(({ item }) => item);
}

/** Who may do what with all that is in these schemas, and with what later files add. */
async function rights({ connect }: Project): Promise<string[]> {
  const rows = await connect()<{ item: string }[]>`
    select format('%s %s %s', item, coalesce(nullif(grantee, 0)::regrole::text, 'everybody'), privilege_type) as item
    from (
      select oid::regprocedure::text as item, coalesce(proacl, acldefault('f', proowner)) as acl
      from pg_proc where pronamespace::regnamespace::text = any (${OURS})
      union all
      select oid::regclass::text, relacl from pg_class where relnamespace::regnamespace::text = any (${OURS})
      union all
      select attrelid::regclass || '.' || attname, attacl from pg_attribute join pg_class c on c.oid = attrelid
      where relnamespace::regnamespace::text = any (${OURS})
      union all
      select nspname, nspacl from pg_namespace where nspname = any (${OURS})
      union all
      select format('new %s in %s', defaclobjtype, nullif(defaclnamespace, 0)::regnamespace), defaclacl
      from pg_default_acl
    ) granted, aclexplode(acl)
    where grantee <> 'postgres'::regrole
    order by 1`;
  return rows.map(({ item }) => item);
}

const ROOT = join(import.meta.dirname, '../..');

/** The block of commands in the guide that has this in it. */
function commands(part: string): string {
  const guide = readFileSync(join(ROOT, 'DEPLOYING.md'), 'utf8');
  const found = [...guide.matchAll(/^```\n(.*?)^```$/gms)].filter(([, block]) =>
    block!.includes(part),
  );
  expect(found, part).toHaveLength(1);
  return found[0]![1]!;
}

describe.skipIf(WITHOUT_SERVER)(`on a hosted project ${WITHOUT_SERVER ?? ''}`, async () => {
  if (WITHOUT_SERVER) return;
  const emptyProject = await hostedProjects();
  const backend = await testBackend();
  await seedDemo(backend);

  const folder = mkdtempSync(join(tmpdir(), 'guide-'));
  for (const name of ['deploy', 'supabase', 'node_modules', 'package.json']) {
    symlinkSync(join(ROOT, name), join(folder, name));
  }
  afterAll(() => rmSync(folder, { recursive: true }));

  /** Types these commands, as whoever follows the guide. */
  async function run({ address }: Project, script: string, settings = {}): Promise<string> {
    const env = { ...process.env, DATABASE_URL: address, SUPABASE_TELEMETRY_DISABLED: '1' };
    const options = { cwd: folder, env: { ...env, ...settings } };
    return (await promisify(execFile)('bash', ['-e', '-c', script], options)).stdout;
  }

  const migrated = await emptyProject('migrated');

  it('the migrations run, and leave the services their schemas', async () => {
    await migrate(migrated);
    const theirs = ['auth', 'storage'];
    const empty = await emptyProject('empty');
    expect(await contents(migrated, theirs)).toEqual(await contents(empty, theirs));
  });

  // Before the dump, which leaves the local database no prepared statement.
  it('stored files come back whole, too, though the storage fails now and then', async () => {
    const rows = () =>
      backend.db
        .query<{ bucket_id: string; name: string }>(
          `select bucket_id, name, created_at, metadata - 'lastModified' as metadata
           from storage.objects order by 1, 2`,
        )
        .then((result) => result.rows);
    const stored = await rows();
    expect(new Set(stored.map((file) => file.bucket_id)).size).toBeGreaterThan(2);
    const project = await emptyProject('files');
    await migrate(project);
    const sql = project.connect();
    // Its storage keeps account there of what the local one has.
    const takeStock = async () => {
      await sql`truncate storage.objects`;
      for (const { bucket_id, name, created_at, metadata } of (await rows()) as never[])
        await sql`insert into storage.objects (bucket_id, name, created_at, metadata)
          values (${bucket_id}, ${name}, ${created_at}, ${sql.json(metadata)})`;
    };
    await takeStock();

    let requests = 0;
    let lost = '';
    const storage = createServer(async (request, reply) => {
      const isBusy = ++requests % 40 === 7 || (lost && request.url!.endsWith(lost));
      const { body, status } = isBusy
        ? new Response('Busy', { status: 503 })
        : await fetch(backend.url + request.url, {
            method: request.method,
            headers: request.headers as Record<string, string>,
            body: request.method === 'POST' ? await buffer(request) : undefined,
          });
      reply.writeHead(status).end(body && Buffer.from(await new Response(body).arrayBuffer()));
    }).listen(0);
    onTestFinished(() => void storage.close());
    const copy = (part: string, key = backend.serviceKey) =>
      run(
        project,
        commands(part).replace(
          'https://$PROJECT.supabase.co',
          `http://localhost:${(storage.address() as AddressInfo).port}`,
        ),
        { SECRET_KEY: key },
      );

    await run(project, commands("to 'files.csv'"));
    // Deleted since the list was written: no copy could have it.
    const gone = stored.pop()!;
    const { storage: files } = clientOf(backend, backend.serviceKey);
    await files.from(gone.bucket_id).remove([gone.name]);
    await expect(copy('files.mjs save', backend.anonKey)).rejects.toThrow('not the secret key');
    lost = stored[3]!.name;
    await expect(copy('files.mjs save')).rejects.toThrow(lost);
    lost = '';
    expect(await copy('files.mjs save')).toContain(`${stored.length} files copied`);

    for (const { bucket_id, name } of stored) await files.from(bucket_id).remove([name]);
    const broken = join(folder, 'files', stored[0]!.bucket_id, stored[0]!.name);
    const photo = readFileSync(broken);
    writeFileSync(broken, '');
    await expect(copy('files.mjs restore')).rejects.toThrow(stored[0]!.name);
    await takeStock();
    await expect(run(project, commands('deploy/files.sql'))).rejects.toThrow('missing');
    writeFileSync(broken, photo);
    await copy('files.mjs restore');
    await takeStock();
    await run(project, commands('deploy/files.sql'));
    const without = ({ created_at: _, ...file }: Record<string, unknown>) => file;
    expect((await rows()).map(without)).toEqual(stored.map(without));
  });

  it('a backup comes back by the commands of the guide, with nothing lost and nothing opened', async () => {
    const restored = await emptyProject('restored');
    const [, options] = /^pg_dump "\$DATABASE_URL" (.*)$/m.exec(
      commands('pg_dump').replaceAll('\\\n', ''),
    )!;
    // The real one, of the server's version. It names its file itself.
    const args = options!
      .replaceAll("'", '')
      .split(/\s+/)
      .filter((one) => !one.startsWith('--file'));
    const dump = await pgDump({ pg: backend.db.pg, args });
    writeFileSync(join(folder, 'data.sql'), await dump.text());
    await run(restored, commands('before-restore.sql'));

    expect(await contents(restored, OURS)).toEqual(await contents(migrated, OURS));
    expect(await rights(restored)).toEqual(await rights(migrated));
    const missing = 'select item from private.setup except select * from private.found_setup()';
    expect(await restored.connect().unsafe(missing)).toHaveLength(0);
    const tables = await backend.db.query<{ name: string }>(`
      select oid::regclass::text as name from pg_class
      where relkind = 'r' and relnamespace::regnamespace::text in ('public', 'private')`);
    const count = tables.rows
      .map(({ name }) => `select '${name}' as name, count(*)::integer from ${name}`)
      .join(' union all ')
      .concat(' order by name');
    const { rows } = await backend.db.query(count);
    expect([...(await restored.connect().unsafe(count))]).toEqual(rows);

    const sql = restored.connect();
    const [picture] = await sql`select url from private.uploads where url !~ '^scanner-media/'`;
    const [bucket, name] = picture!.url.split('/');
    await sql`insert into storage.objects (bucket_id, name, created_at) values (${bucket}, ${name}, '2026-01-01')`;
    await run(restored, commands("to 'files.csv'"));
    await sql`update storage.objects set created_at = now()`;
    // The nightly clean-up came before the files.
    await sql`update private.uploads set kept_until = null`;
    await run(restored, commands('deploy/files.sql'));
    const [file] = await sql`
      select o.created_at, u.kept_until is not null as is_looked_at
      from storage.objects o join private.uploads u on u.url = o.bucket_id || '/' || o.name`;
    expect(file).toEqual({ created_at: new Date('2026-01-01'), is_looked_at: true });

    const [person] =
      await sql`select id, email from accounts where status = 'ACTIVE' and email is not null
      and not exists (select from admin_role_assignments where account_id = id)`;
    const promote = commands('SUPER_ADMIN').replace('you@example.com', person!.email);
    expect(await run(restored, promote)).toContain(person!.id);
    const [staff] = await sql`
      select a.id, email, handle from accounts a join auth.mfa_factors on user_id = a.id
      join profiles on account_id = a.id`;
    for (const part of ['from auth.mfa_factors', 'private.mailbox']) {
      const ofStaff = commands(part)
        .replace(/email=\S+/, `email=${staff!.email}`)
        .replace(/handle=\S+/, `handle=${staff!.handle}`);
      expect(await run(restored, ofStaff)).toContain(staff!.id);
    }

    // A second time would cost people what they did since.
    await expect(run(restored, commands('before-restore.sql'))).rejects.toThrow(
      'nothing was changed',
    );
  });

  it('the commands of the guide prepare a project', async () => {
    const sql = migrated.connect();
    for (const key of ['sb_secret_old', 'sb_secret_new']) {
      await run(migrated, commands('vault.create_secret'), { PROJECT: 'abc', SECRET_KEY: key });
    }
    const secrets =
      await sql`select name, decrypted_secret from vault.decrypted_secrets order by name`;
    expect(secrets.map(Object.values)).toEqual([
      ['cron_secret', 'sb_secret_new'],
      ['job_worker_url', 'https://abc.supabase.co'],
    ]);

    const load = (list: string) => {
      writeFileSync(join(folder, 'ingredients.csv'), list);
      return run(migrated, commands('deploy/ingredients.sql'));
    };
    const flags = () => sql`
      select inci_name, common_names, risk_level, reason_i18n ->> 'fr' as reason
      from ingredients left join ingredient_flags on ingredient_id = ingredients.id order by 1`;
    const example = commands('inci_name,common_names');
    expect(await load(`${example} Aqua ,,,,,\n`)).toMatch(/^ +2 \| +0 \| *$/m);
    expect(
      await load(`${example.replace('Quinol;HQ,RED', ',orange')}aqua,Eau ; Water,,,,\n`),
    ).toMatch(/^ +0 \| +2 \| *$/m);
    const known = { inci_name: 'Hydroquinone', common_names: ['Quinol', 'HQ'] };
    const water = {
      inci_name: 'aqua',
      common_names: ['Eau', 'Water'],
      risk_level: null,
      reason: null,
    };
    const reason = 'Peut abîmer la peau';
    expect([...(await flags())]).toEqual([{ ...known, risk_level: 'ORANGE', reason }, water]);
    await sql`update ingredient_flags set reason_i18n = '{"fr": "Interdit"}'`;
    await sql`
      insert into private.audit_log (occurred_at, action, target_type, target_id, details)
      select now(), 'ingredient.flag_reason', 'ingredient', ingredient_id, '{"reason_i18n": []}' from ingredient_flags`;
    expect(await load(example)).toMatch(/^ +0 \| +1 \| Hydroquinone$/m);
    expect((await flags())[0]).toEqual({ ...known, risk_level: 'RED', reason: 'Interdit' });

    await expect(load(example.split('\n').slice(1).join('\n'))).rejects.toThrow(
      'The first line has to be',
    );
    await expect(load(example.replace('RED', 'ROUGE'))).rejects.toThrow('Hydroquinone (ROUGE)');
  });

  it('an older project, which granted everything by itself, ends with the same rights', async () => {
    const older = await emptyProject('older');
    for (const kind of ['tables', 'functions', 'sequences']) {
      await older
        .connect()
        .unsafe(
          `alter default privileges in schema public grant all on ${kind} to anon, authenticated, service_role`,
        );
    }
    await migrate(older);
    expect(await rights(older)).toEqual(await rights(migrated));
  });

  it('the authentication service keeps its users as its own role, and is refused in our words', async () => {
    const service = await migrated.connectAs('supabase_auth_admin');
    const event = { user: { email: 'awa+1@example.com' } };
    const [hook] =
      await service`select public.hook_before_user_created(${event as never}) as reply`;
    expect(hook!.reply.error.message).toContain('ERR-SIGNUP-006');
    const [user] = await service`
      insert into auth.users (email, confirmation_sent_at) values ('awa@example.com', now()) returning id`;
    await service`update auth.users set email_confirmed_at = now(), phone = '242066123456' where id = ${user!.id}`;
    const move = service`update auth.users set email_change = 'b@example.com' where id = ${user!.id}`;
    await expect(move).rejects.toThrow('ERR-IDENTITY-049');
    await service`update auth.users set last_sign_in_at = now() where id = ${user!.id}`;
    await service`update auth.users set email_change = 'b@example.com' where id = ${user!.id}`;
    await service`delete from auth.users where id = ${user!.id}`;
    expect(await migrated.connect()`select from public.accounts`).toHaveLength(0);
  });
});
