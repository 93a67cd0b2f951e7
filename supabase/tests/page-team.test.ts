import { beforeEach, describe, expect, it } from 'vitest';
import { joinTeam, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let owner: Person;
let friend: Person;

beforeEach(async () => {
  owner = await makePerson(backend);
  friend = await makePerson(backend);
});

const handle = () => `p${crypto.randomUUID().replaceAll('-', '').slice(0, 20)}`;
const create = (person: Person, name: string, wanted: string) =>
  act<{ id: string }>(backend, person, `select id from create_page($1, $2, 'BOUTIQUE')`, [
    name,
    wanted,
  ]);

describe('creating a Page', () => {
  it('makes its creator the owner, and one Page of a call that is sent twice', async () => {
    const wanted = handle();
    const [page] = await create(owner, 'Chez Nadège', wanted.toUpperCase());
    expect(await create(owner, 'Chez Nadège', wanted)).toEqual([page]);
    expect(await act(backend, owner, 'select role from page_members')).toEqual([{ role: 'OWNER' }]);
    await expect(create(friend, 'Chez Nadège', wanted)).rejects.toThrow('duplicate key');
  });

  it.each([
    ['another kind', `p_category => 'MARQUE'`],
    ['another number', `p_category => 'BOUTIQUE', p_phone => '066123456'`],
    ['another place', `p_category => 'BOUTIQUE', p_address => '{"city": "Dolisie"}'`],
  ])('takes the name and handle with %s for another Page', async (_, rest) => {
    const wanted = handle();
    const call = (values: string) =>
      act(backend, owner, `select id from create_page('Chez Nadège', $1, ${values})`, [wanted]);
    const first = `p_category => 'BOUTIQUE', p_address => '{"city": " Brazzaville "}', p_email => ''`;
    expect(await call(first)).toEqual(await call(first));
    await expect(call(rest)).rejects.toThrow('duplicate key');
  });

  it('stops at what the plan allows', async () => {
    for (const name of ['Une', 'Deux']) await create(owner, name, handle());
    await expect(create(owner, 'Trois', handle())).rejects.toThrow('ERR-PAGES-040');
    await backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
      owner.id,
    ]);
    await create(owner, 'Trois', handle());
  });

  it('does not let one person use up the handles', async () => {
    const createAndDelete = async () => {
      const [page] = await create(owner, 'Chez Nadège', handle());
      await act(backend, owner, 'select delete_page($1)', [page!.id]);
    };
    for (let n = 0; n < 20; n++) await createAndDelete();
    await expect(createAndDelete()).rejects.toThrow('ERR-RATE-001');
  });

  it('keeps protected names for their brands, whole names alone', async () => {
    await backend.db.query(`insert into reserved_name_terms (term) values ('Éclat Doré')`);
    await expect(create(owner, 'ECLAT-DORE', handle())).rejects.toThrow('ERR-PAGES-073');
    await expect(create(owner, 'Chez moi', 'eclat.dore')).rejects.toThrow('ERR-PAGES-074');
    await create(owner, 'Éclat Doré de Nadège', 'eclat.dore.nadege');
    const status = (wanted: string, person = friend) =>
      act(backend, person, `select check_page_handle_available($1) ->> 'status' as status`, [
        wanted,
      ]);
    expect(await status('eclat_dore')).toEqual([{ status: 'RESERVED' }]);
    expect(await status('eclat.dore.nadege')).toEqual([{ status: 'TAKEN' }]);
    // Its creator may not have got the answer, and tries again.
    expect(await status('eclat.dore.nadege', owner)).toEqual([{ status: 'AVAILABLE' }]);
    expect(await status(handle())).toEqual([{ status: 'AVAILABLE' }]);
  });
});

it('deleting a Page is for its owner, and takes along what it showed', async () => {
  const page = await makePage(backend, owner);
  await joinTeam(backend, page, friend, 'ADMIN');
  await act(
    backend,
    owner,
    `insert into posts (author_page_id, type, body, visibility) values ($1, 'TEXT', 'Ouvert', 'PUBLIC')`,
    [page],
  );
  const remove = (person: Person) => act(backend, person, 'select delete_page($1)', [page]);
  await expect(remove(friend)).rejects.toThrow('permission denied');
  await remove(owner);
  await remove(owner);
  const left = await act(
    backend,
    friend,
    `select id from pages where id = $1 union all select id from posts where author_page_id = $1
     union all select page_id from page_members where page_id = $1`,
    [page],
  );
  expect(left).toEqual([]);
});

