/*
 * Puts pictures of posts, profiles, Pages, products and messages through the moderation of one
 * test backend and checks what becomes of them. A picture is uploaded by awa through the
 * media-upload function, its ref is written into a row, and runTimedWork then does the looking
 * that a scheduler would do. The results are read back as scans, cases, notifications and
 * moderation actions. Nothing here empties the database between tests, so many of them first
 * delete private.moderated_media, which holds what is already known of a file. A test that changes
 * a rule or switches an agent off sets it back at its end.
 */
import { beforeEach, expect, it } from 'vitest';
import { runTimedWork } from '../../local/timers.ts';
import {
  joinTeam,
  makePage,
  makePerson,
  makeStaff,
  type Person,
  publishPost,
} from '../../tests/person.ts';
import { demoPhoto } from '../../tests/photos.ts';
import { testBackend } from '../../tests/test-backend.ts';

const backend = await testBackend();
let awa: Person;
let staff: Person;

// New people for each test keep account ids from matching rows that an earlier test left. The
// tables themselves are not emptied here.
beforeEach(async () => {
  awa = await makePerson(backend);
  staff = await makeStaff(backend);
});

/**
 * Goes straight to the database and not through a person's client, so it reaches what the tests
 * couldn't touch as awa or staff, such as the private schema and auth.users.
 */
const query = async <Row = Record<string, unknown>>(sql: string, params: unknown[] = []) =>
  (await backend.db.query<Row>(sql, params)).rows;

/**
 * The upload is made by awa whatever its kind, also for a Page, where she must then belong to the
 * team. By default it is an image for a post. The ref that comes back is what the tests store as
 * url.
 */
async function upload(photo: string, as: object = { kind: 'POST_IMAGE', contextType: 'POST' }) {
  const { data, error } = await awa.client.functions.invoke('media-upload', {
    body: { ...as, mimeType: 'image/jpeg', base64: demoPhoto(photo) },
  });
  // invoke hands a failure back instead of throwing it. Without this line a refused upload would
  // show up later, as a missing ref in some unrelated expectation.
  if (error) throw error;
  return data.ref as string;
}

/**
 * Makes a post of awa's with one picture at position 0. It doesn't run the timed work: a file that
 * is not known yet stays without a decision until runTimedWork, while a known one can have its
 * action as soon as the row is in.
 */
async function publish(photo: string): Promise<string> {
  const post = await publishPost(awa, 'Regardez', { type: 'IMAGE' });
  await awa.client
    .from('post_media')
    .insert({ post_id: post, url: await upload(photo), position: 0 })
    .throwOnError();
  return post;
}

/**
 * Three results must be told apart: null where no action was set, a list such as ['BLUR'] where
 * one was, and an empty list once staff have restored the picture. It throws if awa can't read a
 * row for the post.
 */
const shown = async (post: string) =>
  (await awa.client.from('post_media').select('moderation_action').eq('post_id', post)).data![0]!
    .moderation_action;

/**
 * Undefined means that there is no scan for the picture. The left join keeps scans that led to no
 * case, so a null account_id beside a signal can mean that no case was opened. There is no order
 * in the query, which is enough for posts with one picture.
 */
const scanOf = async (post: string) =>
  (
    await query<{ id: string; signal: string; account_id: string | null }>(
      `select s.id, s.signal, c.account_id from image_moderation_scans s join post_media m using (url)
         left join moderation_cases c on c.target_id = s.id where m.post_id = $1`,
      [post],
    )
  )[0];

