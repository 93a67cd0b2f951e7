/*
 * Seeds one broadcast with its notifications, and three automations in different states: waiting
 * for a first run, already run, and deleted. Accounts, pages and products have to be there before,
 * since their ids and names are copied into the rows.
 */
import type { Tx } from '../../local/db.ts';
import { type Ids, insert } from './members.ts';

/**
 * Negative hours lie in the past: -0.7 is 42 minutes ago.
 */
const hoursFromNow = (hours: number) => new Date(Date.now() + hours * 3_600_000);

/** A reminder of the team, and the messages that it has go out by themselves. */
export async function addBroadcasts(tx: Tx, ids: Ids): Promise<void> {
  const broadcast = await insert(tx, 'admin_broadcasts', {
    type: 'ADMIN_REMINDER',
    message:
      'Bonjour ! Ton profil beauté nous aide à te montrer des conseils faits pour ta peau. Deux minutes suffisent pour le compléter.',
  });
  for (const who of ['ornella', 'aminata']) {
    await insert(tx, 'notifications', {
      type: 'ADMIN_REMINDER',
      account_id: ids.get(who),
      target_type: 'admin_broadcast',
      target_id: broadcast,
      created_at: hoursFromNow(-0.7),
    });
  }

  // The caller's fields are spread last, so they win over these defaults.
  const automate = (automation: object) =>
    insert(tx, 'admin_notification_automations', {
      target_scope: 'ALL_MATCHING',
      subscription_filter: 'ALL',
      created_by: ids.get('clarisse'),
      ...automation,
    });
  // One cycle is 30 days: created 18 days ago, the first run is due in 12.
  await automate({
    name: 'Vérification des Pages',
    notification_kind: 'ADMIN_REMINDER',
    target_tab: 'PAGES',
    reminder_criterion: 'UNVERIFIED',
    message: 'Une Page vérifiée inspire confiance : demande la vérification depuis ta Page.',
    cycle_minutes: 43_200,
    next_run_at: hoursFromNow(24 * 12),
    created_at: hoursFromNow(-24 * 18),
  });
  // The oldest product that isn't deleted on a Page of this owner. Without one, reading rows[0]
  // below throws and the seed stops.
  const { rows } = await tx.query<{ page: string; shop: string; product: string; name: string }>(
    `select p.page_id as page, pages.name as shop, p.id as product, p.name
     from products p join pages on pages.id = p.page_id
     where pages.owner_account_id = $1 and p.deleted_at is null order by p.created_at limit 1`,
    [ids.get('aminata')],
  );
  const { page, shop, product, name } = rows[0]!;
  const source = { source_page_id: page, source_page_name: shop };
  // A weekly cycle of 10,080 minutes: the last run was 2 days ago and the next is in 5.
  await automate({
    name: 'Découverte de la semaine',
    notification_kind: 'PROSPECTION',
    prospection_type: 'PRODUCT',
    ...source,
    ...{ source_product_id: product, source_product_name: name },
    target_tab: 'PROFILES',
    message: 'Notre découverte de la semaine, choisie par l’équipe.',
    cycle_minutes: 10_080,
    next_run_at: hoursFromNow(24 * 5),
    last_run_at: hoursFromNow(-48),
    last_recipient_count: 9,
    created_at: hoursFromNow(-24 * 9),
  });
  // Both disabled and marked as deleted, 40 days after it was created, and given no next run.
  await automate({
    name: 'Boutique du mois',
    notification_kind: 'PROSPECTION',
    prospection_type: 'SHOP',
    ...source,
    target_tab: 'PROFILES',
    message: 'La boutique du mois vous ouvre ses portes.',
    cycle_minutes: 43_200,
    status: 'DISABLED',
    created_at: hoursFromNow(-24 * 60),
    deleted_at: hoursFromNow(-24 * 20),
  });
}
