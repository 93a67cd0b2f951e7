import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import {
  befriend,
  makePage,
  makePerson,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let ana: Person;
let bob: Person;
let eve: Person;

beforeAll(async () => {
  [ana, bob, eve] = [
    await makePerson(backend),
    await makePerson(backend),
    await makePerson(backend),
  ];
  await befriend(backend, ana, bob);
});
beforeEach(() => backend.db.query('delete from posts'));

const post = (author: Person, columns?: Record<string, unknown>) =>
  publishPost(author, 'Bonjour', columns);

const feedOf = async (person: Person, args = {}) => {
  const { data, error } = await person.client.rpc('get_feed', args);
  if (error) throw new Error(error.message);
  return data as { id: string; next_cursor: string }[];
};

describe('who reads what', () => {
  it('shows friends’ posts to friends, and the feed agrees with the row rules', async () => {
    const open = await post(ana);
    const forFriends = await post(ana, { visibility: 'FRIENDS' });
    for (const [reader, expected] of [
      [ana, [forFriends, open]],
      [bob, [forFriends, open]],
      [eve, [open]],
    ] as const) {
      expect((await feedOf(reader)).map((row) => row.id)).toEqual(expected);
      const { data } = await reader.client
        .from('posts')
        .select('id')
        .order('created_at', { ascending: false });
      expect(data!.map((row) => row.id)).toEqual(expected);
    }
  });

  it('keeps the two sides of a block apart', async () => {
    const mine = await post(ana);
    const { error } = await eve.client
      .from('blocks')
      .insert({ blocker_account_id: eve.id, blocked_account_id: ana.id });
    expect(error).toBeNull();
    expect(await feedOf(eve)).toEqual([]);
    const theirs = await post(eve);
    expect((await feedOf(ana)).map((row) => row.id)).toEqual([mine]);
    const refused = await ana.client
      .from('comments')
      .insert({ post_id: theirs, author_account_id: ana.id, body: 'Coucou' });
    expect(refused.error?.message).toMatch(/^ERR-CONTENT-009/);
    await backend.db.query('delete from blocks');
  });

  it('brings with a page what its cards show, each to whom it is shown', async () => {
    const shop = await makePage(backend, ana);
    const first = await post(ana);
    const second = await post(ana, {
      author_account_id: null,
      author_page_id: shop,
      visibility: 'PUBLIC',
      photos: 2,
    });
    await backend.db.query(
      `insert into profile_photos (account_id, avatar_url) values ($1, 'profile-media/a.jpg')`,
      [ana.id],
    );
    await backend.db.query(
      `update account_settings set avatar_visibility = 'FRIENDS' where account_id = $1`,
      [ana.id],
    );
    const pageOf = async (person: Person) =>
      (await person.client.rpc('get_feed_page')).data as unknown as {
        posts: { id: string }[];
        surroundings: {
          media: { url: string }[];
          engagement: unknown[];
          authors: { accounts: { avatar_url: string | null }[]; pages: { id: string }[] };
        };
      };
    const { posts, surroundings } = await pageOf(bob);
    expect(posts.map(({ id }) => id)).toEqual([second, first]);
    expect(surroundings.media.map(({ url }) => url)).toEqual([
      `post-media/${ana.id}/0.jpg`,
      `post-media/${ana.id}/1.jpg`,
    ]);
    expect(surroundings.engagement).toHaveLength(2);
    expect(surroundings.authors.pages.map(({ id }) => id)).toEqual([shop]);
    expect(surroundings.authors.accounts[0]!.avatar_url).toBe('profile-media/a.jpg');
    expect((await pageOf(eve)).surroundings.authors.accounts[0]!.avatar_url).toBeNull();
  });

  it('goes on exactly after any row, also between posts of the same instant', async () => {
    for (let i = 0; i < 7; i++) await post(ana);
    await backend.db.query(
      `update posts set created_at = date_trunc('hour', now()) - interval '1.123456 hours'`,
    );
    const whole = (await feedOf(bob)).map((row) => row.id);
    const paged: string[] = [];
    let cursor: string | undefined;
    for (;;) {
      const rows = await feedOf(bob, { p_cursor: cursor, p_limit: 3 });
      if (rows.length === 0) break;
      // The app may place only part of a page.
      for (const row of rows.slice(0, 2)) {
        paged.push(row.id);
        cursor = row.next_cursor;
      }
    }
    expect(paged).toEqual(whole);
    await expect(feedOf(bob, { p_cursor: "x'; drop table posts" })).rejects.toThrow(
      'ERR-CONTENT-013',
    );
  });
});

describe('the order that staff set', () => {
  let staff: Person;
  const settings = {
    ...{ p_time_mode: 'RECENT', p_restrict_profile_reach: false, p_repost_visibility_percent: 3 },
    ...{ p_track_views: true, p_track_likes: true, p_track_comments: true, p_track_shares: true },
    ...{ p_consider_followers: true, p_consider_non_followers: true },
    ...{ p_consider_country: true, p_consider_city: true, p_candidate_window_days: 14 },
    ...{ p_weight_views: 0, p_weight_likes: 0, p_weight_comments: 0, p_weight_shares: 0 },
    ...{ p_weight_followers: 0, p_weight_non_followers: 0, p_weight_country: 0, p_weight_city: 0 },
  };
  const set = async (more = {}) => {
    const args = { ...settings, ...more };
    const { error } = await staff.client.rpc('admin_set_feed_distribution_dist1_config', args);
    expect(error).toBeNull();
  };
  const order = async (reader: Person) => (await feedOf(reader)).map((row) => row.id);
  const age = (id: string, hours: number) =>
    backend.db.query(
      'update posts set created_at = now() - make_interval(hours => $2) where id = $1',
      [id, hours],
    );

  beforeAll(async () => {
    staff = await makeStaff(backend);
  });
  afterAll(() => set({ p_weight_likes: 1, p_weight_non_followers: 3 }));

  it('leaves out what is older than the window, unless there is nothing else', async () => {
    const days = [20, 21, 22, 30, 400];
    const old = await Promise.all(days.map(() => post(eve)));
    for (const [i, id] of old.entries()) await age(id, days[i]! * 24);
    expect(await order(bob)).toEqual(old);
    const [first] = await feedOf(bob, { p_limit: 1 });
    const rest = await feedOf(bob, { p_cursor: first!.next_cursor });
    expect(rest.map(({ id }) => id)).toEqual(old.slice(1));
    const fresh = await post(eve);
    expect(await order(bob)).toEqual([fresh]);
  });

  it('brings up what is much liked, or who is followed, by their weights', async () => {
    const liked = await post(eve);
    const byFriend = await post(ana);
    const newest = await post(eve);
    for (const [id, hours] of [
      [liked, 4],
      [byFriend, 3],
      [newest, 2],
    ] as const)
      await age(id, hours);
    for (const { client, id } of [ana, bob]) {
      const like = { target_type: 'post', target_id: liked, account_id: id, reaction_type: 'LIKE' };
      await client.from('reactions').insert(like).throwOnError();
    }
    await backend.db.query('select jobs.count_popularity(now())');
    const { rows } = await backend.db.query(
      'update private.post_popularity set likes = likes * 250 where post_id = $1 returning likes',
      [liked],
    );
    expect(rows).toEqual([{ likes: 500 }]);
    await set();
    expect(await order(bob)).toEqual([newest, byFriend, liked]);
    await set({ p_weight_likes: 5 });
    expect((await order(bob)).indexOf(liked)).toBeLessThan(2);
    await set({ p_weight_followers: 5 });
    expect(await order(bob)).toEqual([byFriend, newest, liked]);
    await set({ p_weight_followers: 5, p_consider_followers: false });
    expect(await order(bob)).toEqual([newest, byFriend, liked]);
  });

  it('loses and repeats nothing on the way down, in either mode', async () => {
    for (let i = 0; i < 50; i++) await post(ana);
    for (const p_time_mode of ['RECENT', 'RANDOM']) {
      await set({ p_time_mode });
      const seen: string[] = [];
      let cursor: string | undefined;
      for (;;) {
        const rows = await feedOf(bob, { p_cursor: cursor, p_limit: 15 });
        if (rows.length === 0) break;
        const placed = rows.slice(0, 13);
        seen.push(...placed.map((row) => row.id));
        cursor = placed.at(-1)!.next_cursor;
        // Published meanwhile: it waits for the next reading from the start.
        await post(eve);
      }
      expect(new Set(seen).size).toBe(seen.length);
      const { rows } = await backend.db.query('select from posts where author_account_id = $1', [
        ana.id,
      ]);
      expect(seen.length).toBeGreaterThanOrEqual(rows.length);
    }
  });

  it('leaves out old posts, and people’s posts for strangers, where staff say so', async () => {
    const old = await post(ana);
    await age(old, 24 * 10);
    const recent = await post(ana);
    await set({ p_candidate_window_days: 7 });
    expect(await order(eve)).toEqual([recent]);
    await set({ p_restrict_profile_reach: true });
    expect(await order(eve)).toEqual([]);
    expect(await order(bob)).toEqual([recent, old]);
    expect(await order(ana)).toEqual([recent, old]);
    const off = { p_code: 'DIST_1', p_active: false };
    await staff.client.rpc('admin_set_feed_distribution_agent_active', off);
    expect(await order(eve)).toEqual([recent, old]);
    await staff.client.rpc('admin_set_feed_distribution_agent_active', { ...off, p_active: true });
  });
});

describe('writing', () => {
  it('refuses another’s name, a foreign Page, and a suspended account', async () => {
    const page = await makePage(backend, bob);
    const forged = { author_account_id: null, author_page_id: page, visibility: 'PUBLIC' };
    await expect(post(ana, { author_account_id: bob.id })).rejects.toThrow('row-level security');
    await expect(post(ana, forged)).rejects.toThrow('row-level security');
    await expect(post(bob, forged)).resolves.toBeTruthy();
    await expect(feedOf(ana, { p_viewer_page_id: page })).rejects.toThrow('permission denied');
    await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [eve.id]);
    await expect(post(eve)).rejects.toThrow('row-level security');
    await backend.db.query(`update accounts set status = 'ACTIVE' where id = $1`, [eve.id]);
  });

  it.each([
    ['a blank text', { body: '  ' }, 'ERR-CONTENT-001'],
    ['200 emoji, which are 400 units', { body: '😀'.repeat(200) }, 'ERR-CONTENT-002'],
    ['a long caption', { type: 'IMAGE', body: 'a'.repeat(2501) }, 'ERR-CONTENT-002'],
  ])('refuses %s', async (_name, columns, code) => {
    await expect(post(ana, columns)).rejects.toThrow(code);
  });

  it('publishes a post with its photos at once, or nothing', async () => {
    const id = crypto.randomUUID();
    const send = (author: Person, url: string) =>
      author.client.rpc('publish_post', {
        p_post: { id, author_account_id: ana.id, type: 'IMAGE', visibility: 'MEMBERS' },
        p_photos: [{ url: 'post-media/a.jpg', width: 600, height: 400 }, { url }],
      });
    expect((await send(bob, 'post-media/b.jpg')).error?.code).toBe('42501');
    expect((await send(ana, 'https://evil.example/b.jpg')).error?.code).toBe('23514');
    expect((await ana.client.from('posts').select('id')).data).toEqual([]);
    // The second comes after a lost response.
    for (const _ of [1, 2]) expect((await send(ana, 'post-media/b.jpg')).error).toBeNull();
    const { data } = await bob.client
      .from('posts')
      .select('id, post_media(url, position, width)')
      .order('position', { referencedTable: 'post_media' });
    expect(data).toEqual([
      {
        id,
        post_media: [
          { url: 'post-media/a.jpg', position: 0, width: 600 },
          { url: 'post-media/b.jpg', position: 1, width: null },
        ],
      },
    ]);
  });

  it('lets only shops with a plan sell in a post, and only their own products', async () => {
    const shop = await makePage(backend, ana, { tier: 'PRO' });
    const free = await makePage(backend, ana, { name: 'Petite boutique' });
    const { rows } = await backend.db.query<{ id: string }>(
      `insert into products (page_id, name) values ($1, 'Savon noir'), ($2, 'Beurre de karité') returning id`,
      [shop, free],
    );
    const sell = (page: string, product: string) =>
      post(ana, {
        author_account_id: null,
        author_page_id: page,
        visibility: 'PUBLIC',
        cta_type: 'BUY_NOW',
        cta_product_id: product,
      });
    await expect(sell(free, rows[1]!.id)).rejects.toThrow('ERR-CONTENT-008');
    await expect(sell(shop, rows[1]!.id)).rejects.toThrow('ERR-CONTENT-005');
    await expect(sell(shop, rows[0]!.id)).resolves.toBeTruthy();
  });

  it('leaves nothing but the text to change, and says so when it is not theirs', async () => {
    const id = await post(ana);
    const edit = (person: Person, columns: object) =>
      person.client.from('posts').update(columns).eq('id', id);
    expect((await edit(ana, { body: 'Corrigé' })).error).toBeNull();
    expect((await edit(ana, { visibility: 'FRIENDS' })).error?.code).toBe('42501');
    expect((await edit(bob, { body: 'Piraté' })).error?.code).toBe('42501');
    expect((await bob.client.rpc('delete_post', { p_post_id: id })).error?.code).toBe('42501');
  });

  it('keeps what moderation said of a reused photo, and takes no address from outside', async () => {
    const page = await makePage(backend, ana, { tier: 'PRO', name: 'Studio' });
    await backend.db.query(
      `with product as (insert into products (page_id, name) values ($1, 'Sérum') returning id)
       insert into product_media (product_id, url, moderation_action)
       select id, 'product-media/serum.jpg', '{BLUR}' from product`,
      [page],
    );
    const id = await post(ana, { type: 'IMAGE', body: null });
    const attach = (url: string, position: number) =>
      ana.client.from('post_media').insert({ post_id: id, url, position });
    expect((await attach('product-media/serum.jpg', 0)).error).toBeNull();
    for (const url of ['https://evil.example/a.jpg', 'support-media/a.jpg', 'post-media/../a.jpg'])
      expect((await attach(url, 1)).error?.code, url).toBe('23514');
    const { data } = await bob.client
      .from('post_media')
      .select('url, moderation_action')
      .eq('post_id', id);
    expect(data).toEqual([{ url: 'product-media/serum.jpg', moderation_action: ['BLUR'] }]);
  });
});

