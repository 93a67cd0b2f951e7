/*
 * Runs the upload function, the storage buckets and the clean-up of unused photos against a test
 * backend, as signed-in people, with direct SQL where a test has to age records or set a state.
 * Ana, Bob and one Page are made once and shared, so uploads pile up from test to test; checks on
 * the list of unused photos therefore look for their own refs in it. A ref comes back from an
 * upload, is put into a post, message, profile, product or Page, and is later looked for in that
 * list. The last test uses up Bob's allowance, then ages the records to free it.
 */
import { describe, expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { makePage, makePerson, type Person, publishPost } from '../../tests/person.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { act } from './act.ts';

const backend = await testBackend();
const ana = await makePerson(backend);
const bob = await makePerson(backend);
/**
 * Bob is not on this Page's team, and the refusals below rest on that.
 */
const page = await makePage(backend, ana);

/**
 * Leading bytes with a little filler, not pictures that could be displayed. They are enough for
 * the tests because the type is told from the content.
 */
const JPEG = Buffer.from([0xff, 0xd8, 0xff, 0xe0, 1, 2, 3]);
const PNG = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 1]);
const WEBP = Buffer.from('RIFF1234WEBPVP8 ');

/**
 * `body` is spread last, so a test can replace `base64` or `mimeType`. A refusal comes back as its
 * message, a string, and a success as the answer object, so callers match on either without
 * catching anything.
 */
async function upload(person: Person, body: object, bytes = JPEG) {
  const { data, error } = await person.client.functions.invoke('media-upload', {
    body: { base64: bytes.toString('base64'), mimeType: 'image/jpeg', ...body },
  });
  return error ? (await error.context.json()).error.message : data;
}

/**
 * A ref already begins with its bucket, so `post-media/a.png` ends up as
 * `…/public/post-media/a.png`.
 */
const addressOf = (ref: string) => `${backend.url}/storage/v1/object/public/${ref}`;

describe('uploading a picture', () => {
  it.each([
    [{ kind: 'PROFILE_AVATAR' }, 'profile-media'],
    [{ kind: 'POST_IMAGE', contextType: 'MESSAGE' }, 'post-media'],
  ])(
    'stores %j where everybody can see it, under a name that tells nothing',
    async (body, bucket) => {
      // The bytes are PNG while the declared type stays `image/jpeg`. The `.png` ending and the
      // `image/png` header expected below show that the content wins.
      const { ok, ref } = await upload(ana, body, PNG);
      expect(ok).toBe(true);
      // One segment of 36 characters after the bucket, with both ends anchored: there is no room
      // for a folder named after the sender.
      expect(ref).toMatch(new RegExp(`^${bucket}/[0-9a-f-]{36}\\.png$`));
      const shown = await fetch(addressOf(ref));
      expect(shown.headers.get('content-type')).toBe('image/png');
      expect(Buffer.from(await shown.arrayBuffer())).toEqual(PNG);
      // An address can be opened by whoever has it, but the bucket can't be browsed: listing gives
      // an empty array, not an error.
      const { data } = await bob.client.storage.from(bucket).list();
      expect(data).toEqual([]);
    },
  );

  it('takes pictures for a Page from its team only', async () => {
    for (const kind of ['PAGE_AVATAR', 'PRODUCT_IMAGE']) {
      expect(await upload(ana, { kind, pageId: page })).toMatchObject({ ok: true });
      expect(await upload(bob, { kind, pageId: page })).toMatch(/^permission denied/);
      // Without a Page the request itself is incomplete, so even the owner gets the request error
      // and not a permission one.
      expect(await upload(ana, { kind })).toMatch(/^ERR-REQUEST-001/);
    }
  });

  it('refuses what is no JPEG or PNG, whatever it is called', async () => {
    const body = { kind: 'PROFILE_AVATAR' };
    expect(await upload(ana, body, WEBP)).toMatch(/^ERR-MEDIA-001/);
    // Text that isn't base64 is refused like a wrong picture, while a malformed `mimeType` already
    // fails as a bad request.
    expect(await upload(ana, { ...body, base64: '%%%' })).toMatch(/^ERR-MEDIA-001/);
    expect(await upload(ana, { ...body, mimeType: 'image/../x' })).toMatch(/^ERR-REQUEST-001/);
    // Starts like an accepted JPEG and is 5,000,007 bytes long, so its size is what gets it
    // refused.
    const huge = Buffer.concat([JPEG, Buffer.alloc(5_000_000)]);
    expect(await upload(ana, body, huge)).toMatch(/^ERR-MEDIA-003/);
  });

  it('refuses visitors and suspended accounts', async () => {
    // `upload` uses only the client; the other two fields are there to satisfy `Person`.
    const visitor = { id: '', token: '', client: clientOf(backend) };
    expect(await upload(visitor, { kind: 'PROFILE_AVATAR' })).toMatch(/permission denied/);
    const eve = await makePerson(backend);
    // Suspended after her client was made, so she still holds a session and the refusal has to
    // come from the account's status.
    await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [eve.id]);
    expect(await upload(eve, { kind: 'PROFILE_AVATAR' })).toMatch(/^ERR-SUPPORT-001/);
  });
});

