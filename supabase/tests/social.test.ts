/*
 * Checks the database rules for follows, blocks, friendships, notifications and people search by
 * running statements as a given person through act. Before each test ana and bob are made anew and
 * bob gets a Page, so lists of notifications and friendships start out empty. Refusals are told
 * apart by their message: row-level security, a constraint, a missing permission or a coded social
 * error. A block is the thread between the parts, as it ends friendships, prevents follows and
 * hides people.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { befriend, makePage, makePerson, type Person } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;
let shop: string;

beforeEach(async () => {
  ana = await makePerson(backend);
  bob = await makePerson(backend);
  shop = await makePage(backend, bob);
});

/**
 * A follower is either an account or a Page; follow sends null for the one left out.
 */
type Actor = { account?: string; page?: string };
const follow = (person: Person, as: Actor, target: string) =>
  act(
    backend,
    person,
    `insert into follows (follower_account_id, follower_page_id, target_page_id) values ($1, $2, $3)`,
    [as.account ?? null, as.page ?? null, target],
  );
const block = (person: Person, account: string) =>
  act(
    backend,
    person,
    `insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`,
    [person.id, account],
  );

describe('following', () => {
  it('tells the Page, and nobody twice', async () => {
    await follow(ana, { account: ana.id }, shop);
    await expect(follow(ana, { account: ana.id }, shop)).rejects.toThrow('duplicate key value');
    expect(
      await act(
        backend,
        bob,
        `select type, actor_account_id, target_type, target_id from notifications`,
      ),
    ).toEqual([
      { type: 'FOLLOW', actor_account_id: ana.id, target_type: 'account', target_id: ana.id },
    ]);
    // A select without columns still returns one empty row per match, which is enough to count or
    // to find none.
    expect(await act(backend, ana, `select from notifications`)).toEqual([]);
    // Nor of what its own team does.
    await follow(bob, { account: bob.id }, shop);
    await follow(bob, { page: await makePage(backend, bob) }, shop);
    // Bob's account and his second Page both followed his own shop, and the count is still the one
    // from ana.
    expect(await act(backend, bob, `select from notifications`)).toHaveLength(1);
  });

  it('is done in one’s own name only', async () => {
    const other = await makePage(backend, ana);
    // The first two fail because the follower is not one's own account or Page. Ana may follow as
    // her own Page, but a Page cannot follow itself.
    await expect(follow(ana, { account: bob.id }, shop)).rejects.toThrow('row-level security');
    await expect(follow(bob, { page: other }, shop)).rejects.toThrow('row-level security');
    await follow(ana, { page: other }, shop);
    await expect(follow(ana, { page: other }, other)).rejects.toThrow('check constraint');
  });

  it('says that a Page is gone without naming a constraint', async () => {
    // A random id stands for a Page that no longer exists; the follower sees the coded error and
    // not the name of a foreign key.
    await expect(follow(ana, { account: ana.id }, crypto.randomUUID())).rejects.toThrow(
      'ERR-SOCIAL-001',
    );
  });

  it('shows a closed list to the team and to each follower alone', async () => {
    const cara = await makePerson(backend);
    await follow(ana, { account: ana.id }, shop);
    const count = async (person: Person) =>
      (await act(backend, person, `select from follows where target_page_id = $1`, [shop])).length;
    // Without a settings row the list is open, so even cara, who does not follow, sees the one
    // follower.
    expect(await count(cara)).toBe(1);
    await act(
      backend,
      bob,
      `insert into page_settings (page_id, followers_visibility) values ($1, 'TEAM_ONLY')`,
      [shop],
    );
    expect([await count(cara), await count(ana), await count(bob)]).toEqual([0, 1, 1]);
    await follow(cara, { page: await makePage(backend, cara) }, shop);
    // Cara now sees the follow made by her own Page and still not ana's, while bob, on the team,
    // sees both.
    expect([await count(cara), await count(ana), await count(bob)]).toEqual([1, 1, 2]);
  });
});