describe('what moderation decided stands', () => {
  it('for a photo whose post was deleted, and in messages', async () => {
    const first = await post(ana, { type: 'IMAGE' });
    const add = (post_id: string) =>
      ana.client.from('post_media').insert({ post_id, url: 'post-media/x.jpg', position: 0 });
    await add(first);
    const judge = (actions: string[] | null) =>
      backend.db.query('update post_media set moderation_action = $1', [actions]);
    const shown = async () => {
      await ana.client.rpc('delete_post', { p_post_id: first });
      const again = await post(ana, { type: 'IMAGE' });
      await add(again);
      const { data } = await bob.client
        .from('post_media')
        .select('moderation_action')
        .eq('post_id', again);
      return data![0]!.moderation_action;
    };
    await judge(['MASK']);
    expect(await shown()).toEqual(['MASK']);
    const { data: talk } = await ana.client.rpc('start_direct_conversation', {
      p_other_account_id: bob.id,
    });
    const message = {
      conversation_id: talk.id,
      sender_account_id: ana.id,
      type: 'IMAGE',
      attachment_url: 'post-media/x.jpg',
    };
    const { data: sent } = await ana.client.from('messages').insert(message).select().single();
    expect(sent.attachment_moderation_action).toEqual(['MASK']);
    // Staff may think again.
    await judge(null);
    expect(await shown()).toBeNull();
  });

  it('for the photo’s other posts, and for the same file sent again', async () => {
    const upload = async (content: number) => {
      const jpeg = Buffer.from([0xff, 0xd8, 0xff, 0xe0, content]).toString('base64');
      const { data } = await ana.client.functions.invoke('media-upload', {
        body: { kind: 'POST_IMAGE', contextType: 'POST', base64: jpeg, mimeType: 'image/jpeg' },
      });
      return data.ref as string;
    };
    const publish = async (url: string) => {
      const id = await post(ana, { type: 'IMAGE' });
      await ana.client.from('post_media').insert({ post_id: id, url, position: 0 });
      return id;
    };
    const hidden = await upload(1);
    const judged = await publish(hidden);
    const earlier = await publish(hidden);
    const harmless = await publish(await upload(2));
    await backend.db.query(
      `update post_media set moderation_action = '{MASK}' where post_id = $1`,
      [judged],
    );
    const sentAgain = await publish(await upload(1));
    const { data } = await bob.client
      .from('post_media')
      .select('post_id')
      .contains('moderation_action', ['MASK'])
      .in('post_id', [judged, earlier, harmless, sentAgain]);
    expect(data!.map(({ post_id }) => post_id).sort()).toEqual([judged, earlier, sentAgain].sort());
  });

  it('for a removed post or comment, whose id nobody may use again', async () => {
    const removed = await post(ana);
    await backend.db.query(`update posts set status = 'REMOVED'`);
    await ana.client.rpc('delete_post', { p_post_id: removed });
    const p_post = {
      id: removed,
      author_account_id: ana.id,
      type: 'TEXT',
      body: 'Bonjour',
      visibility: 'MEMBERS',
    };
    await ana.client.rpc('publish_post', { p_post });
    expect(await feedOf(ana)).toEqual([]);
  });
});

