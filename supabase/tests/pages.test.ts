import { beforeEach, describe, expect, it } from 'vitest';
import { makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let owner: Person;
let editor: Person;
let viewer: Person;
let stranger: Person;
let page: string;

beforeEach(async () => {
  [owner, editor, viewer, stranger] = (await Promise.all(
    Array.from({ length: 4 }, () => makePerson(backend)),
  )) as [Person, Person, Person, Person];
  page = await makePage(backend, owner, { tier: 'PRO' });
  await backend.db.query(
    `insert into page_members (page_id, account_id, role, accepted_at)
     values ($1, $2, 'EDITOR', now()), ($1, $3, 'VIEWER', now()), ($1, $4, 'ADMIN', null)`,
    [page, editor.id, viewer.id, stranger.id],
  );
});

const describePage = (person: Person) =>
  act(
    backend,
    person,
    `update pages set description = 'Karité pur' where id = $1 returning description`,
    [page],
  );

describe('changing a Page', () => {
  it('is for its editors, and a refusal is an error', async () => {
    expect(await describePage(editor)).toEqual([{ description: 'Karité pur' }]);
    await expect(describePage(viewer)).rejects.toThrow('row-level security');
    // Invited as an admin, but the invitation is still open.
    await expect(describePage(stranger)).rejects.toThrow('row-level security');
  });

  it('merges what two of the team change of its address and tags', async () => {
    const save = (by: Person, p_change: object, p_known: object) =>
      by.client.rpc('update_page', { p_page_id: page, p_change, p_known });
    const address = { street: 'Rue 1', city: 'Pointe-Noire', country: 'Congo' };
    const start = { address, beauty_tags: ['Karité'] };
    await save(owner, start, { address: {} });
    await save(
      editor,
      { address: { ...address, city: 'Dolisie' }, beauty_tags: ['Karité', 'Bio'] },
      start,
    );
    const late = { address: { ...address, street: 'Rue 2' }, beauty_tags: ['Locks'] };
    expect((await save(owner, late, start)).error).toBeNull();
    const { data } = await owner.client.from('pages').select('address, beauty_tags').eq('id', page);
    expect(data).toEqual([
      { address: { ...address, street: 'Rue 2', city: 'Dolisie' }, beauty_tags: ['Locks', 'Bio'] },
    ]);
    expect((await save(viewer, { name: 'Volée' }, {})).error?.code).toBe('42501');
  });

  it('ends with the suspension of the person or the Page', async () => {
    await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [editor.id]);
    await expect(describePage(editor)).rejects.toThrow('row-level security');
    await backend.db.query(`update pages set verification_status = 'SUSPENDED' where id = $1`, [
      page,
    ]);
    await expect(describePage(owner)).rejects.toThrow('row-level security');
  });

  it.each(['handle', 'category', 'subscription_tier', 'verification_status'])(
    'never touches %s',
    async (column) => {
      await expect(act(backend, owner, `update pages set ${column} = 'BRAND'`)).rejects.toThrow(
        'permission denied',
      );
    },
  );

  it('keeps the name of a verified Page for that Page', async () => {
    await backend.db.query(
      `update pages set name = 'Éclat Doré', verification_status = 'VERIFIED' where id = $1`,
      [await makePage(backend, stranger)],
    );
    await expect(
      act(backend, owner, `update pages set name = 'eclat dore' where id = $1`, [page]),
    ).rejects.toThrow('ERR-PAGES-005');
  });
});

it('tells its number to its team alone, which changes it', async () => {
  const numberFor = (person: Person) => person.client.rpc('get_page_phone', { p_page_id: page });
  const change = { p_page_id: page, p_change: { phone: '06 612 34 56' }, p_known: {} };
  expect((await viewer.client.rpc('update_page', change)).error?.code).toBe('42501');
  expect((await editor.client.rpc('update_page', change)).error).toBeNull();
  expect((await numberFor(viewer)).data).toBe('06 612 34 56');
  expect((await numberFor(stranger)).error?.code).toBe('42501');
  for (const reading of ['select phone from pages', `select 1 from pages where phone like '06%'`]) {
    await expect(act(backend, stranger, reading)).rejects.toThrow('permission denied');
  }
});

