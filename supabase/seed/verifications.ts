/*
 * Builds the history of identity requests behind the demo's badges, then adds proofs for two that
 * are still open. `addVerifications` writes the approved requests first and the current ones from
 * `REQUESTS` after them. `addPapers` looks up open requests by their owner, so it can only run
 * once those exist.
 */
import type { Backend } from '../../local/backend.ts';
import type { Tx } from '../../local/db.ts';
import { sendIdentityNews } from '../../local/functions/identity.ts';
import { storePrivatePhoto } from './call.ts';
import type { Ids } from './members.ts';

interface DemoRequest {
  /**
   * A person's key, or `page:` and a Page's.
   */
  who: string;
  level: number;
  status: 'PENDING' | 'AUTHORIZED' | 'IN_PROGRESS' | 'REVIEW' | 'REJECTED' | 'REVOKED';
  /**
   * Counted from the submission, not from the decision.
   */
  hoursAgo: number;
  /** Why it was refused or taken back. */
  reason?: string;
}

/** The latest request of each, whose lower levels are approved. */
const REQUESTS: DemoRequest[] = [
  // Authorised, so that each kind of proof can be tried.
  { who: 'aminata', level: 1, status: 'AUTHORIZED', hoursAgo: 30 },
  { who: 'christelle', level: 2, status: 'AUTHORIZED', hoursAgo: 52 },
  { who: 'page:sikamakeup', level: 3, status: 'AUTHORIZED', hoursAgo: 70 },
  { who: 'serge', level: 1, status: 'PENDING', hoursAgo: 3 },
  { who: 'page:aichaenvrai', level: 3, status: 'PENDING', hoursAgo: 9 },
  { who: 'aicha', level: 2, status: 'AUTHORIZED', hoursAgo: 26 },
  { who: 'page:drmabiala', level: 3, status: 'REVIEW', hoursAgo: 47 },
  { who: 'fatou', level: 2, status: 'IN_PROGRESS', hoursAgo: 6 },
  {
    who: 'junior',
    level: 1,
    status: 'REJECTED',
    hoursAgo: 190,
    reason: 'Ce numéro est déjà celui d’une autre personne.',
  },
  {
    who: 'page:lemiroir',
    level: 2,
    status: 'REVOKED',
    hoursAgo: 400,
    reason: 'La pièce d’identité a expiré.',
  },
];

/**
 * The result is put into the SQL text itself, since a column name can't be a bound parameter. The
 * value beside it stays one.
 */
const columnOf = (who: string) => (who.startsWith('page:') ? 'page_id' : 'account_id');

/** How those with a badge came by it, and who is on the way. */
export async function addVerifications(tx: Tx, ids: Ids): Promise<void> {
  // One approved request for each level from 1 up to the badge level. The higher the level, the
  // more recent: level 1 was asked 40 days ago, level 2 30 and level 3 20, each approved a day
  // later. People go through the same query with a null Page.
  await tx.exec(`
    insert into identity_verification_requests (account_id, page_id, level, status, submitted_at, reviewed_at)
    select account, page, level, 'APPROVED', asked, asked + interval '1 day'
    from (
      select account_id as account, null::uuid as page from profiles where is_verified
      union all select null, id from pages where verification_status = 'VERIFIED'
    ) verified, generate_series(1, private.badge_level(page)) level,
      lateral (select now() - (50 - 10 * level) * interval '1 day' as asked) at`);
  for (const { who, level, status, hoursAgo, reason = null } of REQUESTS) {
    const own = columnOf(who);
    // Fills in the levels below the requested one. Level 1 has none, as a series from 1 to 0 is
    // empty. The last condition leaves out levels that already count as verified, so those
    // approved by the statement above are not written twice.
    await tx.query(
      `insert into identity_verification_requests (${own}, level, status, submitted_at, reviewed_at)
       select $1, level, 'APPROVED', asked, asked + interval '7 hours'
       from generate_series(1, $2 - 1) level,
         lateral (select now() - (level * 5 + 20) * interval '1 day' as asked) at
       where not private.is_level_verified($1, $1, level)`,
      [ids.get(who), level],
    );
    // Only a refused or revoked request has a review time; the others stay open, which `requestOf`
    // relies on. The one reason goes to the rejection or to the revocation column according to the
    // status. A revocation falls 9 days, or 216 hours, after the request, so `hoursAgo` must be
    // larger than that: 400 puts it 184 hours ago.
    await tx.query(
      `insert into identity_verification_requests (${own}, level, status, submitted_at, reviewed_at,
         rejection_reason, revoked_at, revocation_reason)
       select $1, $2, $3, asked, case when $3 in ('REJECTED', 'REVOKED') then asked + interval '5 hours' end,
         case when $3 = 'REJECTED' then $5 end,
         case when $3 = 'REVOKED' then asked + interval '9 days' end, case when $3 = 'REVOKED' then $5 end
       from (select now() - $4 * interval '1 hour' as asked) at`,
      [ids.get(who), level, status, hoursAgo, reason],
    );
  }
}

/** What staff have to judge: somebody's identity card, and the photos of a business. */
export async function addPapers(backend: Backend, ids: Ids): Promise<void> {
  // Finds the request that has not been reviewed yet. It throws if the owner has none, for example
  // when `addVerifications` has not run.
  const requestOf = async (who: string) => {
    const { rows } = await backend.db.query<{ id: string }>(
      `select id from identity_verification_requests where ${columnOf(who)} = $1 and reviewed_at is null`,
      [ids.get(who)],
    );
    return rows[0]!.id;
  };
  // The id 'demo' is what ties this session to the news sent below, so both must use the same one.
  await backend.db.query(
    `insert into identity_verification_sessions (id, request_id, phone) values ('demo', $1, '+221771203398')`,
    [await requestOf('aicha')],
  );
  const reply = await sendIdentityNews(backend, 'demo', 'In Review');
  // A failed reply does not throw by itself; without this line the seed would go on as if the news
  // had arrived.
  if (!reply.ok) throw new Error(await reply.text());

  const business = await requestOf('page:drmabiala');
  for (const [i, photo] of ['salon', 'marche'].entries()) {
    // Slots count from 1 while the list counts from 0. The photos are stored under the id of the
    // request, not of the Page.
    await backend.db.query(
      `insert into identity_verification_evidence (request_id, slot_number, storage_path) values ($1, $2, $3)`,
      [business, i + 1, await storePrivatePhoto(backend, 'identity-media', business, photo)],
    );
  }
}
