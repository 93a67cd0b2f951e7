import { beforeAll, describe, expect, it } from 'vitest';
import { becoming } from '../../local/db.ts';
import {
  giveRole,
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
} from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { seedDemo } from '../seed/index.ts';
import { act } from './act.ts';

// What holds of every table and procedure, those to come included. The lists name the exceptions:
// whoever adds to one has decided to open something.

const CALLED_BY_VISITORS = ['get_app_version_policy', 'get_public_page', 'get_public_product'];

const CALLED_BY_SERVICES_ALONE = [
  'ai_agent_settings',
  'end_product_import',
  'fail_assistant_question',
  'find_reused_serial',
  'get_assistant_prompt',
  'hook_before_user_created',
  'hook_mfa_verification_attempt',
  'hook_password_verification_attempt',
  'list_missing_setup',
  'list_unused_photos',
  'list_unused_scanner_photos',
  'match_scanned_product',
  'record_brand_lookup',
  'return_emails',
  'return_scan_run',
  'save_assistant_answer',
  'save_authenticity_scan',
  'save_identity_decision',
  'save_image_scan',
  'save_payment_rates',
  'save_skin_analysis',
  'settle_payment',
  'settle_pushes',
  'take_emails',
  'take_new_pictures',
  'take_pushes',
  'take_unheard_payments',
  'validate_promo_code',
];

/** Procedures that also serve people who are suspended, locked out or not yet signed up. */
const CALLED_IN_ANY_STANDING = [
  ...['complete_onboarding_profile', 'confirm_device_reverification', 'confirm_email_liveness'],
  ...['declare_at_sign_up', 'export_personal_data', 'mark_conversation_read', 'mark_password_set'],
  ...['record_network_health', 'record_platform_presence', 'record_security_probe'],
  ...['revoke_scan_share', 'sync_account_identity'],
];

/** Tables in which members see rows that have nothing to do with them. */
const READ_BY_MEMBERS = [
  ...['assistant_question_packs', 'scanner_credit_costs', 'scanner_credit_packs'],
  ...['scanner_pay_per_use_prices', 'subscription_plans', 'tier_limits'],
  ...['comments', 'feed_distribution_dist1_config', 'follows', 'page_settings', 'pages'],
  ...['post_media', 'posts', 'profiles', 'reactions', 'shares'],
  ...['ingredient_flags', 'ingredients', 'product_ingredients', 'product_media', 'products'],
  ...['product_range_items', 'product_range_media', 'product_ranges', 'product_variants'],
  ...['review_replies', 'reviews'],
];

/** What stands in rows that others read, or all of a team, and is not for them. */
const KEPT_BACK = [
  ...['accounts.birth_year', 'conversations.page_hidden_at'],
  ...['pages.owner_account_id', 'pages.phone'],
  ...['reactions.account_id', 'reactions.actor_page_id', 'reactions.actor_id'],
  ...['reactions.reaction_type', 'reactions.created_at'],
  ...['subscriptions.paid_this_month', 'subscriptions.paid_ahead', 'subscriptions.paused_month'],
];

/** Procedures that tell or do something to a stranger who names what others have. */
const ANSWERING_STRANGERS = [
  ...['add_to_cart', 'get_account_friends', 'get_account_photo_history'],
  ...['get_account_photos', 'get_account_photos_batch', 'get_accounts_author_info_batch'],
  ...['get_authors', 'get_catalog_facets', 'get_closed_pages', 'get_comments'],
  ...['get_page_follower_count', 'get_page_post_count', 'get_pages_author_info'],
  ...['get_pages_quota_status', 'get_paid_item_validity', 'get_post_engagement'],
  ...['get_posts_surroundings', 'get_profile_details', 'get_public_beauty_profile'],
  ...['get_public_product', 'get_shop_rating', 'get_shops_closed_to', 'is_page_premium'],
  ...['is_profile_premium', 'preview_cart_order', 'record_page_view', 'record_post_view'],
  ...['record_post_views', 'record_product_view', 'send_friend_request'],
  ...['start_direct_conversation', 'start_page_conversation'],
];

/** Where procedures look for their ids, by the last word of the argument, if no table is named so. */
const TABLES_OF: Record<string, string[]> = {
  analysis: ['skin_analyses'],
  context: ['products'],
  pass: ['scanner_scan_passes'],
  share: ['scanner_share_codes'],
  source: ['posts', 'orders'],
  target: ['posts', 'comments'],
};