it('shows scan photos to whoever sent them, and to nobody else', async () => {
  const scan = { kind: 'SCANNER_IMAGE', scannerKind: 'skin_analysis' };
  // Scans answer with a `path` that lacks the bucket, unlike the `ref` of the other kinds.
  const { path } = await upload(ana, scan);
  // Whom a result is shared with gets this address, too.
  expect(path).not.toContain(ana.id);
  expect((await fetch(addressOf(`scanner-media/${path}`))).status).toBe(400);

  // The answer maps each path to its address. The unknown path `x` must drop out without spoiling
  // the request for the other one.
  const urlsFor = async (person: Person) =>
    (await person.client.functions.invoke('scanner-photo-urls', { body: { paths: [path, 'x'] } }))
      .data.urls;
  const urls = await urlsFor(ana);
  expect(Object.keys(urls)).toEqual([path]);
  // Fetched without a session: the signed address alone opens the picture.
  expect(Buffer.from(await (await fetch(urls[path])).arrayBuffer())).toEqual(JPEG);
  expect(await urlsFor(bob)).toEqual({});

  // Asking for a width leads to an address of the image renderer. Only its form is checked, the
  // smaller picture isn't loaded.
  const small = { paths: [path, 'x'], width: 160 };
  const smallUrlsFor = async (person: Person) =>
    (await person.client.functions.invoke('scanner-photo-urls', { body: small })).data.urls;
  expect(await smallUrlsFor(ana)).toEqual({
    [path]: expect.stringContaining('/render/image/sign/'),
  });
  expect(await smallUrlsFor(bob)).toEqual({});

  const own = ana.client.storage.from('scanner-media');
  // Keeps the folder and swaps the last segment, so `a/b.jpg` would become `a/x.jpg`. Even beside
  // her own scan Ana can't store a file directly; it has to come through the function.
  const planted = await own.upload(path.replace(/[^/]+$/, 'x.jpg'), JPEG, {
    contentType: 'image/jpeg',
  });
  expect(planted.error).toMatchObject({ statusCode: '403' });
});

it('keeps support photos between their sender and the staff', async () => {
  // The first folder is the sender's account id. Bob is refused in it below, Ana is not.
  const path = `${ana.id}/1-abc.jpeg`;
  const jpeg = { contentType: 'image/jpeg' };
  const shelf = (person: Person) => person.client.storage.from('support-media');
  expect((await shelf(bob).upload(path, JPEG, jpeg)).error).toMatchObject({ statusCode: '403' });
  expect((await shelf(ana).upload(path, JPEG, jpeg)).error).toBeNull();
  // `upsert` asks to overwrite. Once sent, a photo can't be replaced, not even by its sender.
  const again = await shelf(ana).upload(path, PNG, { ...jpeg, upsert: true });
  expect(again.error).toMatchObject({ statusCode: '403' });
  expect((await shelf(ana).createSignedUrl(path, 3600)).error).toBeNull();
  expect((await shelf(bob).createSignedUrl(path, 3600)).error).not.toBeNull();

  const suspended = await makePerson(backend);
  await backend.db.query(`update accounts set status = 'SUSPENDED' where id = $1`, [suspended.id]);
  // The folder is the account's own, so only the suspension can be the reason for the refusal.
  const refused = await shelf(suspended).upload(`${suspended.id}/1-abc.jpeg`, JPEG, jpeg);
  expect(refused.error).toMatchObject({ statusCode: '403' });
});