// One run of the timed work decides four pictures. NORMAL and ACCEPTABLE leave neither an action
// nor a person in a case, SENSITIVE blurs and VIOLATION masks, both with a case that names awa.
it('gives each new picture of a post its signal, and does what staff chose for it', async () => {
  const [normal, odd, hurt, banned] = [
    await publish('karite'),
    await publish('maillots'),
    await publish('blessure'),
    await publish('injection'),
  ];
  await runTimedWork(backend);
  expect(await scanOf(normal)).toMatchObject({ signal: 'NORMAL', account_id: null });
  expect(await scanOf(odd)).toMatchObject({ signal: 'ACCEPTABLE', account_id: null });
  expect(await scanOf(hurt)).toMatchObject({ signal: 'SENSITIVE', account_id: awa.id });
  expect(await scanOf(banned)).toMatchObject({ signal: 'VIOLATION', account_id: awa.id });
  expect([await shown(normal), await shown(odd)]).toEqual([null, null]);
  expect([await shown(hurt), await shown(banned)]).toEqual([['BLUR'], ['MASK']]);
  // Pictures of private messages are among them: staff see those that were reported.
  expect((await staff.client.from('image_moderation_scans').select('url')).data).toEqual([]);

  // The changed row is asked back because an update that row policies keep from a row gives no
  // error, just an empty result. One returned row proves that staff may change the rule.
  const { data } = await staff.client
    .from('image_moderation_signal_rules')
    .update({ actions: [] })
    .eq('signal', 'SENSITIVE')
    .select('signal');
  expect(data).toHaveLength(1);
  // Another file, so that nothing is known of it yet.
  await query('delete from private.moderated_media');
  // The rule for SENSITIVE now has an empty list of actions. The same photo as before therefore
  // still gets its scan and its case, but stays visible as it was.
  const reportedOnly = await publish('blessure');
  await runTimedWork(backend);
  expect(await shown(reportedOnly)).toBeNull();
  expect(await scanOf(reportedOnly)).toMatchObject({ signal: 'SENSITIVE', account_id: awa.id });
  // The rule outlives this test, and later ones expect BLUR for the same photo, so the action has
  // to go back in.
  await query(
    `update image_moderation_signal_rules set actions = '{BLUR}' where signal = 'SENSITIVE'`,
  );
});

// Follows one avatar through removal, an attempt to wear it again, and the restoring by staff,
// which undoes the removal and its notices together.
it('takes a profile picture off, and puts it back when staff restore it', async () => {
  await query('delete from private.moderated_media');
  const avatar = await upload('injection', { kind: 'PROFILE_AVATAR' });
  await awa.client.from('profile_photos').upsert({ account_id: awa.id, avatar_url: avatar });
  await runTimedWork(backend);
  // single() fails unless exactly one row comes back, so this also shows that the removal empties
  // avatar_url and leaves the row of profile_photos in place.
  const current = async () =>
    (await awa.client.from('profile_photos').select('avatar_url').single()).data!.avatar_url;
  expect(await current()).toBeNull();
  // The album is the history of the account's photos. A removed avatar must not turn up there as
  // an earlier picture.
  const album = () => awa.client.rpc('get_account_photo_history', { p_account_id: awa.id });
  expect((await album()).data).toEqual([]);
  // Nor does it come back by being chosen again.
  await awa.client.from('profile_photos').update({ avatar_url: avatar }).eq('account_id', awa.id);
  expect(await current()).toBeNull();

  // Staff restore by the id of the scan and not by the path, so the id is looked up through the
  // url.
  const [scan] = await query<{ id: string }>(
    'select id from image_moderation_scans where url = $1',
    [avatar],
  );
  const news = async () =>
    (await awa.client.from('notifications').select('target_id').eq('type', 'PICTURE_REMOVED')).data;
  // Two notices, after one removal and one vain attempt to choose the picture again. They point to
  // the account, not to the picture.
  expect(await news()).toEqual([{ target_id: awa.id }, { target_id: awa.id }]);
  const { error } = await staff.client.rpc('admin_restore_image_media', { p_scan_id: scan!.id });
  expect(error).toBeNull();
  expect(await current()).toBe(avatar);
  // Both notices go with the restoring, so awa is not left with news of a removal that no longer
  // holds.
  expect(await news()).toEqual([]);
});