it('stores of an address three short texts, whatever is sent', async () => {
  const move = async (address: unknown) =>
    (
      await act(backend, owner, `update pages set address = $2 where id = $1 returning address`, [
        page,
        JSON.stringify(address),
      ])
    )[0]!.address;
  expect(await move({ city: ' Pointe-Noire ', street: { no: 1 }, more: 'x' })).toEqual({
    ...{ street: '{"no": 1}', city: 'Pointe-Noire', country: null },
  });
  expect(await move({ city: ' ' })).toBeNull();
  await expect(move({ street: 'x'.repeat(2000) })).rejects.toThrow('address');
});

it('takes pictures from our own storage only', async () => {
  const change = (url: string) =>
    act(backend, owner, `update pages set avatar_url = $2 where id = $1`, [page, url]);
  await change('profile-media/a.jpg');
  for (const url of [
    'https://evil.example/a.jpg',
    'profile-media/./a.jpg',
    'profile-media/%2e/a.jpg',
  ])
    await expect(change(url), url).rejects.toThrow();
});

describe('acting as a Page', () => {
  const write = (person: Person) =>
    act(
      backend,
      person,
      `insert into posts (author_page_id, type, body, visibility) values ($1, 'TEXT', 'Promo', 'PUBLIC')`,
      [page],
    );

  it('takes more than the role of somebody who looks on', async () => {
    await write(editor);
    await expect(write(viewer)).rejects.toThrow('row-level security');
    const [{ id }] = (await act<{ id: string }>(
      backend,
      viewer,
      `select id from posts where author_page_id = $1`,
      [page],
    )) as [{ id: string }];
    await expect(act(backend, viewer, `select delete_post($1)`, [id])).rejects.toThrow(
      'permission denied',
    );
    const block = `insert into blocks (blocker_page_id, blocked_account_id) values ($1, $2)`;
    await expect(act(backend, viewer, block, [page, stranger.id])).rejects.toThrow(
      'row-level security',
    );
    await act(backend, editor, block, [page, stranger.id]);
    expect(await act(backend, viewer, `delete from blocks returning 1`)).toEqual([]);
    expect(await act(backend, editor, `delete from blocks returning 1`)).toHaveLength(1);
  });

  it('is over, and its posts are gone for others, when the Page is deleted or hidden', async () => {
    await write(editor);
    const readers = async () => {
      const seen: string[] = [];
      for (const [name, person] of Object.entries({ viewer, stranger })) {
        const inFeed = await act(
          backend,
          person,
          `select from get_feed() where author_page_id = $1`,
          [page],
        );
        const byAddress = await act(
          backend,
          person,
          `select from posts where author_page_id = $1`,
          [page],
        );
        expect(inFeed.length).toBe(byAddress.length);
        if (inFeed.length > 0) seen.push(name);
      }
      return seen;
    };
    expect(await readers()).toEqual(['viewer', 'stranger']);
    // Two older Pages fill the free plan's allowance.
    for (const older of [await makePage(backend, owner), await makePage(backend, owner)]) {
      await backend.db.query(
        `update page_members set accepted_at = now() - interval '1 year' where page_id = $1`,
        [older],
      );
    }
    expect(await readers()).toEqual(['viewer']);
    await backend.db.query(`update pages set deleted_at = now() where id = $1`, [page]);
    expect(await readers()).toEqual([]);
  });
});