/** What else they have to be told, so that none refuses before it asks who calls. */
const ARGUMENTS: Record<string, unknown> = {
  p_change: { name: 'Autre nom' },
  p_contact_name: 'Ana',
  p_context: 'PAGE',
  p_discount_type: 'PERCENT',
  p_expires_in_days: 7,
  p_for: 'page',
  p_kind: 'PRODUCT_AUTHENTICITY',
  p_payment_method: 'MOBILE_MONEY',
  p_role: 'ADMIN',
  p_scope: 'SHOP',
  p_source: 'FEED',
  p_source_type: 'post',
  p_target_type: 'post',
  p_tier: 'PRO',
  boolean: true,
  integer: 1,
  jsonb: {},
  text: 'a',
  'text[]': [],
  'timestamp with time zone': '2026-01-01',
};

/** What suspended people still do, each with rows of their own. */
const DONE_BY_SUSPENDED = [
  'delete blocks',
  ...['insert account_settings', 'insert ai_appeals', 'insert notification_preferences'],
  ...['update account_settings', 'update notification_preferences'],
  'update notifications',
];

/** Rows for the tables that members write and the demo leaves empty. */
const SAMPLES: Record<string, string> = {
  admin_moderation_queue_views: `(account_id) select person`,
  blocks: `(blocker_account_id, blocked_account_id) select person, friend`,
  image_moderation_alert_recipients: `(agent_id, account_id) select (select id from image_moderation_agents), person`,
  devices: `(id, account_id, session_id) select friend, person, friend`,
  conversation_members: `(conversation_id, account_id) select friend, person`,
  message_deletions: `(message_id, account_id) select friend, person`,
  message_requests: `(from_account_id, to_account_id) select friend, person`,
  notification_preferences: `(account_id, channel, category, enabled) select person, 'push', 'MESSAGE', true`,
  messages: `(conversation_id, sender_account_id, body) select friend, person, 'Bonjour'`,
  page_photo_history: `(page_id, kind, photo_url) select page, 'avatar', 'profile-media/a.jpg'`,
  post_cta_clicks: `(post_id, cta_type, account_id) select post, 'MESSAGE', person`,
  profile_photo_history: `(account_id, kind, photo_url) select person, 'avatar', 'profile-media/a.jpg'`,
  reports: `(reporter_account_id, target_type, target_id, reason_code) select person, 'post', post, 'SPAM'`,
};

interface Table {
  name: string;
  reads: string[];
  inserts: string[];
  updates: string[];
  deletes: boolean;
  /** The columns that name an account or a Page. */
  owners: { column: string; kind: 'accounts' | 'pages' }[];
}

interface Sample {
  ctid: string;
  row: Record<string, unknown>;
}

const backend = await testBackend();
let tables: Table[];
const samples = new Map<string, Sample[]>();

const query = async <Row>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeAll(async () => {
  await seedDemo(backend);
  await query('set session_replication_role = replica');
  for (const [table, values] of Object.entries(SAMPLES)) {
    await query(`insert into ${table} ${values} from (
      select f.account_a_id as person, f.account_b_id as friend, p.id as page, posts.id as post
      from friendships f, pages p, posts limit 1) known`);
  }
  await query('reset session_replication_role');

  tables = await query<Table>(`
    select c.relname as name, has_table_privilege('authenticated', c.oid, 'delete') as deletes,
      coalesce(json_agg(a.attname) filter (
        where has_column_privilege('authenticated', c.oid, a.attnum, 'select')), '[]') as reads,
      coalesce(json_agg(a.attname) filter (
        where a.attgenerated = '' and has_column_privilege('authenticated', c.oid, a.attnum, 'insert')), '[]') as inserts,
      coalesce(json_agg(a.attname) filter (
        where a.attgenerated = '' and has_column_privilege('authenticated', c.oid, a.attnum, 'update')), '[]') as updates,
      coalesce(json_agg(json_build_object('column', a.attname, 'kind', f.confrelid::regclass)) filter (
        where f.confrelid in ('accounts'::regclass, 'pages'::regclass)), '[]') as owners
    from pg_class c
      join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
      left join pg_constraint f on f.conrelid = c.oid and f.contype = 'f' and f.conkey = array[a.attnum]
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p')
    group by c.oid order by c.relname`);
  for (const { name } of tables) {
    const rows = await query<Sample>(
      `select ctid::text, to_jsonb(t) as row from ${name} t order by md5(t::text) limit 8`,
    );
    samples.set(name, rows);
  }
});