// Here the picture to be judged is no longer worn. It lies in the album, because another one has
// replaced it, and the same photo is then used in a post.
it('puts a picture back into the album, and everywhere the same file was sent', async () => {
  await query('delete from private.moderated_media');
  const first = await upload('blessure', { kind: 'PROFILE_AVATAR' });
  const second = await upload('karite', { kind: 'PROFILE_AVATAR' });
  const wear = (avatar_url: string) =>
    awa.client.from('profile_photos').upsert({ account_id: awa.id, avatar_url }).throwOnError();
  // The order counts: wearing the second picture is what moves the first into the album. Turned
  // round, the SENSITIVE one would be the current avatar.
  await wear(first);
  await wear(second);
  await runTimedWork(backend);
  const album = async () =>
    (await awa.client.rpc('get_account_photo_history', { p_account_id: awa.id })).data!.map(
      (photo: { photo_url: string }) => photo.photo_url,
    );
  // Empty for two reasons: the first picture was taken out, and the second, which is still worn,
  // is not listed as an earlier one.
  expect(await album()).toEqual([]);
  const { data: news } = await awa.client.from('notifications').select('type');
  expect(news).toEqual([{ type: 'PICTURE_REMOVED' }]);
  // Published after the run, and no further run follows before the check. The blur is there at
  // once because the file is already known from the album.
  const again = await publish('blessure');
  expect(await shown(again)).toEqual(['BLUR']);

  const [scan] = await query<{ id: string }>(
    'select id from image_moderation_scans where url = $1',
    [first],
  );
  // One scan, found by the path of the profile picture, stands for the file. Restoring it must
  // also reach the post, whose upload has a path of its own.
  const about = { p_scan_id: scan!.id };
  const { data } = await staff.client.rpc('admin_get_image_moderation_scan', about);
  expect(data).toMatchObject([{ target_type: 'account', target_id: awa.id }]);
  await staff.client.rpc('admin_restore_image_media', about).throwOnError();
  expect(await album()).toEqual([first]);
  // An empty list and not null: the blur was there and has been lifted.
  expect(await shown(again)).toEqual([]);
  // Nor does the automatic look decide again what people have decided.
  const later = await publish('blessure');
  // The run is needed for the next check to mean anything, as a picture that nobody has looked at
  // yet has null as well.
  await runTimedWork(backend);
  expect(await shown(later)).toBeNull();
});

// Two refs that an avatar must refuse: a path in the scanner's folder, and an upload made for a
// post. The second uses the photo that is judged NORMAL above, so what it shows can't be the
// reason for the refusal.
it('keeps private photos, and those of posts, from being worn', async () => {
  for (const path of ['scanner-media/folder/skin_analysis/face.jpg', await upload('karite')]) {
    const { error } = await awa.client
      .from('profile_photos')
      .upsert({ account_id: awa.id, avatar_url: path });
    expect(error).not.toBeNull();
  }
});

// The first half covers products and Page covers, the second the switch of the agent, with
// pictures published before and after it is turned off.
it('looks at products and Pages too, and at nothing while it is switched off', async () => {
  await query('delete from private.moderated_media');
  const page = await makePage(backend, awa, { tier: 'PRO' });
  const url = await upload('injection', { kind: 'PRODUCT_IMAGE', pageId: page });
  const cover = await upload('injection', { kind: 'PAGE_COVER', pageId: page });
  await awa.client.from('pages').update({ cover_url: cover }).eq('id', page).throwOnError();
  // Product and picture go in by one statement, which passes the new id on to the second insert.
  await query(
    `with product as (insert into products (page_id, name) values ($1, 'Sérum') returning id)
     insert into product_media (product_id, url) select id, $2 from product`,
    [page, url],
  );
  await runTimedWork(backend);
  // The two places are treated differently. The product keeps its picture with MASK as its action,
  // whereas the Page loses its cover altogether, like a profile its avatar.
  expect(await query('select moderation_action from product_media where url = $1', [url])).toEqual([
    { moderation_action: ['MASK'] },
  ]);
  expect(await query('select cover_url from pages where id = $1', [page])).toEqual([
    { cover_url: null },
  ]);

  // Without this the next upload of the same photo could be settled by what the first half found
  // out, with no look at all.
  await query('delete from private.moderated_media');
  // This one is published while the agent is still on and waits for its look. Switching off has to
  // stop it too, not just the pictures that come afterwards.
  const waiting = await publish('injection');
  const off = await staff.client
    .from('image_moderation_agents')
    .update({ is_active: false })
    .eq('code', 'IMAGE_MOD_1')
    .select('id');
  // As with the rule above, an update that reached no row would give no error, and the rest of the
  // test would run with the agent on.
  expect(off.data).toHaveLength(1);
  const unseen = await publish('injection');
  await runTimedWork(backend);
  expect(await scanOf(unseen)).toBeUndefined();
  expect(await scanOf(waiting)).toBeUndefined();
  // The agent is shared by the tests that follow, and they would get no scans if it stayed off.
  await query('update image_moderation_agents set is_active = true');
});

