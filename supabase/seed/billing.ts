/*
 * Seeds demo payments and subscriptions in the caller's transaction. One function works on a
 * single account from the ids map, the other derives its rows from the tiers that accounts and
 * pages already carry, so these have to be seeded before.
 */
import type { Tx } from '../../local/db.ts';
import type { Ids } from './members.ts';

/** Somebody who paid too little for a scan, which staff give back, and a plan that was asked of them. */
export async function addPaymentToCheck(tx: Tx, ids: Ids): Promise<void> {
  await tx.query(
    `insert into payments
       (account_id, idempotency_key, kind, item, quality, quantity, amount, currency, payment_method)
     values ($1, gen_random_uuid(), 'SCAN_PASS', 'SKIN_ANALYSIS', 'GO', 1, 300, 'XAF', 'MOBILE_MONEY')`,
    [ids.get('ornella')],
  );
  // Settles what is pending now with 100 against the 300 due. It runs before the next insert, so
  // that the plan can't be caught by the filter.
  await tx.exec(
    `select settle_payment(id, 'SUCCEEDED', 100) from payments where status = 'PENDING'`,
  );
  await tx.query(
    `insert into payments
       (account_id, idempotency_key, kind, item, quantity, amount, currency, payment_method, awaits_staff)
     values ($1, gen_random_uuid(), 'PLAN', 'PROFILE_PREMIUM', 1, 2000, 'XAF', 'CARD', true)`,
    [ids.get('ornella')],
  );
}

/** What whoever has a paid plan paid for it, some days ago. */
export async function addPlans(tx: Tx): Promise<void> {
  // The join drops tiers without a matching plan code. Wallets lose 4 credits and move back by the
  // same 12 days as the subscriptions.
  await tx.exec(`
    insert into subscriptions (subject_account_id, subject_page_id, plan_code, payment_method, paid_this_month, starts_at, ends_at)
    select account, page, plan, 'MOBILE_MONEY', p.price_amount, began, began + interval '1 month'
    from (
      select id as account, null::uuid as page, 'PROFILE_' || subscription_tier as plan from accounts
      union all select null, id, 'PAGE_' || subscription_tier from pages
    ) subject join subscription_plans p on p.code = plan, (select now() - interval '12 days' as began) start;

    update scanner_credit_wallets w set balance = balance - 4, period_balance = period_balance - 4,
      period_began_at = period_began_at - interval '12 days', period_renews_at = period_renews_at - interval '12 days'
    where period_tier <> 'FREE'`);
}