describe('blocking', () => {
  it('ends what was between the two, repeats harmlessly, and stays unseen', async () => {
    await befriend(backend, ana, bob);
    await block(bob, ana.id);
    // Unlike a second follow, a second block raises no error and adds no row.
    await block(bob, ana.id);
    // The friendship row stays and changes status, so ana sees that it ended but finds no block to
    // explain it.
    expect(await act(backend, ana, `select status from friendships`)).toEqual([
      { status: 'REMOVED' },
    ]);
    expect(await act(backend, ana, `select from blocks`)).toEqual([]);
    expect(await act(backend, bob, `select from blocks`)).toHaveLength(1);
  });

  it('is not found out by blocking or following in another’s name', async () => {
    const page = await makePage(backend, ana);
    await block(ana, bob.id);
    await act(
      backend,
      ana,
      `insert into blocks (blocker_account_id, blocked_page_id) values ($1, $2)`,
      [ana.id, shop],
    );
    const blockAs = (account: string) =>
      act(
        backend,
        bob,
        `insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)`,
        [account, bob.id],
      );
    // Bob tries a block that ana has already made and two follows that her blocks affect. All
    // three must fail with the same message as any attempt in another's name, since a duplicate or
    // block error would tell him that she blocked him.
    await expect(blockAs(ana.id)).rejects.toThrow('row-level security');
    await expect(follow(bob, { account: ana.id }, shop)).rejects.toThrow('row-level security');
    await expect(follow(bob, { account: ana.id }, page)).rejects.toThrow('row-level security');
  });

  it('by a Page keeps the person from following it', async () => {
    await act(
      backend,
      bob,
      `insert into blocks (blocker_page_id, blocked_account_id) values ($1, $2)`,
      [shop, ana.id],
    );
    // Here ana acts in her own name, so she does get the error for a block.
    await expect(follow(ana, { account: ana.id }, shop)).rejects.toThrow('ERR-SOCIAL-002');
    await expect(block(ana, crypto.randomUUID())).rejects.toThrow('ERR-SOCIAL-001');
  });
});

describe('friendship', () => {
  const ask = async (person: Person, other: Person) =>
    (await act(backend, person, `select send_friend_request($1) as id`, [other.id]))[0]!
      .id as string;
  const answer = (person: Person, id: string, accept: boolean) =>
    act(backend, person, `select respond_friend_request($1, $2)`, [id, accept]);
  const end = (person: Person, other: Person) =>
    act(backend, person, `select remove_friendship($1)`, [other.id]);
  // Ana is new in each test and reads her first friendship, which suffices while she has one; with
  // none this is undefined.
  const status = async () => (await act(backend, ana, `select status from friendships`))[0]?.status;
  // Filtering by account leaves out notifications addressed to a Page the person runs.
  const news = async (person: Person) =>
    (
      await act(backend, person, `select type from notifications where account_id = $1`, [
        person.id,
      ])
    ).map(({ type }) => type);

  it('is asked for, answered by the other side alone, and ended by either', async () => {
    const request = await ask(ana, bob);
    // Asking again returns the request already pending. The asker cannot accept it, and when bob
    // accepts twice there is still one notification on each side.
    expect(await ask(ana, bob)).toBe(request);
    await expect(answer(ana, request, true)).rejects.toThrow('ERR-SOCIAL-004');
    await answer(bob, request, true);
    await answer(bob, request, true);
    expect([await status(), await news(bob), await news(ana)]).toEqual([
      'ACCEPTED',
      ['FRIEND_REQUEST'],
      ['FRIEND_ACCEPTED'],
    ]);
    await end(bob, ana);
    expect(await status()).toBe('REMOVED');
    // Once the friendship is ended, the old request can no longer be accepted. A new one reuses
    // the same row with the sides exchanged, so now ana is the one to answer.
    await expect(answer(bob, request, true)).rejects.toThrow('ERR-SOCIAL-004');

    expect(await ask(bob, ana)).toBe(request);
    await answer(ana, request, false);
    expect(await status()).toBe('DECLINED');
  });

  it('comes about when both ask', async () => {
    await ask(ana, bob);
    // The second request meets the first and counts as its acceptance, with no separate answer.
    await ask(bob, ana);
    expect(await status()).toBe('ACCEPTED');
  });

  it('cannot be asked of oneself, of nobody, or across a block', async () => {
    await block(bob, ana.id);
    // Being blocked gives the same code as asking oneself, so the code alone does not reveal the
    // block. An unknown account has a code of its own.
    await expect(ask(ana, bob)).rejects.toThrow('ERR-SOCIAL-003');
    await expect(ask(ana, ana)).rejects.toThrow('ERR-SOCIAL-003');
    await expect(ask(ana, { ...bob, id: crypto.randomUUID() })).rejects.toThrow('ERR-SOCIAL-001');
  });

  it('is listed page by page, to whom the person shows it', async () => {
    const friends = await Promise.all(Array.from({ length: 3 }, () => makePerson(backend)));
    for (const friend of friends) await answer(ana, await ask(friend, ana), true);
    const list = async (person: Person, limit: number, offset: number) => {
      const [row] = await act<{ it: { accountIds: string[] } }>(
        backend,
        person,
        `select get_account_friends($1, $2, $3) as it`,
        [ana.id, limit, offset],
      );
      return row!.it;
    };
    const first = await list(bob, 2, 0);
    const rest = await list(bob, 2, 2);
    expect(first).toMatchObject({ restricted: false, hasMore: true, totalCount: 3 });
    expect(rest).toMatchObject({ restricted: false, hasMore: false, totalCount: 3 });
    // Three friends in pages of two give two and then one. The ids are sorted before comparing
    // because the test does not fix their order, only that none is missing or repeated.
    expect([...first.accountIds, ...rest.accountIds].toSorted()).toEqual(
      friends.map(({ id }) => id).toSorted(),
    );

    await act(backend, ana, `update account_settings set friends_list_visibility = 'FRIENDS'`);
    // Bob is no friend, so the ids are withheld, but the total of 3 is still given.
    expect(await list(bob, 2, 0)).toEqual({
      ...{ accountIds: [], restricted: true, hasMore: false, totalCount: 3 },
    });
    expect((await list(friends[0]!, 5, 0)).accountIds).toHaveLength(3);
    expect((await list(ana, 5, 0)).accountIds).toHaveLength(3);
  });
});