// The order is the point: awa sets the cover as an editor, then the owner's account is deleted,
// and the look comes last, when the Page has no owner to answer for it.
it('blames nobody for the picture of a Page that went with the account of its owner', async () => {
  const owner = await makePerson(backend);
  const page = await makePage(backend, owner);
  await joinTeam(backend, page, awa, 'EDITOR');
  const url = await upload('injection', { kind: 'PAGE_COVER', pageId: page });
  await awa.client.from('pages').update({ cover_url: url }).eq('id', page).throwOnError();
  await query('delete from auth.users where id = $1', [owner.id]);
  await runTimedWork(backend);
  // The inner join gives a row only where a case exists. So the case is opened, but names neither
  // a Page nor awa, who sent the picture.
  expect(
    await query(
      `select c.account_id, c.page_id from image_moderation_scans s
         join moderation_cases c on c.target_id = s.id where s.url = $1`,
      [url],
    ),
  ).toEqual([{ account_id: null, page_id: null }]);
});

// The friend is in the conversation. The watcher is not, but is told of what the agent finds.
it('looks at pictures in messages, and leads nobody else into the conversation', async () => {
  await query('delete from private.moderated_media');
  const [friend, watcher] = [await makePerson(backend), await makePerson(backend)];
  await query(
    `insert into image_moderation_alert_recipients (agent_id, account_id)
     select id, $1 from image_moderation_agents`,
    [watcher.id],
  );
  const talk = (
    await awa.client.rpc('start_direct_conversation', { p_other_account_id: friend.id })
  ).data.id;
  const url = await upload('injection', { kind: 'POST_IMAGE', contextType: 'MESSAGE' });
  await awa.client
    .from('messages')
    .insert({
      conversation_id: talk,
      sender_account_id: awa.id,
      type: 'IMAGE',
      attachment_url: url,
    })
    .throwOnError();
  await runTimedWork(backend);
  // Read as the friend, so it is the receiver of the message who gets the masked attachment.
  expect(
    (await friend.client.from('messages').select('attachment_moderation_action')).data,
  ).toEqual([{ attachment_moderation_action: ['MASK'] }]);
  // The watcher is told without a target. The id of the conversation in the notice would point an
  // outsider to a private exchange; for a post, a later test shows the same kind of recipient
  // getting the post's id.
  const told = await query('select target_id from notifications where account_id = $1', [
    watcher.id,
  ]);
  expect(told).toContainEqual({ target_id: null });
  expect(told).not.toContainEqual({ target_id: talk });
});

// Three pictures differ in where they were first shown: in a post of the Page, in a message of the
// Page, and in a post of awa's own that the Page then sent on.
it('holds a Page answerable for the pictures that it was the first to show, whoever of its team sent them', async () => {
  await query('delete from private.moderated_media');
  // The boss is a staff moderator and owns the Page as well, which makes it possible to check that
  // staff can't restore pictures in a case against their own Page.
  const boss = await makeStaff(backend, 'MODERATOR');
  const page = await makePage(backend, boss);
  await joinTeam(backend, page, awa, 'MODERATOR');
  const customer = await makePerson(backend);
  const talk = await customer.client.rpc('start_page_conversation', { p_page_id: page });
  const write = (attachment_url: string) =>
    awa.client
      .from('messages')
      .insert({ conversation_id: talk.data, sender_page_id: page, type: 'IMAGE', attachment_url })
      .throwOnError();
  // The given columns override the type and add the author, so the same helper posts for awa or
  // for the Page.
  const post = async (url: string, columns = {}) => {
    const post_id = await publishPost(awa, 'Promo', { type: 'IMAGE', ...columns });
    await awa.client.from('post_media').insert({ post_id, url, position: 0 }).throwOnError();
  };
  // The cases are found by url further down, so even the two uploads of one photo need refs of
  // their own.
  const [posted, written, own] = [
    ...[await upload('injection'), await upload('blessure')],
    await upload('injection'),
  ] as const;
  await post(posted, { author_account_id: null, author_page_id: page, visibility: 'PUBLIC' });
  await write(written);
  // awa's own post has to come before the message of the Page. The other way round the Page would
  // have been the first to show the picture and would answer for it.
  await post(own);
  await write(own);
  await runTimedWork(backend);
  // For each picture, the one who answers for it and the refusal that the boss meets. Undefined in
  // the last line means that restoring succeeds, since that case is against awa and not the Page.
  for (const [url, answers, refusal] of [
    [posted, { account_id: null, page_id: page }, 'ERR-ADMIN-071'],
    [written, { account_id: null, page_id: page }, 'ERR-ADMIN-071'],
    [own, { account_id: awa.id, page_id: null }, undefined],
  ] as const) {
    const [about] = await query<{ id: string }>(
      `select s.id, c.account_id, c.page_id from image_moderation_scans s
         join moderation_cases c on c.target_id = s.id where s.url = $1`,
      [url],
    );
    expect(about).toMatchObject(answers);
    const shown = await boss.client.rpc('admin_restore_image_media', { p_scan_id: about!.id });
    // The code ERR-ADMIN-071 is 13 characters long, so the slice compares it without the words
    // that follow. Where there is no error the whole chain gives undefined.
    expect(shown.error?.message.slice(0, 13)).toBe(refusal);
  }
});