it('a deleted Page says nothing any more, and only the stars that it gave still count', async () => {
  const page = await makePage(backend, owner);
  const shop = await makePage(backend, friend);
  await backend.db.query(
    `with told as (insert into page_settings (page_id, boutique_description) values ($1, 'Secret')),
       placed as (update pages set address = '{"street": "Secret"}' where id = $1),
       product as (
         insert into products (page_id, name, description, how_to_use) values ($1, 'Savon', 'Secret', 'Secret')
         returning id),
       variant as (insert into product_variants (product_id, label) select id, 'Secret' from product),
       formula as (
         insert into product_ingredients (product_id, suggested_name, position) select id, 'Secret', 0 from product),
       review as (
         insert into reviews (page_id, author_page_id, rating, body) values ($2, $1, 2, 'Secret') returning id)
     insert into review_replies (review_id, author_page_id, body) select id, $1, 'Secret' from review`,
    [page, shop],
  );
  const heard = async () => {
    const [row] = await act(
      backend,
      friend,
      `select (select count(*)::int from (
           select address::text as said from pages union all select t::text from page_settings t
           union all select t::text from products t union all select t::text from product_variants t
           union all select t::text from product_ingredients t union all select t::text from reviews t
           union all select t::text from review_replies t union all select preview_cart_order($1)::text) all_rows
         where said like '%Secret%') as secrets,
         (select average::int from get_shop_rating($2)) as stars`,
      [page, shop],
    );
    return row;
  };
  expect(await heard()).toEqual({ secrets: 8, stars: 2 });
  await act(backend, owner, 'select delete_page($1)', [page]);
  expect(await heard()).toEqual({ secrets: 0, stars: 2 });
});

describe('a team', () => {
  let page: string;
  beforeEach(async () => {
    page = await makePage(backend, owner, { tier: 'PRO' });
  });
  const invite = (by: Person, person: Person, role = 'MODERATOR') =>
    act(backend, by, 'select invite_page_member($1, $2, $3)', [page, person.id, role]);
  const answer = (person: Person, what: 'accept' | 'decline') =>
    act(backend, person, `select ${what}_page_invitation($1)`, [page]);
  const mayAct = async (person: Person) =>
    (await act(backend, person, 'select private.may_act_as($1) as may', [page]))[0]!.may;

  it('grows by invitations that are accepted', async () => {
    await invite(owner, friend);
    expect(await mayAct(friend)).toBe(false);
    await expect(invite(owner, friend)).rejects.toThrow('ERR-PAGES-043');
    await answer(friend, 'accept');
    await answer(friend, 'accept');
    expect(await mayAct(friend)).toBe(true);
    expect(
      await act(backend, friend, 'select type, target_type from notifications'),
    ).toContainEqual({ type: 'PAGE_INVITE', target_type: 'page_invite' });
    // A moderator invites nobody, and nobody becomes an owner by invitation.
    const other = await makePerson(backend);
    await expect(invite(friend, other)).rejects.toThrow('permission denied');
    await expect(invite(owner, other, 'OWNER')).rejects.toThrow('permission denied');
    await expect(answer(other, 'accept')).rejects.toThrow('ERR-PAGES-044');
  });

  it('does not pester people with the same invitation', async () => {
    for (let n = 0; n < 3; n++) {
      await invite(owner, friend);
      await answer(friend, 'decline');
    }
    const news = await act(backend, friend, 'select type from notifications');
    expect(news).toEqual([{ type: 'PAGE_INVITE' }]);
  });

  it('has as many seats as its plan pays for, open invitations included', async () => {
    const people: Person[] = [];
    for (let n = 0; n < 4; n++) {
      people.push(await makePerson(backend));
      await invite(owner, people[n]!);
    }
    await expect(invite(owner, friend)).rejects.toThrow('ERR-PAGES-066');
    await answer(people[3]!, 'accept');
    await answer(people[0]!, 'accept');
    expect(await mayAct(people[3]!)).toBe(true);

    // With a smaller plan the newest can no longer act, and are again able to when a seat is free.
    await backend.db.query(`update pages set subscription_tier = 'FREE' where id = $1`, [page]);
    expect([await mayAct(owner), await mayAct(people[0]!), await mayAct(people[3]!)]).toEqual([
      true,
      true,
      false,
    ]);
    const [quota] = await act<{ quota: { state: unknown; slots: { status: string }[] } }>(
      backend,
      people[0]!,
      'select get_page_admin_quota($1) as quota',
      [page],
    );
    expect(quota!.quota.state).toEqual({ used: 5, limit: 3, unlimited: false, can_upgrade: true });
    expect(quota!.quota.slots.map(({ status }) => status)).toEqual([
      ...['ACTIVE', 'ACTIVE', 'ACTIVE'],
      ...['SUSPENDED', 'SUSPENDED'],
    ]);
    for (const person of people.slice(1, 3)) await answer(person, 'decline');
    expect(await mayAct(people[3]!)).toBe(true);
    await expect(act(backend, friend, 'select get_page_admin_quota($1)', [page])).rejects.toThrow(
      'ERR-PAGES-068',
    );
  });
});

describe('photos', () => {
  it('are never lost when they are replaced, and come from our own storage', async () => {
    const page = await makePage(backend, owner);
    const choose = (photo: string | null) =>
      act(backend, owner, 'update pages set avatar_url = $2 where id = $1', [page, photo]);
    const album = async () =>
      (await act(backend, friend, 'select photo_url from get_page_photo_history($1)', [page])).map(
        ({ photo_url }) => photo_url,
      );
    await choose('profile-media/a.jpg');
    await choose('profile-media/b.jpg');
    expect(await album()).toEqual(['profile-media/a.jpg']);
    await choose('profile-media/a.jpg');
    expect(await album()).toEqual(['profile-media/b.jpg']);
    await choose(null);
    expect(await album()).toEqual(['profile-media/a.jpg', 'profile-media/b.jpg']);
    await expect(choose('https://elsewhere.example/a.jpg')).rejects.toThrow('permission denied');
  });
});