/** Whether the rules let this through. Constraints are only looked at after they did. */
async function passes(
  person: Person,
  sql: string,
  params: unknown[],
  claims = {},
): Promise<boolean> {
  try {
    const rows = await act(backend, person, sql, params, claims);
    return sql.startsWith('insert') || rows.length > 0;
  } catch (error) {
    const { code, message } = error as { code: string; message: string };
    if (code.startsWith('23')) return true;
    if (code === '42501' || message.startsWith('ERR-')) return false;
    throw new Error(`${sql}: ${message}`);
  }
}

const list = (columns: string[]) => columns.map((column) => `"${column}"`).join(', ');

/** What this person manages to do to a row as it stands: add its like, save it, delete it. */
async function writesTo(
  person: Person,
  table: Table,
  { ctid, row }: Sample,
  claims = {},
): Promise<string[]> {
  const { name, inserts, updates, deletes } = table;
  const copy = inserts.includes('id') ? { ...row, id: crypto.randomUUID() } : row;
  const done: string[] = [];
  const attempt = async (what: string, sql: string, params: unknown[]) => {
    if (await passes(person, sql, params, claims)) done.push(`${what} ${name}`);
  };
  if (inserts.length > 0) {
    const values = `select ${list(inserts)} from jsonb_populate_record(null::${name}, $1)`;
    await attempt('insert', `insert into ${name} (${list(inserts)}) ${values}`, [copy]);
  }
  if (updates.length > 0) {
    // Its own values are sent: not all that people write can be read by them.
    const own = `select ${list(updates)} from jsonb_populate_record(null::${name}, $2)`;
    const update = `update ${name} set (${list(updates)}) = (${own}) where ctid = $1 returning 1`;
    await attempt('update', update, [ctid, row]);
  }
  if (deletes) await attempt('delete', `delete from ${name} where ctid = $1 returning 1`, [ctid]);
  return done;
}

describe('by default', () => {
  it('every table has row rules, and visitors have no part in any', async () => {
    const open = await query(`
      select relname from pg_class c
      where relnamespace = 'public'::regnamespace and relkind in ('r', 'p', 'v', 'm', 'f')
        and (not relrowsecurity or has_any_column_privilege('anon', oid, 'select, insert, update, references')
          or has_table_privilege('anon', oid, 'delete, truncate, trigger'))`);
    expect(open).toEqual([]);
  });

  it('every table is closed to ended sessions and locked accounts', async () => {
    const open = await query(`
      select tablename from pg_tables t where schemaname = 'public' and not exists (
        select from pg_policies p
        where p.schemaname = 'public' and p.tablename = t.tablename and policyname = 'open accounts')`);
    expect(open).toEqual([]);
  });

  it('procedures are for members, and those with the owner’s rights fix where they look', async () => {
    const procedures = await query<{ name: string; visitors: boolean; members: boolean }>(`
      select proname as name, has_function_privilege('anon', oid, 'execute') as visitors,
        has_function_privilege('authenticated', oid, 'execute') as members
      from pg_proc where pronamespace = 'public'::regnamespace order by proname`);
    const namesOf = (some: typeof procedures) => some.map(({ name }) => name);
    expect(namesOf(procedures.filter(({ visitors }) => visitors))).toEqual(CALLED_BY_VISITORS);
    expect(namesOf(procedures.filter(({ members }) => !members))).toEqual(CALLED_BY_SERVICES_ALONE);
    const loose = await query(`
      select oid::regprocedure from pg_proc
      where pronamespace::regnamespace::text in ('public', 'private', 'jobs') and prosecdef
        and not coalesce(proconfig::text like '%search_path=%', false)`);
    expect(loose).toEqual([]);
  });

  it('procedures named like reads change nothing: the app may send them several times', async () => {
    const writing = await query(`
      select proname from pg_proc
      where pronamespace = 'public'::regnamespace and provolatile = 'v' and proname ~ '^(get|list|search)_'
        and has_function_privilege('authenticated', oid, 'execute')`);
    expect(writing).toEqual([]);
  });

  it('procedures that write ask whether the caller is in good standing', async () => {
    const careless = await query<{ name: string }>(`
      with recursive asking as (
        select 'in_good_standing'::name as name
        union
        select p.proname from asking join pg_proc p on p.prosrc ~ ('\\m' || asking.name || '\\(')
        where p.pronamespace::regnamespace::text in ('public', 'private')
      )
      select proname as name from pg_proc
      where pronamespace = 'public'::regnamespace and provolatile = 'v' and prosecdef
        and has_function_privilege('authenticated', oid, 'execute')
        and proname not in (select name from asking)
      order by 1`);
    expect(careless.map(({ name }) => name)).toEqual(CALLED_IN_ANY_STANDING);
  });
});