// Staff are told by reason of their role, other people because staff added them to the recipients
// of the agent. The two get different targets.
it('tells the staff who decide, and whom else they chose', async () => {
  await query('delete from private.moderated_media');
  const [{ id: agent }] = (await query('select id from image_moderation_agents')) as [
    { id: string },
  ];
  const add = (account: string) =>
    staff.client
      .from('image_moderation_alert_recipients')
      .insert({ agent_id: agent, account_id: account });
  const friend = await makePerson(backend);
  expect((await add(friend.id)).error).toBeNull();
  // 23505 is the code of Postgres for a broken unique constraint: the same person can't be added
  // twice.
  expect((await add(friend.id)).error?.code).toBe('23505');
  // Not in the words of a foreign key, by which the app would sign its person out.
  expect((await add(crypto.randomUUID())).error?.message).toMatch(/^ERR-MOD-031/);
  const post = await publish('injection');
  await runTimedWork(backend);
  const { id } = (await scanOf(post))!;
  const [about] = await query<{ id: string }>(
    'select id from moderation_cases where target_id = $1',
    [id],
  );
  // Notices of earlier tests may be among these rows, hence the checks below for single entries
  // instead of the whole list.
  const told = await query<{ account_id: string; target_id: string }>(
    `select account_id, target_id from notifications where type = 'IMAGE_MODERATION_VIOLATION'`,
  );
  // Staff get the id of the case, which they can work on. The friend gets the post itself, and
  // awa, whose picture it is, gets no notice of this type.
  expect(told).toContainEqual({ account_id: staff.id, target_id: about!.id });
  expect(told).toContainEqual({ account_id: friend.id, target_id: post });
  expect(told.map(({ account_id }) => account_id)).not.toContain(awa.id);
});

it('looks again later when nobody answers', async () => {
  await query('delete from private.moderated_media');
  process.env.AI_STAND_IN = 'down';
  const post = await publish('blessure');
  // The variable belongs to the whole process. The finally clears it even if the run throws, or
  // the following tests would also find nobody answering.
  try {
    await runTimedWork(backend);
  } finally {
    delete process.env.AI_STAND_IN;
  }
  // No answer must not become a verdict: there is no scan, and the picture stays in the queue.
  expect(await scanOf(post)).toBeUndefined();
  // Brings the next try forward to now, so that the test needn't wait for the time set after the
  // failed one.
  await query(`update private.picture_queue set next_try_at = now()`);
  await runTimedWork(backend);
  expect(await scanOf(post)).toMatchObject({ signal: 'SENSITIVE' });
});

// A picture without an answer is handed to people after days of trying, but just when the same
// days brought answers for others. Otherwise the fault may lie with the service, and waiting is
// right.
it('leaves to people what no model can read, while it answers for others', async () => {
  await query('delete from private.moderated_media');
  // Scans of earlier tests would count as answers for others and spoil the first half.
  await query('delete from image_moderation_scans');
  const odd = await publish('karite');
  // The time is an argument, so the test can pretend that 73 hours have passed. runTimedWork is
  // not called here, so no model looks at these pictures.
  const giveUp = () => query(`select jobs.look_at_pictures_again(now() + interval '73 hours')`);
  await giveUp();
  expect(await scanOf(odd)).toBeUndefined();

  const other = await publish('karite');
  // Stands for an answer about some other picture. Dated 72 hours ahead, it is one hour old at the
  // pretended time of 73 hours.
  await query(
    `insert into image_moderation_scans (url, signal, confidence, created_at)
     values ('post-media/other.jpg', 'NORMAL', 1, now() + interval '72 hours')`,
  );
  await giveUp();
  // The photo is the one that gets NORMAL when it is looked at. SENSITIVE comes from giving up: it
  // is blurred and has a case until people decide.
  expect(await scanOf(other)).toMatchObject({ signal: 'SENSITIVE', account_id: awa.id });
  expect(await shown(other)).toEqual(['BLUR']);
});