it('the news of a post goes with it', async () => {
  const [kept, gone] = [await post(ana), await post(ana)];
  for (const post_id of [kept, gone]) {
    const comment = { post_id, author_account_id: bob.id, body: 'Bravo' };
    await bob.client.from('comments').insert(comment);
  }
  await ana.client.rpc('delete_post', { p_post_id: gone });
  const { data } = await ana.client.from('notifications').select('target_id');
  expect(data).toEqual([{ target_id: kept }]);
});

describe('comments, reactions and shares', () => {
  it('never speaks of foreign keys when the post has gone', async () => {
    const gone = crypto.randomUUID();
    const writes = {
      comments: { author_account_id: ana.id, body: 'Oui' },
      shares: { account_id: ana.id },
      post_cta_clicks: { account_id: ana.id, cta_type: 'MESSAGE' },
    };
    for (const [table, row] of Object.entries(writes)) {
      const { error } = await ana.client.from(table).insert({ post_id: gone, ...row });
      expect(error?.message, table).toMatch(/^ERR-CONTENT-009/);
    }
    const { error } = await ana.client.from('reactions').insert({
      target_type: 'post',
      target_id: gone,
      account_id: ana.id,
      reaction_type: 'LIKE',
    });
    expect(error?.message).toMatch(/^ERR-CONTENT-009/);
  });

  it('keeps one reaction per actor, and counts a Page apart from its owner', async () => {
    const id = await post(ana);
    const page = await makePage(backend, bob, { name: 'Chez Bob' });
    const react = (actor: object, reaction_type: string) =>
      bob.client
        .from('reactions')
        .insert({ target_type: 'post', target_id: id, reaction_type, ...actor });
    const mine = { account_id: bob.id };
    for (const kind of ['LIKE', 'LIKE', 'ANGRY', 'LOVE']) {
      expect((await react(mine, kind)).error, kind).toBeNull();
    }
    expect((await react({ actor_page_id: page }, 'SAD')).error).toBeNull();
    const asked = { p_post_ids: [id] };
    const { data: own } = await bob.client.rpc('get_post_engagement', asked);
    expect(own).toEqual([
      {
        post_id: id,
        like_count: 1,
        reaction_count: 2,
        my_reaction: 'LOVE',
        comment_count: 0,
        share_count: 0,
        shared_by_me: false,
      },
    ]);
    const { data: asPage } = await bob.client.rpc('get_post_engagement', {
      ...asked,
      p_viewer_page_id: page,
    });
    expect(asPage).toMatchObject([{ like_count: 1, my_reaction: 'SAD' }]);
    const takeBack = (by: Person, p_actor_page_id?: string) =>
      by.client.rpc('take_back_reaction', {
        p_target_type: 'post',
        p_target_id: id,
        p_actor_page_id,
      });
    expect((await takeBack(ana, page)).error?.code).toBe('42501');
    for (const _ of [1, 2]) expect((await takeBack(bob)).error).toBeNull();
    const { data: left } = await bob.client.rpc('get_post_engagement', asked);
    expect(left).toMatchObject([{ reaction_count: 1, my_reaction: null }]);
  });

  it('hides who reacted, and tells how many', async () => {
    const id = await post(ana);
    const { data: comment } = await ana.client
      .from('comments')
      .insert({ post_id: id, author_account_id: ana.id, body: 'Premier' })
      .select('id')
      .single();
    await bob.client.from('reactions').insert({
      target_type: 'comment',
      target_id: comment!.id,
      account_id: bob.id,
      reaction_type: 'DISLIKE',
    });
    const { error: hidden } = await ana.client.from('reactions').select('account_id');
    expect(hidden?.code).toBe('42501');
    for (const reaction_type of ['LIKE', 'DISLIKE']) {
      const { error } = await ana.client.from('reactions').insert({
        target_type: 'comment',
        target_id: comment!.id,
        account_id: bob.id,
        reaction_type,
      });
      expect(error?.code).toBe('42501');
    }
    const asked = { p_target_type: 'comment', p_target_ids: [comment!.id] };
    for (const [reader, my_reaction] of [
      [ana, null],
      [bob, 'DISLIKE'],
    ] as const) {
      const { data } = await reader.client.rpc('get_reaction_stats', asked);
      expect(data).toEqual([
        { target_id: comment!.id, like_count: 0, dislike_count: 1, my_reaction },
      ]);
    }
  });

  it('moves answers up when the comment above them is deleted', async () => {
    const id = await post(ana);
    const say = async (person: Person, body: string, parent?: string) => {
      const { data } = await person.client
        .from('comments')
        .insert({ post_id: id, author_account_id: person.id, body, parent_comment_id: parent })
        .select('id')
        .single();
      return data!.id as string;
    };
    const first = await say(ana, 'Une question');
    const answer = await say(bob, 'Une réponse', first);
    expect((await bob.client.rpc('delete_comment', { p_comment_id: first })).error?.code).toBe(
      '42501',
    );
    expect((await ana.client.rpc('delete_comment', { p_comment_id: first })).error).toBeNull();
    const { data } = await eve.client.from('comments').select('id, parent_comment_id');
    expect(data).toEqual([{ id: answer, parent_comment_id: null }]);
  });
});