it('nothing that members write takes a hundred thousand characters', async () => {
  const columns = await query<{ table: string; column: string; type: string }>(`
    select distinct table_name as table, column_name as column, data_type as type
    from information_schema.column_privileges
      join information_schema.columns using (table_schema, table_name, column_name)
    where table_schema = 'public' and grantee = 'authenticated' and privilege_type in ('INSERT', 'UPDATE')
      and data_type in ('text', 'jsonb', 'ARRAY') order by 1, 2`);
  const huge: string[] = [];
  for (const { table, column, type } of columns) {
    const value = {
      text: `coalesce("${column}", '') || repeat('a', 100000)`,
      ARRAY: `array_fill(coalesce("${column}"[1], 'a'), array[50000])`,
      jsonb: `(select jsonb_object_agg(key, repeat('a', 100000))
               from unnest(array['a', 'street'] || array(select jsonb_object_keys("${column}"))) key)`,
    }[type];
    for (const { ctid } of samples.get(table)!.slice(0, 3)) {
      const undone = new Error('undone');
      const size = await backend.db
        .run(null, async (tx) => {
          const { rows } = await tx.query<{ size: number }>(
            `update ${table} set "${column}" = ${value} where ctid = $1
             returning length("${column}"::text) as size`,
            [ctid],
          );
          throw Object.assign(undone, rows[0]);
        })
        .catch((error) => (error === undone ? error.size : 0));
      if (size >= 100_000) huge.push(`${table}.${column}`);
    }
  }
  expect([...new Set(huge)]).toEqual([]);
});

// The app takes that message for a dead session, and signs its person out.
it('whatever a row of members names may be gone, and no foreign key speaks of it', async () => {
  const keys = await query<{ table: string; column: string }>(`
    select conrelid::regclass::text as table, attname as column
    from pg_constraint join pg_attribute on attrelid = conrelid and attnum = any (conkey)
    where contype = 'f' and connamespace = 'public'::regnamespace
      and has_column_privilege('authenticated', conrelid, attnum, 'insert, update')
    order by 1, 2`);
  expect(keys).not.toEqual([]);
  const ownersOf = await findOwners();
  const told = new Set<string>();
  for (const { table: name, column } of keys) {
    const table = tables.find((one) => one.name === name)!;
    const written = list(table.inserts);
    const insert = `insert into ${name} (${written}) select ${written} from jsonb_populate_record(null::${name}, $1)`;
    const update = `update ${name} set ${column} = ($1::jsonb ->> '${column}')::uuid where ctid = '`;
    for (const { ctid, row } of samples.get(name)!) {
      const changed = { ...row, [column]: crypto.randomUUID() };
      const writes = [
        ...(table.inserts.includes(column) ? [insert] : []),
        ...(table.updates.includes(column) ? [`${update}${ctid}'`] : []),
      ];
      for (const person of ownersOf(table, row)) {
        for (const write of writes) {
          const attempt = backend.db.run(null, async (tx) => {
            if (write === insert) {
              // Or the row itself would be in the way of its like.
              await tx.exec('set local session_replication_role = replica');
              await tx.query(`delete from ${name} where ctid = $1`, [ctid]);
              await tx.exec('set local session_replication_role = origin');
            }
            await tx.query(...becoming({ role: 'authenticated', claims: { sub: person } }, false));
            await tx.query(write, [changed]);
            throw new Error('undone');
          });
          const { message } = await attempt.catch((error: Error) => error);
          if (message.includes('foreign key')) told.add(`${name}.${column}`);
        }
      }
    }
  }
  expect([...told]).toEqual([]);
});

