import type { Tx } from '../../local/db.ts';
import type { Ids } from './members.ts';

/** Whose next level staff have authorised, so that each kind of proof can be tried. */
const NEXT_STEPS: [who: string, level: number][] = [
  ['aminata', 1],
  ['christelle', 2],
  ['page:sikamakeup', 3],
];

/** How those with a badge came by it, and who is on the way. */
export async function addVerifications(tx: Tx, ids: Ids): Promise<void> {
  await tx.exec(`
    insert into identity_verification_requests (account_id, page_id, level, status, submitted_at, reviewed_at)
    select account, page, level, 'APPROVED', asked, asked + interval '1 day'
    from (
      select account_id as account, null::uuid as page from profiles where is_verified
      union all select null, id from pages where verification_status = 'VERIFIED'
    ) verified, generate_series(1, private.badge_level(page)) level,
      lateral (select now() - (50 - 10 * level) * interval '1 day' as asked) at`);
  for (const [who, next] of NEXT_STEPS) {
    const column = who.startsWith('page:') ? 'page_id' : 'account_id';
    await tx.query(
      `insert into identity_verification_requests (${column}, level, status, submitted_at)
       select $1, level, case when level = $2 then 'AUTHORIZED' else 'APPROVED' end,
         now() - (20 - 5 * level) * interval '1 day'
       from generate_series(1, $2) level`,
      [ids.get(who), next],
    );
  }
}