it('counts a view once per actor, and gives statistics to the author alone', async () => {
  const id = await post(ana);
  await backend.db.query(`update profiles set country = 'Congo', city = 'Pointe-Noire'`);
  const other = await post(ana);
  for (const viewer of [ana, bob, bob, eve]) {
    const seen = { p_post_ids: [other, crypto.randomUUID(), id], p_source: 'FEED' };
    expect((await viewer.client.rpc('record_post_views', seen)).error).toBeNull();
  }
  const suspended = await makePerson(backend);
  await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [suspended.id]);
  await suspended.client.rpc('record_post_view', { p_post_id: id, p_source: 'FEED' });
  await bob.client.rpc('record_post_view', { p_post_id: crypto.randomUUID(), p_source: 'FEED' });
  const read = (person: Person) => person.client.rpc('get_post_stats', { p_post_id: id });
  expect((await read(bob)).error?.code).toBe('42501');
  expect((await read(ana)).data).toEqual({
    tier: 'BASIC',
    reactionCount: 0,
    commentCount: 0,
    viewCount: 2,
    followerViewPercent: 50,
    nonFollowerViewPercent: 50,
    topCountries: [{ country: 'Congo', count: 2 }],
    likers: [],
  });
  await backend.db.query(`update accounts set subscription_tier = 'PREMIUM' where id = $1`, [
    ana.id,
  ]);
  expect((await read(ana)).data).toMatchObject({
    tier: 'ADVANCED',
    topCities: [{ city: 'Pointe-Noire', count: 2 }],
    sharers: [],
    totalInteractions: 0,
  });
});