it('nothing but keys is kept of deleted rows for those who follow changes', async () => {
  const whole = await query(
    `select tablename from pg_publication_tables
     join pg_class on oid = format('%I.%I', schemaname, tablename)::regclass
     where pubname = 'supabase_realtime' and relreplident = 'f'`,
  );
  expect(whole).toEqual([]);
});

it('a deletion tells those who follow changes of one account or Page at most', async () => {
  const telling = await query(`
    select c.relname, array_agg(a.attname)
    from pg_publication_tables p
      join pg_class c on c.oid = format('%I.%I', p.schemaname, p.tablename)::regclass
      join pg_index i on i.indrelid = c.oid and (i.indisprimary or i.indisreplident)
      join pg_attribute a on a.attrelid = c.oid and a.attnum = any (i.indkey)
      join pg_constraint f on f.conrelid = c.oid and f.contype = 'f' and f.conkey = array[a.attnum]
        and f.confrelid in ('accounts'::regclass, 'pages'::regclass)
    where p.pubname = 'supabase_realtime'
    group by c.oid having count(distinct a.attnum) > 1`);
  expect(telling).toEqual([]);
});

it('members add files themselves to their own support folder alone, and list nobody’s', async () => {
  const person = await makePerson(backend);
  const added: string[] = [];
  for (const { id } of await query<{ id: string }>('select id from storage.buckets order by id')) {
    for (const folder of [person.id, crypto.randomUUID()]) {
      const file = `insert into storage.objects (bucket_id, name) values ($1, $2 || '/a.jpg')`;
      const who = folder === person.id ? 'own' : 'other';
      if (await passes(person, file, [id, folder])) added.push(`${id} ${who}`);
    }
  }
  expect(added).toEqual(['support-media own']);
  expect(await act(backend, person, 'select bucket_id from storage.objects')).toHaveLength(1);
});

describe('somebody whom the rows have nothing to do with', () => {
  let stranger: Person;
  let page: string;
  beforeAll(async () => {
    stranger = await makePerson(backend);
    page = await makePage(backend, stranger);
    // Without the second factor a role counts for nothing.
    await giveRole(backend, stranger);
  });

  it('reads what is for all members, and no more', async () => {
    const seen: string[] = [];
    for (const { name, reads } of tables) {
      const rows = await act(
        backend,
        stranger,
        `select from (select ${list(reads)} from ${name}) t
         where strpos(t::text, $1) = 0 and strpos(t::text, $2) = 0 limit 1`,
        [stranger.id, page],
      );
      if (rows.length > 0) seen.push(name);
    }
    expect(seen).toEqual(READ_BY_MEMBERS.toSorted());
  });

  it('reads of those rows no more than concerns them', async () => {
    const told = tables.flatMap(({ name, reads }) => reads.map((column) => `${name}.${column}`));
    expect(told.filter((column) => KEPT_BACK.includes(column))).toEqual([]);
  });

  it('writes nothing in another’s name, and takes nothing over', async () => {
    const written: string[] = [];
    for (const table of tables) {
      const { name, inserts, updates, deletes, owners } = table;
      const rows = samples.get(name)!;
      if (inserts.length + updates.length > 0 || deletes) {
        expect(rows, `${name} needs a row in SAMPLES`).not.toEqual([]);
      }
      for (const sample of rows) {
        written.push(...(await writesTo(stranger, table, sample)));
        for (const { column, kind } of owners.filter((owner) => updates.includes(owner.column))) {
          const sql = `update ${name} set ${column} = $2 where ctid = $1 returning 1`;
          const mine = kind === 'accounts' ? stranger.id : page;
          if (await passes(stranger, sql, [sample.ctid, mine])) written.push(`take ${name}`);
        }
      }
    }
    expect(written).toEqual([]);
  });
});

