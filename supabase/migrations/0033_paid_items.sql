-- What is sold by the piece, and what each account and Page has of it: scanner credits, passes for one
-- scan, and questions to the assistant. The scanner and the assistant read these tables and take from
-- them with the procedures below; only payments, plans and staff add to them.

-- Scanner credits -------------------------------------------------------------------------------------

create table scanner_credit_costs (
  action text check (action in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS')),
  quality text check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  cost integer not null check (cost > 0),
  primary key (action, quality)
);
alter table scanner_credit_costs enable row level security;
create policy "members read costs" on scanner_credit_costs for select to authenticated using (true);
insert into scanner_credit_costs
select action, quality, cost
from unnest(array['PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS']) action,
  (values ('GO', 1), ('GO_PLUS', 2), ('GO_DEEP', 4)) level (quality, cost);

create table scanner_credit_packs (
  -- Plans have codes that begin so.
  code text primary key check (code ~ '^[A-Z0-9_]{3,40}$' and code !~ '^(PAGE|PROFILE)_'),
  credits integer not null check (credits > 0),
  price_amount integer not null check (price_amount > 0),
  price_currency text not null default 'XAF',
  active boolean not null default true,
  sort_order integer not null default 0
);
alter table scanner_credit_packs enable row level security;
create policy "members read packs" on scanner_credit_packs for select to authenticated using (true);
insert into scanner_credit_packs (sort_order, code, credits, price_amount) values
  (1, 'CREDITS_10', 10, 1500), (2, 'CREDITS_30', 30, 4000), (3, 'CREDITS_100', 100, 12000);

create table scanner_credit_wallets (
  id uuid primary key default gen_random_uuid(),
  account_id uuid unique references accounts on delete cascade,
  page_id uuid unique references pages on delete cascade,
  balance integer not null default 0,
  -- The part of the balance that came with the plan, and lapses when its month ends.
  period_balance integer not null default 0,
  -- How many these were when the month began.
  month_credits integer not null default 0,
  period_tier text not null default 'FREE',
  period_began_at timestamptz not null default now(),
  period_renews_at timestamptz,
  check (num_nonnulls(account_id, page_id) = 1),
  check (period_balance between 0 and balance)
);
create index scanner_credit_wallets_to_renew on scanner_credit_wallets (period_renews_at);
alter table scanner_credit_wallets enable row level security;
create policy "owner" on scanner_credit_wallets for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
alter publication supabase_realtime add table scanner_credit_wallets;

create function private.share_of(part interval, whole interval) returns numeric
language sql immutable as $$
  select greatest(least(extract(epoch from part) / nullif(extract(epoch from whole), 0), 1), 0)
$$;

-- Begins the wallet's month: the plan's credits replace what is left of the last month's. Where the plan ends
-- earlier, there are as many fewer.
create function private.begin_month(wallet uuid, began_at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  owner public.scanner_credit_wallets;
  plan public.subscriptions;
  tier text;
  month_ends timestamptz;
  ends timestamptz;
  credits integer;
begin
  select * into owner from public.scanner_credit_wallets where id = wallet for update;
  select * into plan from public.subscriptions
  where status = 'ACTIVE' and (subject_page_id = owner.page_id or subject_account_id = owner.account_id);
  tier := private.tier_of(owner.account_id, owner.page_id);
  month_ends := private.month_after(began_at, coalesce(plan.starts_at, began_at));
  ends := least(month_ends, plan.ends_at);
  credits := round(private.share_of(ends - began_at, month_ends - began_at) * coalesce(private.tier_limit(
    case when owner.page_id is null then 'SCANNER_CREDITS_PROFILE' else 'SCANNER_CREDITS_PAGE' end, tier), 0));
  update public.scanner_credit_wallets set
    balance = balance - period_balance + credits,
    period_balance = credits,
    month_credits = credits,
    period_tier = tier,
    period_began_at = began_at,
    period_renews_at = case when tier <> 'FREE' then ends end
  where id = wallet;
  update public.subscriptions set
    paid_this_month = paid_ahead * part.due,
    paid_ahead = paid_ahead * (1 - part.due)
  from (select private.share_of(ends - began_at, plan.ends_at - began_at) as due) part
  where id = plan.id and plan.ends_at is not null;
end $$;

-- What is left of the money paid for a plan, should it end now. Of the running month as much as is left of its
-- credits where that is less, or they could be used up and the month paid for another plan all the same.
create function private.paid_rest(plan public.subscriptions) returns numeric
language sql stable set search_path = '' as $$
  select plan.paid_ahead + plan.paid_this_month * least(
    private.share_of(period_renews_at - now(), period_renews_at - period_began_at),
    period_balance::numeric / nullif(month_credits, 0))
  from public.scanner_credit_wallets
  where page_id = plan.subject_page_id or account_id = plan.subject_account_id
$$;

-- Has a plan wait for the end of another one. A paid one keeps all that was left of its month.
create function private.pause_plan(plan public.subscriptions) returns void
language sql set search_path = '' as $$
  update public.subscriptions set status = 'PAUSED', paused_at = now(), paused_month = (
    select to_jsonb(month) from public.scanner_credit_wallets month
    where plan.ends_at is not null and (page_id = plan.subject_page_id or account_id = plan.subject_account_id))
  where id = plan.id
$$;

-- Goes on with that month, with no more credits than it had. `plan` is the plan as it was while it waited.
create function private.resume_month(plan public.subscriptions) returns void
language sql set search_path = '' as $$
  update public.scanner_credit_wallets w set
    balance = w.balance - w.period_balance + month.period_balance,
    period_balance = month.period_balance,
    month_credits = month.month_credits,
    period_began_at = month.period_began_at + (now() - plan.paused_at),
    period_renews_at = month.period_renews_at + (now() - plan.paused_at)
  from jsonb_populate_record(null::public.scanner_credit_wallets, plan.paused_month) month
  where w.id = month.id;
  update public.subscriptions set paid_this_month = plan.paid_this_month, paid_ahead = plan.paid_ahead
  where id = plan.id and plan.paused_month is not null;
$$;

-- Takes credits for one run; false when there are too few.
create function private.spend_scan_credits(account uuid, page uuid, cost integer) returns boolean
language plpgsql set search_path = '' as $$
begin
  -- Those that lapse go first.
  update public.scanner_credit_wallets
  set balance = balance - cost, period_balance = greatest(period_balance - cost, 0)
  where (page_id = page or (page is null and account_id = account)) and balance >= cost;
  return found;
end $$;

-- Gives the credits of a run back that gave nothing. Those of the plan lapse with their month all the same.
create function private.return_scan_credits(
  account uuid, page uuid, credits integer, period_credits integer, renews_at timestamptz
) returns void
language sql set search_path = '' as $$
  update public.scanner_credit_wallets w set
    balance = balance + credits - period_credits + still.good,
    period_balance = period_balance + still.good
  from (
    select id, case when period_renews_at is not distinct from renews_at then period_credits else 0 end as good
    from public.scanner_credit_wallets) still
  where still.id = w.id and (w.page_id = page or (page is null and w.account_id = account))
$$;

-- Adds credits that last.
create function private.add_scan_credits(account uuid, page uuid, credits integer) returns void
language sql set search_path = '' as $$
  update public.scanner_credit_wallets set balance = balance + credits
  where page_id = page or (page is null and account_id = account)
$$;

create function private.renew_credits(wallet uuid, at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  owner public.scanner_credit_wallets;
begin
  select * into owner from public.scanner_credit_wallets where id = wallet;
  perform private.hold_plan(owner.account_id, owner.page_id);
  perform private.begin_month(w.id, w.period_renews_at)
  from public.scanner_credit_wallets w
  where w.id = wallet and w.period_renews_at <= at
    -- A plan that is over brings none: it ends at any moment.
    and not exists (
      select from public.subscriptions s
      where s.status = 'ACTIVE' and s.ends_at <= w.period_renews_at
        and (s.subject_page_id = w.page_id or s.subject_account_id = w.account_id));
end $$;

create function jobs.renew_scan_credits(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.do_each('private.renew_credits($1, $2)', array(
    select id from public.scanner_credit_wallets where period_renews_at <= at order by period_renews_at limit 10000), at)
$$;

-- However a plan begins or ends, its credits follow, and whoever has it is told.
create function private.sync_tier() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  is_page constant boolean := tg_table_name = 'pages';
  was text := case when tg_op = 'UPDATE' then old.subscription_tier end;
  wallet uuid;
begin
  if tg_op = 'INSERT' then
    insert into public.scanner_credit_wallets (account_id, page_id)
    values (case when not is_page then new.id end, case when is_page then new.id end)
    returning id into wallet;
  else
    select id into wallet from public.scanner_credit_wallets where new.id in (account_id, page_id);
  end if;
  perform private.begin_month(wallet, now());
  if (was = 'FREE') <> (new.subscription_tier = 'FREE') then
    perform private.notify(
      case when is_page then 'PAGE' else 'PROFILE' end || '_PREMIUM_'
        || case when was = 'FREE' then 'ACTIVATED' else 'DEACTIVATED' end,
      to_account => case when not is_page then new.id end,
      to_page => case when is_page then new.id end,
      -- Whoever ends their own plan knows. Of the staff nobody is named.
      by_account => case when new.id = auth.uid() then new.id end);
  end if;
  return null;
end $$;
create trigger first_credits after insert on accounts for each row execute function private.sync_tier();
create trigger first_credits after insert on pages for each row execute function private.sync_tier();
create trigger sync_tier after update of subscription_tier on accounts for each row
  when (old.subscription_tier <> new.subscription_tier) execute function private.sync_tier();
create trigger sync_tier after update of subscription_tier on pages for each row
  when (old.subscription_tier <> new.subscription_tier) execute function private.sync_tier();


-- Passes for one scan ---------------------------------------------------------------------------------

create table scanner_pay_per_use_prices (
  action text check (action in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS')),
  quality text check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  -- A lower price would not cover the operators' fees.
  price_amount integer check (price_amount >= 250),
  price_currency text not null default 'XAF',
  active boolean not null default false,
  primary key (action, quality),
  check (price_amount is not null or not active)
);
alter table scanner_pay_per_use_prices enable row level security;
create policy "members read prices" on scanner_pay_per_use_prices for select to authenticated using (true);
insert into scanner_pay_per_use_prices (action, quality, price_amount, active)
select action, quality, price, true
from unnest(array['PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS']) action,
  (values ('GO', 300), ('GO_PLUS', 500), ('GO_DEEP', 900)) level (quality, price);

create table scanner_scan_passes (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  action text not null check (action in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS')),
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  status text not null default 'AVAILABLE' check (status in ('AVAILABLE', 'CONSUMED', 'EXPIRED', 'REFUNDED')),
  source text not null check (source in ('PURCHASE', 'ADMIN_GIFT')),
  payment_id uuid unique references payments on delete cascade,
  expires_at timestamptz,
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, page_id) = 1),
  check ((source = 'PURCHASE') = (payment_id is not null))
);
create index scanner_scan_passes_of_account on scanner_scan_passes (account_id, status);
create index scanner_scan_passes_of_page on scanner_scan_passes (page_id, status);
alter publication supabase_realtime add table scanner_scan_passes;
alter table scanner_scan_passes enable row level security;
create policy "owner" on scanner_scan_passes for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id)
    or (select private.is_staff('PERM-PRICING')));

-- Takes the pass for one run; false when it is not theirs, not for this run, or no longer good.
create function private.use_scan_pass(pass uuid, account uuid, page uuid, action text, quality text) returns boolean
language plpgsql set search_path = '' as $$
begin
  update public.scanner_scan_passes p set status = 'CONSUMED'
  where p.id = pass and (p.page_id = page or (page is null and p.account_id = account))
    and p.action = use_scan_pass.action and p.quality = use_scan_pass.quality
    and p.status = 'AVAILABLE' and (p.expires_at is null or p.expires_at > now());
  return found;
end $$;

-- Until when something is good that was given back: it may have lapsed while it was in use.
create function private.good_again_until(expires_at timestamptz) returns timestamptz
language sql stable as $$
  select case when expires_at < now() + interval '1 day' then now() + interval '1 day' else expires_at end
$$;

-- Gives the pass of a run that gave nothing back.
create function private.return_scan_pass(pass uuid) returns void
language sql set search_path = '' as $$
  update public.scanner_scan_passes set status = 'AVAILABLE', expires_at = private.good_again_until(expires_at)
  where id = pass and status = 'CONSUMED'
$$;


-- Questions to the assistant --------------------------------------------------------------------------

create table assistant_question_packs (
  code text primary key check (code ~ '^[A-Z0-9_]{3,40}$'),
  questions integer not null check (questions between 1 and 9999),
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  price_amount integer not null check (price_amount >= 250),
  price_currency text not null default 'XAF',
  active boolean not null default true,
  sort_order integer not null default 0
);
alter table assistant_question_packs enable row level security;
create policy "members read packs" on assistant_question_packs for select to authenticated using (true);
insert into assistant_question_packs (sort_order, code, questions, quality, price_amount) values
  (1, 'QUESTIONS_10', 10, 'GO', 500), (2, 'QUESTIONS_30', 30, 'GO', 1200),
  (3, 'QUESTIONS_30_PLUS', 30, 'GO_PLUS', 2000), (4, 'QUESTIONS_30_DEEP', 30, 'GO_DEEP', 3500);

create table assistant_question_lots (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  payment_id uuid unique references payments on delete cascade,
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  questions integer not null,
  remaining integer not null check (remaining between 0 and questions),
  expires_at timestamptz not null,
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index assistant_question_lots_of_account on assistant_question_lots (account_id, expires_at);
create index assistant_question_lots_of_page on assistant_question_lots (page_id, expires_at);
alter publication supabase_realtime add table assistant_question_lots;
alter table assistant_question_lots enable row level security;
create policy "owner" on assistant_question_lots for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));

-- Takes one bought question, of the lot that lapses first. Null when none is left; else the lot, which
-- says how good the answer is to be.
create function private.spend_question(account uuid, page uuid) returns public.assistant_question_lots
language sql set search_path = '' as $$
  update public.assistant_question_lots set remaining = remaining - 1
  where id = (
    select id from public.assistant_question_lots
    where (page_id = page or (page is null and account_id = account)) and remaining > 0 and expires_at > now()
    order by expires_at, created_at limit 1 for update)
  returning *
$$;

create function private.return_question(lot uuid) returns void
language sql set search_path = '' as $$
  update public.assistant_question_lots
  set remaining = remaining + 1, expires_at = private.good_again_until(expires_at)
  where id = lot and remaining < questions
$$;


-- How many days a bought pass or question lasts: longer with a plan.
create function private.validity_days(item text, account uuid, page uuid) returns integer
language sql stable security definer set search_path = '' as $$
  select private.setting(
    item || '_VALIDITY_DAYS' || case when private.tier_of(account, page) = 'FREE' then '_NO_SUB' else '' end)
$$;

create function get_paid_item_validity(p_page_id uuid default null) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'scanPassDays', private.validity_days('SCAN_PASS', auth.uid(), p_page_id),
    'assistantPackDays', private.validity_days('ASSISTANT_PACK', auth.uid(), p_page_id))
