/*
 * Adds follow codes and their uses for one Page, a moderator and an invitation for another, and
 * events for every product's Page. It reads follows and products already in the database, so it
 * must run after they are added. Each product gets 60 events, the newest about 8 minutes old and
 * the oldest about 97 hours, with the type picked by a formula, not by chance.
 */
import type { Tx } from '../../local/db.ts';
import type { Ids } from './members.ts';

/** What a Page's team finds behind "Gérer": who came by its codes, whom it invited, and what visitors did. */
export async function addPageLife(tx: Tx, ids: Ids): Promise<void> {
  const brand = ids.get('page:ndolobeaute');
  await tx.query(
    `insert into page_follow_codes (page_id, code, label, status, created_at) values
       ($1, 'MARCHE', 'Stand du marché', 'ACTIVE', now() - interval '20 days'),
       ($1, 'VTRN24', 'Vitrine d’Akwa', 'DISABLED', now() - interval '15 days')`,
    [brand],
  );
  // Needs the codes above. Followers are numbered by date and every third goes to MARCHE: of six,
  // the third and sixth. The inner join drops a follow whose code has no row for this Page.
  await tx.query(
    `insert into page_follow_code_uses (code_id, account_id, used_at)
     select c.id, f.follower_account_id, f.created_at
     from (select *, row_number() over (order by created_at) as place from follows
       where target_page_id = $1 and follower_account_id is not null) f
     join page_follow_codes c on c.page_id = $1 and c.code = case when f.place % 3 = 0 then 'MARCHE' else 'NDOLO2' end`,
    [brand],
  );
  await tx.query(
    `insert into page_members (page_id, account_id, role) values ($1, $2, 'MODERATOR')`,
    [ids.get('page:lacasekarite'), ids.get('ornella')],
  );
  await tx.query(
    `select private.notify('PAGE_INVITE', to_account => $2, by_account => $3,
       target_type => 'page_invite', target_id => $1::uuid::text)`,
    [ids.get('page:lacasekarite'), ids.get('ornella'), ids.get('aminata')],
  );
  // Busier towards today, and mostly views.
  await tx.query(
    `insert into page_events (page_id, event_type, product_id, detail, occurred_at)
     select page_id, event_type, case when event_type !~ '^(PAGE|SHOP)_' then product_id end,
       case event_type when 'CART_ADD' then to_jsonb(1 + n % 3) when 'AUTHENTICITY_MATCH' then to_jsonb(78 + n % 20) end,
       now() - (n * n / 40.0) * interval '1 hour' - n * interval '7 minutes'
     from (
       select p.page_id, p.id as product_id, n, (array['PRODUCT_VIEW', 'PAGE_VIEW', 'PRODUCT_VIEW', 'CART_ADD',
         'SHOP_VIEW', 'PRODUCT_VIEW', 'BOOKMARK_ADD', 'AUTHENTICITY_MATCH', 'PRODUCT_VIEW', 'CART_REMOVE']
       )[1 + (n * 7 + ascii(left(p.name, 1))) % 10] as event_type
       from products p, generate_series(1, 60) n) event
     order by 5`,
  );
}