// The rules of tables don't hold in them: each has to ask by itself, for a Page's things as for a person's.
describe('procedures that are told the ids of what others have', () => {
  interface Procedure {
    name: string;
    args: { name: string; type: string; isId: boolean; optional: boolean }[];
  }
  type Things = Map<string, string>;
  type Call = [argument: string, value: unknown][];

  /** What the Page and the person have who have the most, an id for each table; anybody's for the others. */
  async function findThings(): Promise<Things[]> {
    const found = await query<{ owner: string; table: string; id: string }>(`
      select id as owner, 'accounts' as table, id from accounts union all select id, 'pages', id from pages
      union all select coalesce(account_id, page_id), 'conversations', conversation_id from conversation_members`);
    for (const { name, owners } of tables) {
      if (!samples.get(name)![0]?.row.id) continue;
      for (const { column } of owners) {
        const rows = `select ${column} as owner, '${name}' as table, id from ${name} where ${column} is not null`;
        found.push(...(await query<(typeof found)[0]>(rows)));
      }
    }
    const tableAndId = ({ table, id }: (typeof found)[0]) => [table, id] as const;
    return ['pages', 'accounts'].map((kind) => {
      const [richest] = found
        .filter(({ table, id, owner }) => table === kind && id === owner)
        .map(({ id }) => new Map(found.filter(({ owner }) => owner === id).map(tableAndId)))
        .sort((one, other) => other.size - one.size);
      return new Map([...found.map(tableAndId), ...richest!]);
    });
  }

  /** With and without what is optional, and for each table in which the ids may be. */
  function callsAbout(things: Things, { name, args }: Procedure): Call[] {
    const tablesFor = (argument: string) => {
      const word = (argument === 'p_id' ? name : argument.replace(/_ids?$/, '')).split('_').at(-1)!;
      const named = tables.filter((table) => `_${table.name}`.endsWith(`_${word}s`));
      return TABLES_OF[word] ?? named.map((table) => table.name);
    };
    const calls: Call[] = [];
    const hasOptional = args.some(({ isId, optional }) => isId && optional);
    for (const withOptional of hasOptional ? [false, true] : [false]) {
      const given = args.filter(({ isId, optional }) => !optional || (withOptional && isId));
      const ids = given.filter(({ isId }) => isId).map((argument) => tablesFor(argument.name));
      for (let choice = 0; choice < Math.max(0, ...ids.map(({ length }) => length)); choice++) {
        calls.push(
          given.map(({ name, type, isId }) => {
            if (!isId) return [name, ARGUMENTS[name] ?? ARGUMENTS[type]];
            const choices = tablesFor(name);
            const id = things.get(choices[choice] ?? choices[0]!) ?? crypto.randomUUID();
            return [name, type === 'uuid' ? id : [id]];
          }),
        );
      }
    }
    return calls;
  }

  /** What it answers and how many rows it changes, or null where it refuses. Nothing of it stays. */
  async function outcomeOf(person: Person, name: string, call: Call): Promise<string | null> {
    const changes = `select sum(n_tup_ins + n_tup_upd + n_tup_del) as changes
      from pg_stat_xact_user_tables where relname <> 'rate_counts'`;
    const undone = new Error('undone');
    let outcome: string | null = null;
    await backend.db
      .run({ role: 'authenticated', claims: { sub: person.id } }, async (tx) => {
        const before = await tx.query<{ changes: number }>(changes);
        const named = call.map(([argument], place) => `${argument} => $${place + 1}`);
        const { rows } = await tx.query(
          `select * from ${name}(${named})`,
          call.map(([, value]) => value),
        );
        const after = await tx.query<{ changes: number }>(changes);
        outcome = JSON.stringify([rows, after.rows[0]!.changes - before.rows[0]!.changes]);
        throw undone;
      })
      .catch((error) => {
        if (error !== undone && error.code !== '42501' && !error.message.startsWith('ERR-')) {
          throw new Error(`${name}: ${error.message}`);
        }
      });
    return outcome;
  }

  it('tell and do no more than with ids of nothing, but for what is open to all', async () => {
    const stranger = await makePerson(backend);
    const procedures = await query<Procedure>(`
      select proname as name, json_agg(json_build_object('name', a.name, 'type', a.type::regtype,
        'isId', a.type in ('uuid'::regtype, 'uuid[]'::regtype), 'optional', place > pronargs - pronargdefaults)
        order by place) as args
      from pg_proc, unnest(proargnames[:pronargs], proargtypes::oid[]) with ordinality a (name, type, place)
      where pronamespace = 'public'::regnamespace and has_function_privilege('authenticated', oid, 'execute')
        and proname not like 'admin\\_%'
      group by oid order by 1`);
    const answering = new Set<string>();
    for (const things of await findThings()) {
      for (const procedure of procedures) {
        const idle = callsAbout(new Map(), procedure);
        for (const [place, call] of callsAbout(things, procedure).entries()) {
          const outcome = await outcomeOf(stranger, procedure.name, call);
          if (outcome && outcome !== (await outcomeOf(stranger, procedure.name, idle[place]!))) {
            answering.add(procedure.name);
          }
        }
      }
    }
    expect(answering.size).toBeGreaterThan(20);
    expect([...answering].filter((name) => !ANSWERING_STRANGERS.includes(name))).toEqual([]);
  });
});