$$;


-- Staff -----------------------------------------------------------------------------------------------

create function private.require_scan_kind(action text, quality text) returns void
language plpgsql stable set search_path = '' as $$
begin
  if (action in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS')) is not true then
    perform private.refuse('ERR-CREDIT-003', 'action inconnue');
  elsif (quality in ('GO', 'GO_PLUS', 'GO_DEEP')) is not true then
    perform private.refuse('ERR-CREDIT-015', 'niveau inconnu');
  end if;
end $$;

create function admin_set_scanner_credit_cost(
  p_action text, p_quality text, p_cost integer, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.scanner_credit_costs;
begin
  perform private.require_staff('PERM-PRICING', 'ERR-CREDIT-002');
  perform private.require_scan_kind(p_action, p_quality);
  if (p_cost between 1 and 100000) is not true then
    perform private.refuse('ERR-CREDIT-004', 'coût invalide');
  end if;
  select * into stored from public.scanner_credit_costs where action = p_action and quality = p_quality for update;
  perform private.record_change('credit_cost.set', 'scan', p_action || ':' || p_quality,
    to_jsonb(stored), jsonb_build_object('cost', p_cost), p_seen);
  update public.scanner_credit_costs set cost = p_cost where action = p_action and quality = p_quality;
end $$;

create function admin_set_scanner_pay_per_use_price(
  p_action text, p_quality text, p_price_amount integer default null, p_active boolean default false,
  p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.scanner_pay_per_use_prices;
begin
  perform private.require_staff('PERM-PRICING', 'ERR-CREDIT-002');
  perform private.require_scan_kind(p_action, p_quality);
  if p_active is null or p_active and p_price_amount is null or p_price_amount > 9999999 then
    perform private.refuse('ERR-SCANPASS-001', 'un prix est requis pour activer ce niveau');
  elsif p_price_amount < 250 then
    perform private.refuse('ERR-SCANPASS-006', 'un prix plus bas ne couvre pas les frais de l''opérateur');
  end if;
  select * into stored from public.scanner_pay_per_use_prices
  where action = p_action and quality = p_quality for update;
  perform private.record_change('scan_price.set', 'scan', p_action || ':' || p_quality,
    to_jsonb(stored), jsonb_build_object('price_amount', p_price_amount, 'active', p_active), p_seen);
  update public.scanner_pay_per_use_prices set price_amount = p_price_amount, active = p_active
  where action = p_action and quality = p_quality;
end $$;

-- Changes the pack with this code, or adds it after the others.
create function admin_upsert_scanner_credit_pack(
  p_code text, p_credits integer, p_price_amount integer, p_active boolean, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.scanner_credit_packs;
begin
  perform private.require_staff('PERM-PRICING', 'ERR-CREDIT-002');
  if p_code ~ '^(PAGE|PROFILE)_' then
    perform private.refuse('ERR-CREDIT-013', 'préfixe réservé aux abonnements');
  elsif (p_code ~ '^[A-Z][A-Z0-9_]{2,39}$') is not true then
    perform private.refuse('ERR-CREDIT-005', 'code de pack invalide');
  elsif (p_credits between 1 and 1000000 and p_price_amount between 1 and 10000000) is not true or p_active is null then
    perform private.refuse('ERR-CREDIT-004', 'valeur invalide');
  end if;
  -- Nobody else adds a pack meanwhile.
  lock table public.scanner_credit_packs in share row exclusive mode;
  select * into stored from public.scanner_credit_packs where code = p_code;
  perform private.record_change('credit_pack.set', 'credit_pack', p_code, to_jsonb(stored),
    jsonb_build_object('credits', p_credits, 'price_amount', p_price_amount, 'active', p_active), p_seen);
  insert into public.scanner_credit_packs (code, credits, price_amount, active, sort_order)
  values (p_code, p_credits, p_price_amount, p_active,
    (select coalesce(max(sort_order), 0) + 1 from public.scanner_credit_packs))
  on conflict (code) do update
  set credits = excluded.credits, price_amount = excluded.price_amount, active = excluded.active;
end $$;
