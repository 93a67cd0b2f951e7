import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import {
  giveRole,
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { photoFolderOf } from '../seed/call.ts';
import { act } from './act.ts';

const backend = await testBackend();
let moderator: Person;
let awa: Person;
let page: string;

const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

beforeAll(async () => {
  moderator = await makeStaff(backend, 'MODERATOR');
});
beforeEach(async () => {
  awa = await makePerson(backend);
  page = await makePage(backend, awa, { name: `Chez Awa ${awa.id}` });
});

async function decide(type: string, id: string, action: string, more = {}, by = moderator) {
  const { error } = await by.client.rpc('admin_apply_decision', {
    p_target_type: type,
    p_target_id: id,
    p_action: action,
    ...more,
  });
  return error?.message.slice(0, 13);
}
const suspend = (type: string, id: string, by = moderator) =>
  decide(type, id, 'SUSPEND', { p_duration_days: 3, p_rationale: ' Arnaque ' }, by);
const lift = async (id: unknown) =>
  (await moderator.client.rpc('lift_moderation_sanction', { p_sanction_id: id })).error?.message;

const state = async () =>
  (
    await query(
      `select a.status, p.verification_status as page from accounts a, pages p where a.id = $1 and p.id = $2`,
      [awa.id, page],
    )
  )[0];
const news = async (person: Person) =>
  (await act(backend, person, `select type from notifications order by created_at, id`)).map(
    ({ type }) => type,
  );
const sanctionOf = async (id: string) =>
  (
    await query(
      `select id from sanctions where $1 in (account_id, page_id) order by created_at desc limit 1`,
      [id],
    )
  )[0]?.id;

/** One of everything that can be reported, Awa's or her Page's. */
const TARGETS: Record<string, () => Promise<string>> = {
  account: async () => awa.id,
  page: async () => page,
  post: () => publishPost(awa),
  comment: async () => {
    const comment = { post_id: await publishPost(awa), author_account_id: awa.id, body: 'Non' };
    return (await awa.client.from('comments').insert(comment).select('id').single()).data!.id;
  },
  product: async () => {
    const made = await query<{ id: string }>(
      `insert into products (page_id, name) values ($1, 'Savon') returning id`,
      [page],
    );
    return made[0]!.id;
  },
  review: async () => {
    const shop = await makePage(backend, await makePerson(backend));
    const review = { page_id: shop, account_id: awa.id, rating: 1 };
    return (await awa.client.from('reviews').insert(review).select('id').single()).data!.id;
  },
  image_scan: async () => {
    const made = await query<{ id: string }>(
      `with sent as (
         insert into private.uploads (url, account_id, page_id, bytes)
         values ('post-media/' || gen_random_uuid() || '.jpg', $1, $2, 1) returning url)
       insert into image_moderation_scans (url, signal, confidence)
       select url, 'VIOLATION', 0.9 from sent returning id`,
      [awa.id, page],
    );
    return made[0]!.id;
  },
};

it.each(Object.keys(TARGETS))(
  'a decision about a %s reaches whom it came from, and closes its case',
  async (type) => {
    const target = await TARGETS[type]!();
    const ofPage = ['page', 'product', 'image_scan'].includes(type);
    expect(await decide(type, target, 'WARN', { p_severity: 'HIGH' })).toBeUndefined();
    // Sent again by a bad network.
    expect(await decide(type, target, 'WARN', { p_severity: 'HIGH' })).toBeUndefined();
    expect(await suspend(type, target)).toBeUndefined();
    expect(await state()).toEqual(
      ofPage
        ? { status: 'ACTIVE', page: 'SUSPENDED' }
        : { status: 'SUSPENDED', page: 'UNVERIFIED' },
    );
    const decisions = await act(
      backend,
      awa,
      `select action, severity, duration_days, rationale from moderation_decisions order by action`,
    );
    expect(decisions).toEqual([
      { action: 'SUSPEND', severity: null, duration_days: 3, rationale: 'Arnaque' },
      { action: 'WARN', severity: 'HIGH', duration_days: null, rationale: null },
    ]);
    const cases = () => query('select status from moderation_cases where target_id = $1', [target]);
    expect(await cases()).toEqual([{ status: 'RESOLVED' }]);
    expect(await decide(type, target, 'DISMISS', { p_rationale: 'Erreur' })).toBeUndefined();
    expect(await cases()).toEqual([{ status: 'DISMISSED' }]);
    expect(await act(backend, awa, `select from moderation_decisions`)).toHaveLength(2);
  },
);

it.each(['post', 'comment', 'product', 'review'])(
  'removes a %s once, and tells whom it came from',
  async (type) => {
    const target = await TARGETS[type]!();
    expect(await decide(type, target, 'REMOVE_CONTENT')).toBeUndefined();
    // Deleted products stay readable, for the orders that name them.
    const shown = type === 'product' ? 'and deleted_at is null' : '';
    const reader = await makePerson(backend);
    expect(
      await act(backend, reader, `select from ${type}s where id = $1 ${shown}`, [target]),
    ).toEqual([]);
    expect(await decide(type, target, 'REMOVE_CONTENT')).toBe('ERR-MOD-040: ');
    expect(
      await query(
        `select type from notifications where type = 'CONTENT_REMOVED' and $1 in (account_id, recipient_page_id)`,
        [type === 'product' ? page : awa.id],
      ),
    ).toHaveLength(1);
  },
);

it('masks a picture wherever it is shown', async () => {
  const scan = await TARGETS.image_scan!();
  expect(await decide('image_scan', scan, 'REMOVE_CONTENT')).toBeUndefined();
  expect(
    await query(
      `select private.moderation_of(url) as actions from image_moderation_scans where id = $1`,
      [scan],
    ),
  ).toEqual([{ actions: ['MASK'] }]);
});

it('still reaches authors who deleted what was reported', async () => {
  const post = await publishPost(awa);
  expect(await decide('post', post, 'DISMISS')).toBeUndefined();
  await awa.client.rpc('delete_post', { p_post_id: post });
  expect(await suspend('post', post)).toBeUndefined();
  expect((await state())!.status).toBe('SUSPENDED');
});

it('suspends once, and gives a lifted Page its badge back', async () => {
  await query(`update pages set verification_status = 'VERIFIED' where id = $1`, [page]);
  expect(await suspend('page', page)).toBeUndefined();
  expect(await suspend('page', page)).toBe('ERR-MOD-038: ');
  const sanction = await sanctionOf(page);
  expect(await lift(sanction)).toBeUndefined();
  expect(await lift(sanction)).toBeUndefined();
  expect((await state())!.page).toBe('VERIFIED');
  expect(
    await query(
      `select from notifications where recipient_page_id = $1 and type = 'SANCTION_LIFTED'`,
      [page],
    ),
  ).toHaveLength(1);
  // One whose time is up does not stand in the way of the next.
  expect(await suspend('page', page)).toBeUndefined();
  await query(`update sanctions set ends_at = now() where page_id = $1`, [page]);
  expect(await suspend('page', page)).toBeUndefined();
  await query(`select jobs.end_suspensions(now() + interval '4 days')`);
  expect((await state())!.page).toBe('VERIFIED');
});

it('a deletion closes everything of a person for good, ends their suspension, and says why', async () => {
  const post = await publishPost(awa);
  const editor = await makePerson(backend);
  await joinTeam(backend, page, editor, 'EDITOR');
  await query(
    `insert into review_replies (review_id, account_id, body) values ($1, $2, 'Faux !')`,
    [await TARGETS.review!(), awa.id],
  );
  await suspend('account', awa.id);
  expect(await decide('account', awa.id, 'DELETE', { p_rationale: 'Faux' })).toBeUndefined();
  expect((await state())!.status).toBe('DELETED');
  expect(
    await query(
      `select s.type, s.lifted_at is null as stands, d.rationale
       from sanctions s join moderation_decisions d on d.id = s.decision_id
       where $1 = s.account_id or $2 = s.page_id order by s.type, s.page_id`,
      [awa.id, page],
    ),
  ).toEqual([
    { type: 'DELETE', stands: true, rationale: 'Faux' },
    { type: 'DELETE', stands: true, rationale: 'Faux' },
    { type: 'SUSPEND', stands: false, rationale: 'Arnaque' },
  ]);
  expect(await act(backend, editor, 'select from posts where id = $1', [post])).toEqual([]);
  expect(await act(backend, editor, 'select from pages where id = $1', [page])).toEqual([]);
  expect(await act(backend, editor, `select from review_replies where body = 'Faux !'`)).toEqual(
    [],
  );
  expect(await news(awa)).toEqual([]);
  expect(await lift(await sanctionOf(awa.id))).toContain('ERR-MOD-041');
  for (const action of ['DELETE', 'SUSPEND', 'WARN']) {
    const more = { p_duration_days: 1, p_severity: 'LOW' };
    expect(await decide('page', page, action, more)).toBe('ERR-MOD-040: ');
  }
});

it.each(['whom staff delete', 'who has left'])(
  'keeps neither papers nor skin nor health of somebody %s',
  async (how) => {
    const post = await publishPost(awa, 'Promo', {
      ...{ author_account_id: null, author_page_id: page, visibility: 'PUBLIC' },
    });
    const [{ request }] = (await query(
      `with beauty as (
         insert into beauty_profiles (account_id, allergies) values ($1, '{Noix}')
       ), talk as (
         insert into assistant_conversations (account_id, title, context_kind) values ($1, 'Taches', 'NONE')
       ), repeated as (
         insert into admin_notification_automations (name, notification_kind, message, prospection_type, source_page_id,
           source_post_id, source_post_excerpt, target_tab, target_scope, subscription_filter, cycle_minutes)
         values ('Promo', 'PROSPECTION', 'Voici', 'POST', $2, $3, 'Promo', 'PROFILES', 'ALL_MATCHING', 'ALL', 60)
       ) insert into identity_verification_requests (account_id, level) values ($1, 2) returning id as request`,
      [awa.id, page, post],
    )) as [{ request: string }];
    const files = {
      'scanner-media': `${await photoFolderOf(backend, awa.id)}/skin_analysis/face.jpg`,
      'identity-media': `${request}/documents/front`,
    };
    const { storage } = clientOf(backend, backend.serviceKey);
    for (const [bucket, path] of Object.entries(files)) {
      const jpeg = { contentType: 'image/jpeg' };
      expect((await storage.from(bucket).upload(path, Buffer.from('x'), jpeg)).error).toBeNull();
    }
    await query(
      `with analysis as (
         insert into skin_analyses (account_id, zone, storage_path, decision, confidence, quality)
         values ($1, 'FACE', $2, 'ANALYZED', 1, 'GO') returning id)
       insert into skin_analysis_media select id, 0, $2 from analysis`,
      [awa.id, files['scanner-media']],
    );
    await query(`update storage.objects set created_at = now() - interval '2 hours'`);
    const left = async () => {
      for (const name of ['scanner-photos-cleanup', 'unused-photos-cleanup']) {
        const headers = { apikey: backend.serviceKey };
        const call = { method: 'POST', headers, body: '{}' };
        expect((await fetch(`${backend.url}/functions/v1/${name}`, call)).status).toBe(200);
      }
      const [counts] = await query(
        `select (select count(*)::int from storage.objects where name = any ($2)) as files,
           (select count(*)::int from beauty_profiles where account_id = $1) as beauty,
           (select count(*)::int from assistant_conversations where account_id = $1) as talks,
           (select count(*)::int from admin_notification_automations
             where source_page_id = $3 and source_post_excerpt is not null) as excerpts`,
        [awa.id, Object.values(files), page],
      );
      return counts;
    };
    expect(await left()).toEqual({ files: 2, beauty: 1, talks: 1, excerpts: 1 });
    if (how === 'who has left') await query('select private.erase_account($1)', [awa.id]);
    else expect(await decide('account', awa.id, 'DELETE')).toBeUndefined();
    expect(await left()).toEqual({ files: 0, beauty: 0, talks: 0, excerpts: 0 });
  },
);

it('tells the owner of a deleted Page, who has no other way to learn it', async () => {
  expect(await decide('page', page, 'DELETE', { p_rationale: 'Contrefaçons' })).toBeUndefined();
  expect(
    await act(
      backend,
      awa,
      `select n.type, d.rationale from notifications n join moderation_decisions d on d.id::text = n.target_id`,
    ),
  ).toEqual([{ type: 'CONTENT_REMOVED', rationale: 'Contrefaçons' }]);
});

it('refuses what makes no sense, and changes nothing then', async () => {
  const nobody = crypto.randomUUID();
  const post = await publishPost(awa);
  const picture = await TARGETS.image_scan!();
  // Its sender was deleted in the authentication service.
  await query(
    `update private.uploads u set account_id = null, page_id = null
     from image_moderation_scans s where s.url = u.url and s.id = $1`,
    [picture],
  );
  await query('update moderation_cases set page_id = null where target_id = $1', [picture]);
  for (const [type, id, action, more, refusal] of [
    ['post', nobody, 'DISMISS', {}, 'ERR-MOD-031: '],
    ['post', post, 'DELETE', {}, 'ERR-ADMIN-090'],
    ['post', post, 'ERASE', {}, 'ERR-ADMIN-090'],
    ['post', post, 'WARN', {}, 'ERR-ADMIN-090'],
    ['post', post, 'SUSPEND', { p_duration_days: 0 }, 'ERR-ADMIN-090'],
    ['page', page, 'REMOVE_CONTENT', {}, 'ERR-MOD-042: '],
    ['image_scan', picture, 'REMOVE_CONTENT', {}, 'ERR-MOD-031: '],
    ['image_scan', picture, 'DISMISS', {}, undefined],
  ] as const) {
    expect(await decide(type, id, action, more), `${action} ${type}`).toBe(refusal);
  }
  expect(await lift(nobody)).toContain('ERR-MOD-031');
  expect(
    await query(`select from moderation_cases where target_id = any ($1)`, [[post, page]]),
  ).toEqual([]);
});

/** What a customer says of a Page and of somebody's post: a review of the shop and of a product, and comments. */
async function saidOf(shop: string, author: Person): Promise<[type: string, id: string][]> {
  const customer = await makePerson(backend);
  const add = async (table: string, row: object) =>
    (await customer.client.from(table).insert(row).select('id').single().throwOnError()).data.id;
  const product = await TARGETS.product!();
  const ofPage = { author_account_id: null, author_page_id: shop, visibility: 'PUBLIC' };
  const by = { account_id: customer.id, rating: 1 };
  const comment = { author_account_id: customer.id, body: 'Arnaque' };
  return [
    ['review', await add('reviews', { ...by, page_id: shop })],
    ['review', await add('reviews', { ...by, product_id: product })],
    [
      'comment',
      await add('comments', { ...comment, post_id: await publishPost(awa, '!', ofPage) }),
    ],
    ['comment', await add('comments', { ...comment, post_id: await publishPost(author) })],
  ];
}

it('keeps staff out of cases about themselves and the Pages they work for', async () => {
  await joinTeam(backend, page, moderator, 'EDITOR');
  const scan = await TARGETS.image_scan!();
  const other = await makeStaff(backend, 'MODERATOR');
  for (const [type, id] of [
    ['post', await publishPost(moderator)],
    ['page', page],
  ] as const) {
    expect(await decide(type, id, 'DISMISS')).toBe('ERR-ADMIN-071');
    expect(await decide(type, id, 'DISMISS', {}, other)).toBeUndefined();
  }
  const restored = await moderator.client.rpc('admin_restore_image_media', { p_scan_id: scan });
  expect(restored.error?.message).toContain('ERR-ADMIN-071');
  for (const [type, id] of await saidOf(page, moderator)) {
    expect(await decide(type, id, 'REMOVE_CONTENT'), type).toBe('ERR-ADMIN-071');
    expect(await decide(type, id, 'REMOVE_CONTENT', {}, other)).toBeUndefined();
  }
  await suspend('page', page, other);
  expect(await lift(await sanctionOf(page))).toContain('ERR-ADMIN-071');
  expect((await state())!.page).toBe('SUSPENDED');
});

it.each([
  ['a person who reviewed their shop', 'account', 'person'],
  ['a Page of such a person', 'page', 'person'],
  ['a Page that reviewed their product', 'page', 'Page'],
  ['the owner of such a Page', 'account', 'Page'],
])('has other staff close %s', async (_, type, critic) => {
  const shop = await makePage(backend, await makePerson(backend));
  await joinTeam(backend, shop, moderator, 'VIEWER');
  await query(
    critic === 'person'
      ? 'insert into reviews (page_id, account_id, rating) values ($1, $2, 1)'
      : `with product as (insert into products (page_id, name) values ($1, 'Savon') returning id)
         insert into reviews (product_id, author_page_id, rating, body) select id, $2, 1, 'Non' from product`,
    [shop, critic === 'person' ? awa.id : page],
  );
  const target = type === 'page' ? page : awa.id;
  expect(await decide(type, target, 'DELETE')).toBe('ERR-ADMIN-077');
  // Nor do they suspend them for years, whatever it is for.
  const post = await publishPost(
    awa,
    'Un autre sujet',
    type === 'page' ? { author_account_id: null, author_page_id: page, visibility: 'PUBLIC' } : {},
  );
  expect(await suspend('post', post)).toBe('ERR-ADMIN-077');
  // Where all staff are on its team, those who manage roles still can.
  const founder = await makeStaff(backend);
  await joinTeam(backend, shop, founder, 'ADMIN');
  expect(await suspend('post', post, founder)).toBeUndefined();
  const other = await makeStaff(backend, 'MODERATOR');
  expect(await decide(type, target, 'DELETE', {}, other)).toBeUndefined();
});

it('decides an open case once, though its answer was lost or somebody else was faster', async () => {
  const post = await publishPost(awa);
  const warn = (by?: Person) =>
    decide('post', post, 'WARN', { p_severity: 'LOW', p_if_open: true }, by);
  expect(await warn()).toBeUndefined();
  expect(await warn()).toBeUndefined();
  expect(await warn(await makeStaff(backend))).toBe('ERR-MOD-044: ');
  expect(await news(awa)).toEqual(['WARNING']);
  // Outside of a case only what is the same to the letter counts as a repetition.
  for (const p_rationale of ['Ton', 'Ton ', 'Insultes'])
    expect(
      await decide('account', awa.id, 'WARN', { p_severity: 'LOW', p_rationale }),
    ).toBeUndefined();
  expect(await news(awa)).toHaveLength(3);
});

it('lets nobody judge themselves, or those who manage the roles without being one of them', async () => {
  const admin = await makeStaff(backend);
  const own = await publishPost(moderator);
  expect(await suspend('account', moderator.id)).toBe('ERR-MOD-037: ');
  expect(await suspend('post', own)).toBe('ERR-MOD-037: ');
  expect(await suspend('account', admin.id)).toBe('ERR-ADMIN-076');
  await giveRole(backend, awa);
  expect(await suspend('account', awa.id, admin)).toBeUndefined();
  // It would give back the role.
  expect(await lift(await sanctionOf(awa.id))).toContain('ERR-ADMIN-076');
  expect((await state())!.status).toBe('SUSPENDED');
  // Of the two who could manage the roles, the suspended one does not count.
  await query(
    `delete from admin_role_assignments where role_code = 'SUPER_ADMIN' and account_id <> all ($1)`,
    [[admin.id, awa.id]],
  );
  const revoked = act(
    backend,
    admin,
    `delete from admin_role_assignments where account_id = $1`,
    [admin.id],
    {
      aal: 'aal2',
    },
  );
  await expect(revoked).rejects.toThrow('ERR-ADMIN-072');
});

describe('an appeal', () => {
  const appeal = async (decision: unknown, person = awa) => {
    const [made] = await query<{ id: string }>(
      `insert into ai_appeals (decision_id, account_id, argument) values ($1, $2, 'Je ne suis pas d’accord.')
       returning id`,
      [decision, person.id],
    );
    return made!.id;
  };
  const lastDecision = async () =>
    (await query('select id from moderation_decisions order by created_at desc limit 1'))[0]!.id;
  const rule = async (id: string, p_outcome: string, by = lead) =>
    (await by.client.rpc('admin_resolve_appeal', { p_appeal_id: id, p_outcome })).error?.message;
  let lead: Person;
  beforeAll(async () => {
    lead = await makeStaff(backend, 'MODERATION_LEAD');
  });

  it('that is accepted frees whom the decision closed, and is decided once', async () => {
    await suspend('post', await publishPost(awa));
    const id = await appeal(await lastDecision());
    expect(await rule(id, 'ACCEPTED', moderator)).toContain('ERR-ADMIN-070');
    expect(await rule(id, 'MAYBE')).toContain('ERR-ADMIN-090');
    expect(await rule(id, 'ACCEPTED')).toBeUndefined();
    expect((await state())!.status).toBe('ACTIVE');
    expect(await rule(id, 'ACCEPTED')).toBeUndefined();
    expect(await rule(id, 'REJECTED')).toContain('ERR-MOD-043');
    expect(await rule(id, 'ACCEPTED', await makeStaff(backend))).toContain('ERR-MOD-043');
    expect(
      await query('select status, outcome, reviewed_by from ai_appeals where id = $1', [id]),
    ).toEqual([{ status: 'RESOLVED', outcome: 'ACCEPTED', reviewed_by: lead.id }]);
  });

  it('leaves a suspension that another decision imposed', async () => {
    await decide('account', awa.id, 'WARN', { p_severity: 'LOW' });
    const warning = await appeal(await lastDecision());
    await suspend('account', awa.id);
    expect(await rule(warning, 'ACCEPTED')).toBeUndefined();
    const suspension = await appeal(await lastDecision());
    expect(await rule(suspension, 'REJECTED')).toBeUndefined();
    expect((await state())!.status).toBe('SUSPENDED');
  });

  it('stays open where the decision cannot be undone', async () => {
    await decide('account', awa.id, 'DELETE');
    const id = await appeal(await lastDecision());
    expect(await rule(id, 'ACCEPTED')).toContain('ERR-MOD-041');
    expect(await query('select status from ai_appeals where id = $1', [id])).toEqual([
      { status: 'PENDING' },
    ]);
  });

  it.each(['post', 'comment', 'product', 'review', 'image_scan'])(
    'that is accepted brings back the %s that the decision removed, and nothing else',
    async (type) => {
      const target = await TARGETS[type]!();
      const removal = async () => {
        expect(await decide(type, target, 'REMOVE_CONTENT')).toBeUndefined();
        return lastDecision();
      };
      const isShown = async () =>
        (
          await query(
            {
              product: 'select from products where id = $1 and deleted_at is null',
              image_scan: `select from image_moderation_scans
                where id = $1 and coalesce(private.moderation_of(url), '{}') = '{}'`,
            }[type] ?? `select from ${type}s where id = $1 and status = 'PUBLISHED'`,
            [target],
          )
        ).length > 0;
      const accept = async (id: string) =>
        (
          await lead.client.rpc('admin_resolve_appeal', {
            p_appeal_id: id,
            p_outcome: 'ACCEPTED',
          })
        ).data;
      const first = await removal();
      const late = await appeal(first, await makePerson(backend));
      expect(await accept(await appeal(first))).toEqual(expect.any(String));
      expect(await isShown()).toBe(true);
      // Removed once more, for another reason.
      const second = await removal();
      await accept(late);
      expect(await isShown()).toBe(false);
      // Nothing of those who were deleted since comes back.
      await decide('account', awa.id, 'DELETE');
      expect(await accept(await appeal(second))).toBeNull();
      expect(await isShown()).toBe(false);
    },
  );

  it('gives a product back what it said and showed, which nobody read meanwhile', async () => {
    const product = await TARGETS.product!();
    await query(
      `with photo as (insert into product_media (product_id, url) values ($1, 'product-media/karite.jpg')),
         variant as (insert into product_variants (product_id, label) values ($1, '50 ml')),
         formula as (insert into product_ingredients (product_id, suggested_name, position) values ($1, 'Karité', 0)),
         gamme as (insert into product_ranges (page_id, name) select page_id, 'Mains' from products where id = $1 returning id),
         place as (insert into product_range_items select id, $1, 3 from gamme)
       update products set description = 'Doux', how_to_use = 'Le soir' where id = $1`,
      [product],
    );
    const reader = await makePerson(backend);
    const read = async () => {
      const sql = `select name, description, how_to_use, m.id as photo, v.label, i.suggested_name, r.position
        from products p left join product_media m on m.product_id = p.id
          left join product_variants v on v.product_id = p.id left join product_ingredients i on i.product_id = p.id
          left join product_range_items r on r.product_id = p.id
        where p.id = $1`;
      return Object.values((await act(backend, reader, sql, [product]))[0]!);
    };
    const whole = await read();
    expect(whole).not.toContain(null);
    for (const _ of [1, 2]) {
      expect(await decide('product', product, 'REMOVE_CONTENT')).toBeUndefined();
      const decision = await lastDecision();
      // Orders still name it. Its shop can neither write something else there nor delete the way back.
      expect(await read()).toEqual(['Savon', null, null, null, null, null, null]);
      const rewrite = act(backend, awa, `update products set name = 'Autre' where id = $1`, [
        product,
      ]);
      await expect(rewrite).rejects.toThrow('row-level security');
      for (const change of [
        `set_product_photos($1, '{}', '{product-media/karite.jpg}')`,
        `change_composition($1, '{}', '[{"suggested_name": "Coco"}]')`,
      ]) {
        const changing = act(backend, awa, `select ${change}`, [product]);
        await expect(changing).rejects.toThrow('ERR-CATALOG-007');
      }
      await act(backend, awa, 'select delete_product($1)', [product]);
      expect(await rule(await appeal(decision), 'ACCEPTED')).toBeUndefined();
      expect(await read()).toEqual(whole);
    }
    await decide('product', product, 'REMOVE_CONTENT');
    await act(backend, awa, 'select delete_page($1)', [page]);
    const kept = 'select from private.withheld_products where product_id = $1';
    expect(await query(kept, [product])).toEqual([]);
  });

  it('shows its author the answer, but not who gave it', async () => {
    await decide('account', awa.id, 'WARN', { p_severity: 'LOW' });
    expect(await rule(await appeal(await lastDecision()), 'REJECTED')).toBeUndefined();
    expect(await act(backend, awa, 'select outcome from ai_appeals')).toEqual([
      { outcome: 'REJECTED' },
    ]);
    await expect(act(backend, awa, 'select reviewed_by from ai_appeals')).rejects.toThrow('denied');
  });

  it.each(['ACCEPTED', 'REJECTED'])('tells its author once that it was %s', async (outcome) => {
    await decide('account', awa.id, 'WARN', { p_severity: 'LOW' });
    const decision = await lastDecision();
    const id = await appeal(decision);
    await rule(id, outcome);
    await rule(id, outcome);
    expect(
      await act(
        backend,
        awa,
        `select type, target_id, actor_account_id from notifications where type like 'APPEAL_%'`,
      ),
    ).toEqual([{ type: `APPEAL_${outcome}`, target_id: decision, actor_account_id: null }]);
  });

  it('is answered to those of a Page’s team who can still read it', async () => {
    const [editor, former] = [await makePerson(backend), await makePerson(backend)];
    for (const person of [editor, former]) await joinTeam(backend, page, person, 'EDITOR');
    await decide('page', page, 'WARN', { p_severity: 'LOW' });
    const decision = await lastDecision();
    const appeals = [];
    for (const person of [awa, editor, former]) appeals.push(await appeal(decision, person));
    await query('delete from page_members where account_id = $1', [former.id]);
    for (const id of appeals) expect(await rule(id, 'REJECTED')).toBeUndefined();
    expect([await news(awa), await news(editor), await news(former)]).toEqual([
      ...[
        ['WARNING', 'APPEAL_REJECTED'],
        ['WARNING', 'APPEAL_REJECTED'],
      ],
      [],
    ]);
  });

  it('is not for its author to decide, nor for whom the removed content spoke of', async () => {
    await decide('account', lead.id, 'WARN', { p_severity: 'LOW' });
    expect(await rule(await appeal(await lastDecision(), lead), 'ACCEPTED')).toContain(
      'ERR-ADMIN-071',
    );
    await joinTeam(backend, page, lead, 'VIEWER');
    for (const [type, id] of await saidOf(page, lead)) {
      await decide(type, id, 'REMOVE_CONTENT');
      const contested = await appeal(await lastDecision());
      expect(await rule(contested, 'REJECTED'), type).toContain('ERR-ADMIN-071');
      expect(await rule(contested, 'REJECTED', await makeStaff(backend))).toBeUndefined();
    }
  });

  it('frees nobody with a role in the console but by who manages the roles', async () => {
    const admin = await makeStaff(backend);
    await giveRole(backend, awa, 'MODERATOR');
    await suspend('account', awa.id, admin);
    const id = await appeal(await lastDecision());
    expect(await rule(id, 'ACCEPTED')).toContain('ERR-ADMIN-076');
    expect((await state())!.status).toBe('SUSPENDED');
    expect(await rule(id, 'ACCEPTED', admin)).toBeUndefined();
    expect((await state())!.status).toBe('ACTIVE');
  });
});

it('gives a picture back that was masked by mistake', async () => {
  const scan = await TARGETS.image_scan!();
  const [opened] = await query(
    'select priority, page_id from moderation_cases where target_id = $1',
    [scan],
  );
  expect(opened).toEqual({ priority: 3, page_id: page });
  const [{ url }] = (await query('select url from image_moderation_scans where id = $1', [
    scan,
  ])) as [{ url: string }];
  const post = await publishPost(awa, 'Avant, après', { type: 'IMAGE' });
  await query(
    `insert into post_media (post_id, url, position, moderation_action) values ($1, $2, 0, '{MASK}')`,
    [post, url],
  );
  const read = async () =>
    (await moderator.client.rpc('admin_get_image_moderation_scan', { p_scan_id: scan })).data?.[0];
  const shown = { url, target_type: 'post', target_id: post };
  expect(await read()).toMatchObject({ ...shown, already_restored: false });
  for (const _ of [1, 2]) {
    const restored = await moderator.client.rpc('admin_restore_image_media', { p_scan_id: scan });
    expect(restored.error).toBeNull();
  }
  expect(await read()).toMatchObject({ ...shown, already_restored: true });
  expect(await query('select moderation_action from post_media where url = $1', [url])).toEqual([
    { moderation_action: [] },
  ]);
  expect(
    await query(
      `select c.status, count(*)::int from moderation_cases c join moderation_decisions d on d.case_id = c.id
       where target_id = $1 group by 1`,
      [scan],
    ),
  ).toEqual([{ status: 'RESOLVED', count: 1 }]);

  // "Laisser masqué", by somebody who thinks otherwise; also after the same file was restored elsewhere.
  for (const _ of [1, 2]) {
    expect(await decide('image_scan', scan, 'DISMISS')).toBeUndefined();
    expect(await read()).toMatchObject({ already_restored: false });
    expect(await query('select moderation_action from post_media where url = $1', [url])).toEqual([
      { moderation_action: ['MASK'] },
    ]);
    await query(`select private.moderate_picture($1, '{}')`, [url]);
  }
});

it('shows staff what a case is about, also once it was removed', async () => {
  for (const [type, body] of Object.entries({
    post: 'Bonjour',
    comment: 'Non',
    review: null,
    product: undefined,
  })) {
    const id = await TARGETS[type]!();
    const read = async () =>
      (await moderator.client.rpc(`admin_get_${type}`, { [`p_${type}_id`]: id })).data?.[0];
    const { body: text, is_removed } = await read();
    expect({ type, text, is_removed }).toEqual({ type, text: body, is_removed: false });
    await decide(type, id, 'REMOVE_CONTENT');
    expect((await read()).is_removed).toBe(true);
  }
});

it('lists whom staff deleted and who tries to come back, but not who left', async () => {
  const gone = await makePerson(backend);
  await query(`select private.erase_account($1)`, [gone.id]);
  await query(`update accounts set declared_phone = '+242060000000' where id = $1`, [awa.id]);
  await decide('account', awa.id, 'DELETE', { p_rationale: 'Faux' });
  const guess = (valid: boolean) =>
    query('select hook_password_verification_attempt($1)', [{ user_id: awa.id, valid }]);
  await guess(false);
  await guess(true);
  await query('update auth.users set last_sign_in_at = now() where id = $1', [awa.id]);
  const list = async (name: string) => (await moderator.client.rpc(name)).data as { id: string }[];
  const accounts = await list('admin_get_deleted_accounts');
  expect(accounts.find(({ id }) => id === awa.id)).toMatchObject({
    ...{ rationale: 'Faux', phone: '+242060000000', connection_attempts: 2 },
  });
  expect(accounts.map(({ id }) => id)).not.toContain(gone.id);
  expect((await list('admin_get_deleted_pages')).find(({ id }) => id === page)).toMatchObject({
    ...{ rationale: 'Faux', owner_name: 'Personne' },
  });
});