/** Who stands behind the accounts and Pages that a row names. */
async function findOwners(): Promise<(table: Table, row: Sample['row']) => Set<string>> {
  const ownerOf = new Map(
    (
      await query<{ id: string; owner: string }>(
        `select id, owner_account_id as owner from pages union all select id, id from accounts`,
      )
    ).map(({ id, owner }) => [id, owner]),
  );
  return ({ owners }, row) =>
    new Set(owners.flatMap(({ column }) => ownerOf.get(row[column] as string) ?? []));
}

/** What the people named in the sample rows manage to do to them. */
async function writesByOwners(claims = {}): Promise<string[]> {
  const ownersOf = await findOwners();
  const written = new Set<string>();
  for (const table of tables) {
    for (const sample of samples.get(table.name)!) {
      for (const id of ownersOf(table, sample.row)) {
        const person = { id } as Person;
        for (const done of await writesTo(person, table, sample, claims)) written.add(done);
      }
    }
  }
  return [...written].sort();
}

it('a session that has ended changes nothing, though its token is still good', async () => {
  // The same appeal again is dropped without a word, and so counts as let through.
  expect(await writesByOwners({ session_id: crypto.randomUUID() })).toEqual(['insert ai_appeals']);
});

describe('procedures for staff', () => {
  interface Procedure {
    name: string;
    call: string;
    writes: boolean;
  }
  const callersOf = (callee: string) => `
    with recursive calling as (
      select '${callee}'::name as name
      union
      select p.proname from calling join pg_proc p on p.prosrc ~ ('\\m' || calling.name || '\\(')
      where p.pronamespace::regnamespace::text in ('public', 'private')
    ) select name from calling`;
  let procedures: Procedure[];
  beforeAll(async () => {
    procedures = await query<Procedure>(`
      select proname as name, provolatile = 'v' as writes, format('%I(%s)', proname, (
        select string_agg(format('null::%s', type::regtype), ', ')
        from unnest(proargtypes::oid[]) type)) as call
      from pg_proc
      where pronamespace = 'public'::regnamespace and has_function_privilege('authenticated', oid, 'execute')
        and proname in (${callersOf('require_staff')})
      order by 1`);
  });

  it('are all those that say so in their names', async () => {
    const named = await query<{ name: string }>(`
      select proname as name from pg_proc
      where pronamespace = 'public'::regnamespace and proname like 'admin\\_%'
        and has_function_privilege('authenticated', oid, 'execute')`);
    const known = new Set(procedures.map(({ name }) => name));
    expect(named.filter(({ name }) => !known.has(name))).toEqual([]);
    expect(known.size).toBeGreaterThan(5);
  });

  it('write into the audit log what they change', async () => {
    const recording = await query<{ name: string }>(callersOf('record_action'));
    const known = new Set(recording.map(({ name }) => name));
    const silent = procedures.filter(({ name, writes }) => writes && !known.has(name));
    expect(silent.map(({ name }) => name)).toEqual([]);
  });

  it('ask for the permission before anything else, and for the second factor', async () => {
    await query(`insert into admin_roles (code, name) values ('ONLOOKER', 'Sans droit')`);
    const [member, onlooker, half, unrecorded] = await Promise.all([
      makePerson(backend),
      makeStaff(backend, 'ONLOOKER'),
      makeStaff(backend),
      makeStaff(backend),
    ]);
    await query(
      `delete from private.staff_factors using auth.mfa_factors f where f.id = factor_id and f.user_id = $1`,
      [unrecorded.id],
    );
    for (const [who, person, aal] of [
      ['a member', member, 'aal2'],
      ['a role without the permission', onlooker, 'aal2'],
      ['a password alone', half, 'aal1'],
      ['an authenticator that the console never accepted', unrecorded, 'aal2'],
    ] as const) {
      for (const { call } of procedures) {
        const refused = act(backend, person, `select * from ${call}`, [], { aal });
        await expect(refused, `${call} for ${who}`).rejects.toThrow("réservé à l'équipe");
      }
    }
  });
});