describe('removing a member', () => {
  const remove = (by: Person, member: Person) =>
    act(
      backend,
      by,
      `delete from page_members where page_id = $1 and account_id = $2 returning role`,
      [page, member.id],
    );

  it('is for the owner and admins, and never hits the owner', async () => {
    await expect(remove(editor, viewer)).rejects.toThrow('permission denied');
    expect(await remove(owner, viewer)).toEqual([{ role: 'VIEWER' }]);
    await expect(remove(owner, owner)).rejects.toThrow('permission denied');
    // The owner's account may still be erased, and the Page with it.
    await backend.db.query(`delete from auth.users where id = $1`, [owner.id]);
    expect((await backend.db.query(`select from pages where id = $1`, [page])).rows).toEqual([]);
  });
});

it('hides the newest Pages beyond the plan’s allowance, at once', async () => {
  const second = await makePage(backend, owner);
  const third = await makePage(backend, owner);
  const visible = async () => {
    const rows = await act<{ page_id: string; visible: boolean }>(
      backend,
      stranger,
      `select * from get_pages_quota_status($1)`,
      [[page, second, third]],
    );
    return [page, second, third].map((id) => rows.find((row) => row.page_id === id)!.visible);
  };
  expect(await visible()).toEqual([true, true, false]);
  const quota = () => act(backend, owner, `select * from get_page_creation_quota()`);
  const limits = { used_count: 3, premium_page_limit: 10 };
  expect(await quota()).toEqual([{ ...limits, page_limit: 2, is_premium: false }]);
  await expect(
    act(backend, owner, `update pages set description = 'x' where id = $1`, [third]),
  ).rejects.toThrow('row-level security');
  await backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    owner.id,
  ]);
  expect(await visible()).toEqual([true, true, true]);
  expect(await quota()).toEqual([{ ...limits, page_limit: 10, is_premium: true }]);
});

it('a deleted Page leaves no skin behind, whoever had a code for it', async () => {
  const one = async (sql: string, params: unknown[]) =>
    (await backend.db.query<{ id: string }>(sql, params)).rows[0]!.id;
  const analysis = await one(
    `insert into skin_analyses (page_id, zone, storage_path, decision, confidence, quality, report)
     values ($1, 'FACE', 'a.jpg', 'ANALYZED', 1, 'GO', '{}') returning id`,
    [page],
  );
  const scan = await one(
    `insert into product_authenticity_scans
       (page_id, storage_path, decision, confidence, verification_tier, quality)
     values ($1, 'b.jpg', 'AUTHENTIC', 1, 'N1', 'GO') returning id`,
    [page],
  );
  const run = await one(
    `insert into scanner_runs (action, quality, page_id, started_by, photos)
     values ('SKIN_ANALYSIS', 'GO', $1, $2, '{c.jpg}') returning id`,
    [page, owner.id],
  );
  await backend.db.query(
    `insert into assistant_conversations (page_id, title, context_kind) values ($1, 'Taches', 'NONE')`,
    [page],
  );
  const shop = await makePage(backend, stranger);
  const share = async (kind: string, id: string) => {
    const [{ code }] = (await act<{ code: string }>(
      backend,
      owner,
      `select code from create_scan_share($1, $2, true, 30, true)`,
      [kind, id],
    )) as [{ code: string }];
    return async () => {
      const consult = `select consult_scan_share($1, $2) ->> 'status' as status`;
      return (await act(backend, stranger, consult, [code, shop]))[0]!.status;
    };
  };
  const opened = [
    await share('SKIN_ANALYSIS', analysis),
    await share('PRODUCT_AUTHENTICITY', scan),
  ] as const;
  expect([await opened[0](), await opened[1]()]).toEqual(['OK', 'OK']);
  await act(backend, owner, 'select delete_page($1)', [page]);
  expect([await opened[0](), await opened[1]()]).toEqual(['UNAVAILABLE', 'UNAVAILABLE']);
  await expect(
    backend.db.query(`select save_skin_analysis($1, '{}', true)`, [run]),
  ).rejects.toThrow('ERR-SCANNER-050');
  const { rows } = await backend.db.query(
    'select from assistant_conversations where page_id = $1',
    [page],
  );
  expect(rows).toEqual([]);
});
