import { pgDump } from '@electric-sql/pglite-tools/pg_dump';
import { describe, expect, it } from 'vitest';
import { hostedProjects, migrate, type Project, WITHOUT_SERVER } from '../../tests/postgres.ts';
import { testBackend } from '../../tests/test-backend.ts';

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

describe.skipIf(WITHOUT_SERVER)(`on a hosted project ${WITHOUT_SERVER ?? ''}`, async () => {
  if (WITHOUT_SERVER) return;
  const emptyProject = await hostedProjects();
  const backend = await testBackend();

  const migrated = await emptyProject('migrated');

  it('the migrations run, leave the services their schemas, and come again from a dump', async () => {
    await migrate(migrated);

    const restored = await emptyProject('restored');
    const theirs = ['auth', 'storage'];
    expect(await contents(migrated, theirs)).toEqual(await contents(restored, theirs));

    const dump = await pgDump({
      pg: backend.db.pg,
      args: ['--no-owner', ...OURS.map((name) => `--schema=${name}`)],
    });
    // A new project has its own public schema, and no stand-in for the realtime service.
    const text = (await dump.text()).replace(
      /^CREATE (SCHEMA public|TRIGGER zz_realtime).*$/gm,
      '',
    );
    const session = restored.connect();
    await session`create extension pg_trgm with schema extensions`;
    await session.unsafe(text);
    expect(await contents(restored, OURS)).toEqual(await contents(migrated, OURS));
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