it('a role in the console reads what members do, and more only by its permissions', async () => {
  await query(
    `insert into admin_roles (code, name) values ('ONLOOKER', 'Sans droit') on conflict do nothing`,
  );
  const onlooker = await makeStaff(backend, 'ONLOOKER');
  const seenBy = async (claims: object) => {
    const seen: string[] = [];
    for (const { name, reads } of tables) {
      const count = `select count(*)::int as count from (select ${list(reads)} from ${name}) t`;
      const [row] = await act(backend, onlooker, count, [], { ...claims });
      seen.push(`${name} ${row!.count}`);
    }
    return seen;
  };
  const asMember = await seenBy({ aal: 'aal1' });
  const more = (await seenBy({ aal: 'aal2' })).filter((seen) => !asMember.includes(seen));
  expect(more.map((seen) => seen.split(' ')[0])).toEqual([
    'admin_role_assignments',
    'admin_roles',
    'role_permissions',
  ]);
  // Nobody's screen in the console shows who works for a Page.
  const all = await makeStaff(backend);
  expect(await act(backend, all, 'select from page_members', [], { aal: 'aal2' })).toEqual([]);
});

// All of a team may mark its news as read.
describe('in the name of a Page', () => {
  it.each(['VIEWER', 'ANALYST'])('a %s writes nothing', async (role) => {
    const onlooker = await makePerson(backend);
    for (const { id } of await query<{ id: string }>(
      'select id from pages where deleted_at is null',
    )) {
      await joinTeam(backend, id, onlooker, role);
    }
    const written = new Set<string>();
    for (const table of tables) {
      for (const sample of samples.get(table.name)!) {
        for (const done of await writesTo(onlooker, table, sample)) written.add(done);
      }
    }
    expect([...written].filter((done) => done !== 'update notifications')).toEqual([]);
  });

  it.each([
    ['suspended', `verification_status = 'SUSPENDED'`],
    ['deleted', 'deleted_at = now()'],
  ])('nobody writes once it is %s', async (_, change) => {
    const before = await query<{ id: string; owner: string; status: string; gone: string | null }>(
      `select id, owner_account_id as owner, verification_status as status, deleted_at as gone from pages`,
    );
    await query(`update pages set ${change}`);
    const written = new Set<string>();
    for (const table of tables) {
      for (const sample of samples.get(table.name)!) {
        const named = table.owners.map(({ column }) => sample.row[column]).filter(Boolean);
        const page = before.find(({ id }) => named.length === 1 && id === named[0]);
        if (!page) continue;
        for (const done of await writesTo({ id: page.owner } as Person, table, sample)) {
          written.add(done);
        }
      }
    }
    for (const { id, status, gone } of before) {
      await query('update pages set verification_status = $2, deleted_at = $3 where id = $1', [
        id,
        status,
        gone,
      ]);
    }
    expect([...written].filter((done) => done !== 'update notifications')).toEqual([]);
  });
});

it('a suspended person changes nothing that others see', async () => {
  await query(`update accounts set status = 'SUSPENDED'`);
  expect(await writesByOwners()).toEqual(DONE_BY_SUSPENDED);
});

it('whom staff deleted reads why, and appeals', async () => {
  await query(`update accounts set status = 'DELETED'`);
  const ownersOf = await findOwners();
  const [anybody] = await query<{ id: string }>('select id from accounts limit 1');
  const read: string[] = [];
  for (const table of tables) {
    const people = new Set([anybody!.id]);
    for (const { row } of samples.get(table.name)!) {
      for (const owner of ownersOf(table, row)) people.add(owner);
    }
    const select = `select ${list(table.reads)} from ${table.name} limit 1`;
    for (const id of people) {
      const rows = await act(backend, { id } as Person, select);
      if (rows.length > 0 && !read.includes(table.name)) read.push(table.name);
    }
  }
  expect(read).toEqual(['accounts', 'ai_appeals', 'moderation_decisions', 'sanctions']);
  expect(await writesByOwners()).toEqual(['insert ai_appeals']);
});