it('lets a recipient mark notifications as read, and change nothing else', async () => {
  await follow(ana, { account: ana.id }, shop);
  const read = `update notifications set read_at = now() where recipient_page_id = $1 returning type`;
  // Ana's update is not refused; it simply matches no row she may change. Changing the type is
  // refused even to bob, who may set the read time.
  expect(await act(backend, ana, read, [shop])).toEqual([]);
  expect(await act(backend, bob, read, [shop])).toEqual([{ type: 'FOLLOW' }]);
  await expect(act(backend, bob, `update notifications set type = 'ADMIN_INFO'`)).rejects.toThrow(
    'permission denied',
  );
});

it('finds people by what their name or handle holds, but not those who want no contact', async () => {
  const [me, awa, blocker] = await Promise.all(
    Array.from({ length: 3 }, () => makePerson(backend)),
  );
  for (const [person, name, handle] of [
    [awa!, 'Fatou Awa', 'faw_1'],
    [blocker!, 'Awa Diop', 'awad'],
  ] as const) {
    await backend.db.query(
      'update profiles set display_name = $2, handle = $3 where account_id = $1',
      [person.id, name, handle],
    );
  }
  const find = async (text: string) =>
    (
      await act(backend, me!, 'select handle from search_profiles_by_name_or_handle($1)', [text])
    ).map(({ handle }) => handle);
  // Spaces, accents and capitals make no difference, and the text may stand anywhere in the name:
  // Fatou Awa is found through its second word.
  expect(await find(' ÂWA ')).toEqual(['awad', 'faw_1']);
  await act(
    backend,
    blocker!,
    'insert into blocks (blocker_account_id, blocked_account_id) values ($1, $2)',
    [blocker!.id, me!.id],
  );
  expect(await find('awa')).toEqual(['faw_1']);
  expect(await find('@faw_')).toEqual(['faw_1']);
  // As a wildcard the underscore would match "awa", so finding nobody shows that it is taken
  // literally. A leading @ is ignored, and a single letter finds no one.
  expect(await find('a_a')).toEqual([]);
  expect(await find('a')).toEqual([]);
});
