/*
 * Writes the posts with their comments, shares, views and reactions, spread over the past.
 * `addPosts` goes from the oldest post to the newest and hands each one's clock, `next`, to
 * whatever follows it. Views and reactions are only collected on the way and inserted in bulk at
 * the end. Before the other inserts `speakAs` names the author, and it stays in force until the
 * next call. `settleNotifications` works on the notifications that exist by then, so it belongs
 * after the writing.
 */
import type { Tx } from '../../local/db.ts';
import { chance } from './draw/svg.ts';
import { type Ids, insert } from './members.ts';
import { PAGES } from './pages.ts';
import { FRIENDS, PEOPLE } from './people.ts';
import type { Pictures } from './pictures.ts';
import { type DemoComment, type DemoPost, POSTS } from './posts.ts';

const MINUTE = 60_000;

const isPage = (who: string) => who.startsWith('page:');
/**
 * Gives an object with a single column, the one for a person or the one for a Page. The names are
 * passed in because tables call them differently: `author_page_id` for posts, `actor_page_id` for
 * shares.
 */
export const columnsOf = (who: string, ids: Ids, account: string, page: string) => ({
  [isPage(who) ? page : account]: ids.get(who),
});

/** The schema asks who is speaking, also of the owner of the database. */
export async function speakAs(tx: Tx, ids: Ids, who: string): Promise<void> {
  // A Page can't speak by itself, so its owner does. An unknown Page key throws here.
  const person = isPage(who) ? PAGES.find(({ key }) => `page:${key}` === who)!.owner : who;
  // The last argument, true, limits the setting to the current transaction. A later call within it
  // replaces the speaker.
  await tx.query(`select set_config('request.jwt.claims', $1, true)`, [
    JSON.stringify({ sub: ids.get(person) }),
  ]);
}

async function addPost(
  tx: Tx,
  ids: Ids,
  products: Ids,
  pictures: Pictures,
  post: DemoPost,
  at: Date,
): Promise<string> {
  await speakAs(tx, ids, post.by);
  // The picture of the product on sale comes first and so gets position 0, before the post's own
  // photos.
  const photos = [
    ...(post.buy ? [pictures('product-media', post.buy)] : []),
    ...(post.photos ?? []).map((name) => pictures('post-media', name)),
  ];
  // A post by a Page is PUBLIC whatever `friendsOnly` says. Likewise `buy` wins over `button`, and
  // only `buy` brings a product along.
  const id = await insert(tx, 'posts', {
    ...columnsOf(post.by, ids, 'author_account_id', 'author_page_id'),
    type: photos.length ? 'IMAGE' : 'TEXT',
    body: post.text,
    visibility: isPage(post.by) ? 'PUBLIC' : post.friendsOnly ? 'FRIENDS' : 'MEMBERS',
    cta_type: post.buy ? 'BUY_NOW' : (post.button ?? null),
    cta_product_id: post.buy ? products.get(post.buy) : null,
  });
  await tx.query('update posts set created_at = $2 where id = $1', [id, at]);
  for (const [position, photo] of photos.entries()) {
    await insert(tx, 'post_media', { post_id: id, position, ...photo });
  }
  return id;
}

async function addComments(
  tx: Tx,
  ids: Ids,
  postId: string,
  comments: DemoComment[],
  next: () => Date,
  parent: string | null = null,
): Promise<void> {
  // An entry is an author, a text and then any number of answers of the same shape. Each comment
  // goes in before its answers, which need its id as parent, and the shared `next` makes every
  // answer later than what it answers.
  for (const [by, body, ...answers] of comments) {
    await speakAs(tx, ids, by);
    const id = await insert(tx, 'comments', {
      ...columnsOf(by, ids, 'author_account_id', 'author_page_id'),
      post_id: postId,
      parent_comment_id: parent,
      body,
      created_at: next(),
    });
    await addComments(tx, ids, postId, answers, next, id);
  }
}

/**
 * Repeats act as weights: of six, three are LIKE, two LOVE and one HAHA.
 */
const KINDS = ['LIKE', 'LIKE', 'LIKE', 'LOVE', 'LOVE', 'HAHA'];

interface Readers {
  views: object[];
  /**
   * Kept by person, because each one's reactions are later inserted with that person as the
   * speaker.
   */
  reactions: Map<string, object[]>;
}

