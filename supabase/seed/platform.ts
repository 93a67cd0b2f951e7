/*
 * Fills the demo's platform tables with rows built inside SQL, all over the one `tx` it is given.
 * Reserved names go in first, because the next statement switches one of them off and records
 * that. The network reports cross 31 hours, 7 devices and 4 routes, which makes 868 rows; stalls
 * are divided by the route's place, so in the evening device 1 has 10, 5, 3 and 2 of them, and at
 * other hours 3, 1, 1 and 0. Times count back from `now()`, so the data looks recent whenever it
 * is seeded. The last update treats two accounts alike except for the age of their notice and the
 * lock, which only `odile` gets.
 */
import type { Tx } from '../../local/db.ts';
import type { Ids } from './members.ts';
import { speakAs } from './talk.ts';

/** Invented, as all brands of the demo. */
const BRANDS = [
  ...['Nivelya', 'Maison Orélie', 'Kivu Botanique', 'Solène & Fils', 'Akoma Derm', 'Perlavie'],
  ...['Laboratoires Ventane', 'Zuri Éclat', 'Bleu Congo', 'Doriane Paris', 'Ombelle', 'Karilis'],
];

/** What staff see of the platform: how the network does, who tries addresses, who may do what. */
export async function addPlatformLife(tx: Tx, ids: Ids): Promise<void> {
  // Comes before the first query and on the same `tx`, so that whatever it sets up for `clarisse`
  // is in place for the statements below, the recorded action among them.
  await speakAs(tx, ids, 'clarisse');
  // The outer brackets are the parameter list, the inner array is the single `$1`. `unnest` turns
  // it into one row for each brand, so a longer list needs no change here. Only `term` is given;
  // the other columns are left to the table.
  await tx.query('insert into reserved_name_terms (term) select unnest($1::text[])', [BRANDS]);
  // One statement changes the term and records the change: the `update` hands its ids to the
  // `select`, which calls `record_action` once for each row returned. If no term is spelled
  // exactly 'Ombelle', nothing is updated, nothing is recorded and no error is raised, so a new
  // spelling in `BRANDS` has to be repeated here.
  await tx.query(`
    with freed as (
      update reserved_name_terms set is_active = false, reason = 'Inscrite en mai' where term = 'Ombelle' returning id)
    select private.record_action('reserved_term.set', 'reserved_term', id::text) from freed`);

  // A day of a few phones: the network gets worse in the evening.
  await tx.query(`
    insert into network_reports
      (received_at, session_id, platform, colo, route, req_total, req_stalled, req_slow, req_failed, max_ms, sum_ms)
    select now() - make_interval(hours => ago, mins => 3), device, case device % 4 when 0 then 'web' else 'android' end,
      (array['FIH', 'LAD', 'JNB', 'UNK'])[device % 4 + 1], route, total, stalled, stalled / 2, stalled / 6,
      900 + 340 * stalled, total * (180 + 30 * stalled)
    from generate_series(0, 30) ago, generate_series(1, 7) device,
      unnest(array['rpc:get_feed', 'rpc:get_conversations', 'storage', 'table:posts']) with ordinality as routes (route, place),
      lateral (select 40 + (ago * 7 + device * 5) % 30 as total) requests,
      lateral (select (case when extract(hour from now() - make_interval(hours => ago)) between 17 and 21 then 9 else 2 end
        + device % 3) / place::integer as stalled) bad`);
  // Keys with a colon, such as `page:` ones, are left out, since the column wants accounts. The
  // place in `ids`, counted from 1, decides the rest, so a new order there changes who uses what.
  // The fifth account has 5 % 3 = 2, hence two rows, web and android, first seen 35 days ago and
  // last seen 5 days ago. The twelfth gets web alone and was last seen just now. As 30 + place is
  // above place % 12, the first visit stays before the last. `with ordinality` counts in bigint
  // and `make_interval` wants integers, hence the casts.
  await tx.query(
    `insert into platform_presence (account_id, platform, first_seen_at, last_seen_at)
     select id, platform, now() - make_interval(days => 30 + place::integer), now() - make_interval(days => place::integer % 12)
     from unnest($1::uuid[]) with ordinality as people (id, place),
       unnest(case place % 3 when 0 then array['web'] when 1 then array['android'] else array['web', 'android'] end) platform`,
    [[...ids].filter(([key]) => !key.includes(':')).map(([, id]) => id)],
  );
  // Gives one account two flags: 10 events that ended 5 hours ago, and 11 that ended 45 hours ago.
  // The lateral `at` is worked out once a row, so the three times agree with each other. The first
  // event lies 9 minutes before the last, which keeps both inside the window of 10 minutes; change
  // the two numbers together.
  await tx.query(
    `insert into security_probe_flags (account_id, event_count, window_minutes, first_event_at, last_event_at, created_at)
     select $1, 10 + place, 10, at - interval '9 minutes', at, at
     from generate_series(0, 1) place, lateral (select now() - make_interval(hours => 5 + 40 * place) as at) moment`,
    [ids.get('serge')],
  );

  // One didn't prove in time that she reads her e-mails, another still has some days.
  await tx.query(
    `update accounts
     set email_last_verified_at = now() - interval '200 days',
       email_reverification_notified_at = now() - case id when $1 then interval '16 days' else interval '4 days' end,
       status = case id when $1 then 'EMAIL_UNVERIFIED_LOCKED' else status end
     where id in ($1, $2)`,
    [ids.get('odile'), ids.get('patrick')],
  );
}