it('opens one conversation with a Page, whoever asks and however often', async () => {
  const page = await makePage(backend, ana, { name: 'Salon Ana' });
  const ask = () => bob.client.rpc('start_page_conversation', { p_page_id: page });
  const first = (await ask()).data;
  expect((await ask()).data).toBe(first);
  const write = (person: Person) =>
    person.client
      .from('messages')
      .insert({ conversation_id: first, sender_account_id: person.id, body: 'Bonjour' });
  expect((await write(bob)).error).toBeNull();
  expect((await write(eve)).error?.code).toBe('42501');
  const { data: mine } = await bob.client
    .from('conversation_members')
    .select('last_read_at, conversations(last_message_at)')
    .eq('conversation_id', first)
    .single<{ last_read_at: string; conversations: { last_message_at: string } }>();
  expect(mine!.last_read_at).toBe(mine!.conversations.last_message_at);
  const { count } = await ana.client
    .from('notifications')
    .select('*', { count: 'exact', head: true })
    .eq('recipient_page_id', page);
  expect(count).toBe(1);
});

it('opens one conversation between two people, or asks whoever only hears from friends', async () => {
  const start = async (from: Person, to: Person) =>
    (await from.client.rpc('start_direct_conversation', { p_other_account_id: to.id })).data;
  const talk = await start(bob, ana);
  expect(talk.kind).toBe('conversation');
  expect(await start(ana, bob)).toEqual(talk);

  await backend.db.query(
    `update account_settings set allow_messages_from = 'FRIENDS_ONLY' where account_id = $1`,
    [ana.id],
  );
  const request = await start(eve, ana);
  expect(request.kind).toBe('request');
  expect(await start(eve, ana)).toEqual(request);
  expect((await start(ana, eve)).kind).toBe('conversation');
  expect(await start(eve, eve)).toBeNull();
});