describe('a picture', () => {
  // Moves all uploads and stored objects eight days back, one more than the week they are given.
  // Both tables have to move, and `kept_until` with them. Calls add up: after two, a picture is
  // sixteen days older. PostgreSQL runs the first update although nothing reads `sent`.
  const grow = () =>
    backend.db.query(
      `with sent as (
         update private.uploads set sent_at = sent_at - interval '8 days', kept_until = kept_until - interval '8 days')
       update storage.objects set created_at = created_at - interval '8 days'`,
    );
  // Runs the job first and then reads the list, since the job may change what is listed. It is
  // handed 02:17 of the current day, whatever the hour of the test run. Bucket and name are joined
  // into the form that an upload returns as `ref`.
  const unused = async () => {
    await backend.db.query(
      `select jobs.remove_unused_photos(date_trunc('day', now()) + interval '2 hours 17 minutes')`,
    );
    const { rows } = await backend.db.query<{ ref: string }>(
      `select bucket_id || '/' || name as ref from list_unused_photos()`,
    );
    return rows.map(({ ref }) => ref);
  };
  const send = async (kind = 'POST_IMAGE', more: object = {}): Promise<string> =>
    (await upload(ana, { kind, ...more })).ref;
  // The media row is written as Ana, not by direct SQL, so it passes the same rules as in the app.
  const show = async (ref: string, columns = {}) => {
    const id = await publishPost(ana, 'Bonjour', { type: 'IMAGE', ...columns });
    await ana.client.from('post_media').insert({ post_id: id, url: ref, position: 0 });
    return id;
  };

  it('that was never used goes after a week, of whatever kind', async () => {
    const ticket = `${ana.id}/unsent.jpeg`;
    const jpeg = { contentType: 'image/jpeg' };
    await ana.client.storage.from('support-media').upload(ticket, JPEG, jpeg);
    const sent = [
      `support-media/${ticket}`,
      await send('PROFILE_COVER'),
      await send('PRODUCT_IMAGE', { pageId: page }),
      await send(),
    ];
    // With a single element the negation means that it is absent. With several it would already
    // pass if one of them were missing.
    expect(await unused()).not.toEqual(expect.arrayContaining([sent[3]]));
    await grow();
    expect(await unused()).toEqual(expect.arrayContaining(sent));
  });

  it('goes with the last thing that shows it, and not before', async () => {
    const { data: talk } = await ana.client.rpc('start_direct_conversation', {
      p_other_account_id: bob.id,
    });
    const shared = await send();
    const avatar = await send('PROFILE_AVATAR');
    // One picture now hangs in two posts, and in a message further down. It may be listed only
    // after all three are gone.
    const posts = [await show(shared, { visibility: 'FRIENDS' }), await show(shared)];
    const message = { conversation_id: talk.id, sender_account_id: ana.id, type: 'IMAGE' };
    const { data: written } = await ana.client
      .from('messages')
      .insert({ ...message, attachment_url: shared })
      .select('id')
      .single();
    const setAvatar = (avatar_url: string | null) =>
      ana.client.from('profile_photos').upsert({ account_id: ana.id, avatar_url });
    await setAvatar(avatar);
    // Ages everything again at each call, so a picture that stays off the list does so because it
    // is in use, not because it is new.
    const left = async () => {
      await grow();
      return (await unused()).filter((ref) => [shared, avatar].includes(ref));
    };
    expect(await left()).toEqual([]);
    // After the first round the second post and the message still hold the picture, after the
    // second round the message alone.
    for (const p_post_id of posts) {
      await ana.client.rpc('delete_post', { p_post_id });
      expect(await left()).toEqual([]);
    }
    await ana.client.rpc('delete_message', { p_message_id: written!.id });
    expect(await left()).toEqual([shared]);

    // Taking the avatar off isn't enough, because the photo history still shows it.
    await setAvatar(null);
    expect(await left(), 'in the album').toEqual([shared]);
    // Nothing in the test writes to the history before this, so the entry came from setting the
    // avatar. Marking it deleted lets go of the picture.
    await ana.client
      .from('profile_photo_history')
      .update({ deleted_at: new Date().toISOString() })
      .eq('photo_url', avatar);
    expect(await left()).toEqual(expect.arrayContaining([shared, avatar]));
  });

  it('of a shop goes with the product or the Page, but not when moderation takes the product away', async () => {
    const shop = await makePage(backend, ana);
    const refs: string[] = [];
    const products: string[] = [];
    for (let i = 0; i < 3; i++) {
      const ref = await send('PRODUCT_IMAGE', { pageId: shop });
      const { data } = await ana.client
        .from('products')
        .insert({ page_id: shop, name: 'Savon' })
        .select('id')
        .single();
      const photos = { p_product_id: data!.id, p_urls: [ref], p_known: [] };
      await ana.client.rpc('set_product_photos', photos);
      refs.push(ref);
      products.push(data!.id);
    }
    const left = async () => {
      await grow();
      return (await unused()).filter((ref) => refs.includes(ref));
    };
    // The first product is deleted by its owner, the second removed by moderation, the third left
    // alone. Only the first gives up its photo until the Page itself goes.
    await ana.client.rpc('delete_product', { p_product_id: products[0] });
    await backend.db.query('select private.remove_product($1)', [products[1]]);
    expect(await left()).toEqual([refs[0]]);
    await ana.client.rpc('delete_page', { p_page_id: shop });
    // The list has no promised order, so both sides are sorted; the copy keeps `refs` as it was.
    expect((await left()).sort()).toEqual([...refs].sort());
  });

  it('goes with its sender, whom an operator deletes in the authentication service', async () => {
    const gone = await makePerson(backend);
    const pageId = await makePage(backend, gone);
    const sent = async (kind: string, more = {}): Promise<string> =>
      (await upload(gone, { kind, ...more })).ref;
    const change = (sql: string, ...params: string[]) => act(backend, gone, sql, params);
    const hide = (ref: string) =>
      backend.db.query(`select private.moderate_picture($1, '{MASK}')`, [ref]);

    const unshown = await sent('POST_IMAGE');
    const posted = await sent('POST_IMAGE');
    const post = await publishPost(gone, 'Bonjour', { type: 'IMAGE' });
    await change(
      'insert into post_media (post_id, url, position) values ($1, $2, 0)',
      post,
      posted,
    );
    const [avatar, hidden] = [await sent('PROFILE_AVATAR'), await sent('PROFILE_COVER')];
    const wear =
      'insert into profile_photos (account_id, avatar_url, cover_url) values ($1, $2, $3)';
    await change(wear, gone.id, avatar, hidden);
    // A hidden cover still counts as used: it must not be listed while the account exists.
    await hide(hidden);
    const cover = await sent('PAGE_COVER', { pageId });
    await change('update pages set cover_url = $2 where id = $1', pageId, cover);
    const [masked, shop] = [
      await sent('PAGE_BOUTIQUE_COVER', { pageId }),
      await sent('PAGE_BOUTIQUE_COVER', { pageId }),
    ];
    const dress = 'insert into page_settings (page_id, boutique_cover_url) values ($1, $2)';
    // The first cover is hidden by moderation and then replaced in the same column. It is still
    // held afterwards, although the row now names `shop`.
    await change(dress, pageId, masked);
    await hide(masked);
    await change(
      'update page_settings set boutique_cover_url = $2 where page_id = $1',
      pageId,
      shop,
    );

    const all = [unshown, posted, avatar, hidden, cover, masked, shop];
    const left = async () => {
      await grow();
      return (await unused()).filter((ref) => all.includes(ref)).sort();
    };
    expect(await left()).toEqual([unshown]);
    // Deletes the login with the service key and calls no function of the app, so the release of
    // all seven pictures has to follow from that alone.
    const { admin } = clientOf(backend, backend.serviceKey).auth;
    expect((await admin.deleteUser(gone.id)).error).toBeNull();
    expect(await left()).toEqual(all.sort());
  });

  it('stays while staff have to look at it, or to answer an appeal', async () => {
    const ref = await send();
    const post = await show(ref);
    // The test never inserts a case, yet finds one by this scan's id further down: recording the
    // scan opens it.
    await backend.db.query(
      `insert into image_moderation_scans (url, signal, confidence) values ($1, 'VIOLATION', 0.9)`,
      [ref],
    );
    await ana.client.rpc('delete_post', { p_post_id: post });
    await grow();
    // Doesn't age anything, as one `grow` after the deletion is enough. The answers go from held
    // by the open case, to listed once it is resolved, to held again by the appeal.
    const isLeft = async () => (await unused()).includes(ref);
    expect(await isLeft()).toBe(false);
    const close = `update moderation_cases c set status = 'RESOLVED'
      from image_moderation_scans s where s.id = c.target_id and s.url = $1 returning c.id`;
    const { rows } = await backend.db.query<{ id: string }>(close, [ref]);
    expect(await isLeft()).toBe(true);
    // Decision and appeal go in with one statement, because the appeal needs the id that the
    // decision gets.
    await backend.db.query(
      `with warned as (
         insert into moderation_decisions (case_id, account_id, action, severity) values ($1, $2, 'WARN', 'LOW')
         returning id)
       insert into ai_appeals (decision_id, account_id, argument) select id, $2, 'C’est mon épaule.' from warned`,
      [rows[0]!.id, ana.id],
    );
    expect(await isLeft()).toBe(false);
  });

  it('counts as used by every column that holds pictures, and is looked at again when one lets go', async () => {
    // Asks the catalogue for the public tables with a constraint that calls `is_media`, so a new
    // one is found without being named here. Each must appear as a whole word in the view
    // `shown_pictures` and carry the trigger `let_go`.
    const { rows } = await backend.db.query<{ name: string; is_known: boolean; lets_go: boolean }>(
      `select distinct c.relname as name,
         pg_get_viewdef('private.shown_pictures'::regclass) ~ ('\\m' || c.relname || '\\M') as is_known,
         exists (select from pg_trigger where tgrelid = c.oid and tgname = 'let_go') as lets_go
       from pg_constraint k join pg_class c on c.oid = k.conrelid
       where pg_get_constraintdef(k.oid) like '%is_media(%' and c.relnamespace = 'public'::regnamespace`,
    );
    const missing = rows.filter(({ is_known, lets_go }) => !is_known || !lets_go);
    // Keeps the test from passing on an empty result, should the constraints be written
    // differently one day.
    expect(rows.length).toBeGreaterThan(8);
    expect(missing.map(({ name }) => name)).toEqual(['image_moderation_scans']);
  });

  it('is refused when somebody has sent half a gigabyte in a day', async () => {
    // 100 rows of 5,000,000 bytes make 500,000,000 without sending a single file.
    await backend.db.query(
      `insert into private.uploads (url, account_id, bytes)
       select 'post-media/' || gen_random_uuid() || '.jpg', $1, 5000000 from generate_series(1, 100)`,
      [bob.id],
    );
    expect(await upload(bob, { kind: 'POST_IMAGE' })).toMatch(/^ERR-RATE-001/);
    // Moves those rows out of the day that is counted, and Bob may send again.
    await grow();
    expect(await upload(bob, { kind: 'POST_IMAGE' })).toMatchObject({ ok: true });
  });
});