/** Who may see a post reads it, and some of them like it. */
function gatherReaders(
  readers: Readers,
  ids: Ids,
  postId: string,
  post: DemoPost,
  next: () => Date,
  luck: () => number,
): void {
  // A pair counts in either order.
  const isFriend = (who: string) =>
    FRIENDS.some((pair) => pair.includes(who) && pair.includes(post.by));
  for (const { key: who } of PEOPLE) {
    // The draw comes last, so it is made only for people who may see the post. Above 0.95 the
    // person has not read it.
    if (who === post.by || (post.friendsOnly && !isFriend(who)) || luck() > 0.95) continue;
    const account = ids.get(who);
    readers.views.push({
      post_id: postId,
      viewer_id: account,
      viewer_account_id: account,
      source: 'FEED',
    });
    // The view is already recorded, so a reader who doesn't like the post still counts as one.
    // `liked` is the share of readers who react, half by default.
    if (luck() > (post.liked ?? 0.5)) continue;
    const given = readers.reactions.get(who) ?? [];
    readers.reactions.set(who, given);
    given.push({
      target_type: 'post',
      target_id: postId,
      account_id: account,
      reaction_type: KINDS[Math.floor(luck() * KINDS.length)],
      created_at: next(),
    });
  }
}

/**
 * The columns are taken from the first row, so all rows must have the same keys, and an empty list
 * throws. The rows travel as one JSON parameter, which Postgres turns back into the column types
 * of the table.
 */
async function insertAll(tx: Tx, table: string, rows: object[]): Promise<void> {
  const columns = Object.keys(rows[0]!);
  await tx.query(
    `insert into ${table} (${columns}) select ${columns} from jsonb_populate_recordset(null::${table}, $1)`,
    [JSON.stringify(rows)],
  );
}

export async function addPosts(tx: Tx, ids: Ids, products: Ids, pictures: Pictures): Promise<void> {
  const luck = chance(7);
  const readers: Readers = { views: [], reactions: new Map() };
  const now = Date.now();
  // Oldest first, as it happened; close together today, further apart the longer ago.
  for (const [i, post] of [...POSTS.entries()].reverse()) {
    // Minutes before now, growing faster than the index: post 0 is 9 minutes old, post 1 is 37 (9
    // + 26 + 2), and post 10 about 586, nearly ten hours.
    const written = now - (9 + 26 * i + 2 * i ** 2.2) * MINUTE;
    // Activity lasts 300 minutes at most, or just the post's age if that is shorter, which keeps
    // it from reaching past now.
    const busy = Math.min(now - written, 300 * MINUTE);
    // Counts the events of this post across comments, shares and reactions. With 300 busy minutes,
    // the first falls 18 minutes after the post (6%), the second about 35 (11.6%), and the end is
    // approached but not reached.
    let steps = 0;
    // What follows a post comes ever more slowly, and never after now.
    const next = () => new Date(written + busy * (1 - 0.94 ** ++steps));
    const id = await addPost(tx, ids, products, pictures, post, new Date(written));
    await addComments(tx, ids, id, post.comments ?? [], next);
    for (const [by, comment] of post.sharedBy ?? []) {
      await speakAs(tx, ids, by);
      await insert(tx, 'shares', {
        ...columnsOf(by, ids, 'account_id', 'actor_page_id'),
        post_id: id,
        comment: comment ?? null,
        created_at: next(),
      });
    }
    gatherReaders(readers, ids, id, post, next, luck);
  }
  await insertAll(tx, 'post_views', readers.views);
  // A person enters the map only together with a first reaction, so `insertAll` never meets an
  // empty list here.
  for (const [who, reactions] of readers.reactions) {
    await speakAs(tx, ids, who);
    await insertAll(tx, 'reactions', reactions);
  }
}

/** News were told while the past was written down: give each its own time, and let the old be read. */
export async function settleNotifications(tx: Tx): Promise<void> {
  // Between the post's time and three hours later, or now if that is sooner: news of a post from
  // ten minutes ago falls within those ten minutes.
  await tx.query(`
    update notifications n set created_at = p.created_at + random() * least(interval '3 hours', now() - p.created_at)
    from posts p where n.target_type = 'post' and n.target_id = p.id::text`);
  await tx.query(`
    update notifications set created_at = now() - (2 + random() * 20) * interval '1 day'
    where type in ('FOLLOW', 'REVIEW', 'REVIEW_REPLY')`);
  await tx.query(`
    update notifications set created_at = now() - (1 + random() * 20) * interval '1 hour'
    where type in ('FRIEND_REQUEST', 'PAGE_INVITE')`);
  // Has to come last, as it judges by the times set above. Follows and reviews are at least two
  // days old and so all end up read; friend requests, 1 to 21 hours old, only in part.
  await tx.query(`
    update notifications set seen_at = created_at, read_at = created_at
    where created_at < now() - interval '10 hours'`);
}
