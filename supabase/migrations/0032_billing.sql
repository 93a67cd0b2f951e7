-- Plans, who has which, payments, and the Mobile Money operators that take them.
-- What is sold by the piece stands in 0033, how it is bought in 0034.

create table subscription_plans (
  code text primary key,
  tier text not null check (code in ('PAGE_' || tier, 'PROFILE_' || tier)),
  name text not null,
  -- Whole FCFA per month.
  price_amount integer not null check (price_amount between 1 and 10000000),
  price_currency text not null default 'XAF'
);
alter table subscription_plans enable row level security;
create policy "members read plans" on subscription_plans for select to authenticated using (true);

insert into subscription_plans (code, tier, name, price_amount) values
  ('PROFILE_PREMIUM', 'PREMIUM', 'Premium', 2000),
  ('PAGE_PRO', 'PRO', 'Pro', 4950),
  ('PAGE_BUSINESS', 'BUSINESS', 'Business', 15000),
  ('PAGE_BRAND', 'BRAND', 'Marque', 50000);


create table subscriptions (
  id uuid primary key default gen_random_uuid(),
  subject_account_id uuid references accounts on delete cascade,
  subject_page_id uuid references pages on delete cascade,
  plan_code text not null references subscription_plans,
  -- A paid plan and one without an end wait for each other's end.
  status text not null default 'ACTIVE' check (status in ('ACTIVE', 'PAUSED', 'CANCELLED', 'EXPIRED')),
  starts_at timestamptz not null default now(),
  -- Null for a plan that staff gave without an end.
  ends_at timestamptz,
  paused_at timestamptz,
  -- The month of credits that the pause broke off: a row of their wallet.
  paused_month jsonb,
  payment_method text check (payment_method in ('MOBILE_MONEY', 'CARD')),
  -- What was paid, in FCFA: for the running month of its credits, and for the time after it.
  paid_this_month numeric not null default 0,
  paid_ahead numeric not null default 0,
  created_at timestamptz not null default now(),
  check (num_nonnulls(subject_account_id, subject_page_id) = 1)
);
create unique index subscriptions_of_account on subscriptions (subject_account_id) where status = 'ACTIVE';
create unique index subscriptions_of_page on subscriptions (subject_page_id) where status = 'ACTIVE';
create index subscriptions_history on subscriptions (subject_account_id, created_at desc);
create index subscriptions_page_history on subscriptions (subject_page_id, created_at desc);
create index subscriptions_to_end on subscriptions (ends_at) where status = 'ACTIVE';

alter table subscriptions enable row level security;
create policy "subject" on subscriptions for select to authenticated
  using (subject_account_id = (select auth.uid()) or private.is_member(subject_page_id)
    or (select private.is_staff('PERM-PEOPLE')));
-- What was paid is not for all of a Page's team.
revoke select on subscriptions from authenticated;
grant select (id, subject_account_id, subject_page_id, plan_code, status, starts_at, ends_at, payment_method, created_at)
  on subscriptions to authenticated;
alter publication supabase_realtime add table subscriptions;


create table payments (
  id uuid primary key default gen_random_uuid(),
  -- Who pays; for a Page when there is one. What a Page was bought stays when its buyer leaves.
  account_id uuid references accounts on delete set null,
  page_id uuid references pages on delete cascade,
  idempotency_key uuid not null,
  -- What was offered at the time: later changes of a price or a pack leave it alone.
  kind text not null check (kind in ('PLAN', 'CREDIT_PACK', 'SCAN_PASS', 'QUESTION_PACK')),
  item text not null,
  quality text check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  quantity integer not null check (quantity > 0),
  amount integer not null check (amount > 0),
  currency text not null,
  payment_method text not null check (payment_method in ('MOBILE_MONEY', 'CARD')),
  status text not null default 'PENDING' check (status in ('PENDING', 'SUCCEEDED', 'FAILED', 'CANCELLED')),
  -- A fingerprint of the phone that was asked, to know it again until the payment is settled.
  payer text,
  -- Nobody's phone is asked: staff see to it by giving the plan.
  awaits_staff boolean not null default false,
  network_code text,
  asked_at timestamptz,
  -- Of a plan: which other one makes room for it, and until when that ran, as its buyer was told.
  replaces text,
  replaces_until timestamptz,
  -- The earlier payment that its buyer was given in its place.
  replaced_by uuid references payments on delete cascade,
  -- When the aggregator is asked what became of it, should its callback not have come by then.
  check_at timestamptz,
  -- When the aggregator last said that it hasn't heard the end of it either.
  open_at timestamptz,
  -- When the aggregator took the request.
  initiated_at timestamptz,
  -- What came in, why it bought nothing, and when staff gave it back.
  received integer,
  in_vain text check (in_vain in (
    'payment.too_little', 'payment.buyer_gone', 'payment.plan_given', 'payment.plan_bought')),
  refunded_at timestamptz,
  created_at timestamptz not null default now(),
  settled_at timestamptz,
  unique (account_id, idempotency_key)
);
create index payments_recent on payments (account_id, created_at desc);
create index payments_of_page on payments (page_id, created_at desc);
create index payments_pending on payments (created_at) where status = 'PENDING';
create index payments_in_vain on payments (settled_at) where in_vain is not null and refunded_at is null;

alter table payments enable row level security;
create policy "payer" on payments for select to authenticated
  using (account_id = (select auth.uid()) or (select private.is_staff('PERM-PRICING')));

-- Who is no longer of a Page's team asks staff for nothing in its name.
create function private.drop_asked_plans() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.payments set status = 'CANCELLED', settled_at = now()
  where page_id = old.page_id and account_id = old.account_id and awaits_staff and status = 'PENDING';
  return null;
end $$;
create trigger drop_asked_plans after delete on page_members for each row execute function private.drop_asked_plans();


-- Operators -------------------------------------------------------------------------------------------

create table payment_network_rates (
  network_code text,
  country_code text check (country_code ~ '^[A-Z]{2}$'),
  network_name text not null,
  country_name text not null,
  currency text not null,
  payin_available boolean not null default false,
  payin_otp_required boolean not null default false,
  payin_tiers jsonb check (jsonb_typeof(payin_tiers) = 'array'),
  primary key (network_code, country_code)
);
alter table payment_network_rates enable row level security;
create policy "members read operators" on payment_network_rates for select to authenticated using (true);

create table payment_rate_sync_state (
  id boolean primary key default true check (id),
  last_synced_at timestamptz,
  last_status text,
  last_error text,
  network_count integer not null default 0
);
alter table payment_rate_sync_state enable row level security;
create policy "staff" on payment_rate_sync_state for select to authenticated
  using ((select private.is_staff('PERM-PRICING')));
insert into payment_rate_sync_state default values;

-- Takes over what the aggregator offers now. An error keeps the last good list.
create function save_payment_rates(p_rates jsonb, p_error text default null) returns void
language plpgsql set search_path = '' as $$
begin
  if p_error is null then
    delete from public.payment_network_rates where true;
    insert into public.payment_network_rates
    select * from jsonb_populate_recordset(null::public.payment_network_rates, p_rates);
  end if;
  update public.payment_rate_sync_state set
    last_synced_at = now(),
    last_status = case when p_error is null then 'OK' else 'FAILED' end,
    last_error = p_error,
    network_count = (select count(*) from public.payment_network_rates)
  where id;
end $$;
revoke execute on function save_payment_rates from authenticated;

create function jobs.sync_payment_rates(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.call_function('payment-rates-sync') from public.payment_rate_sync_state
  where last_synced_at is null
    or last_synced_at <= at - case last_status when 'FAILED' then interval '1 hour' else interval '1 day' end
$$;


-- Having a plan ---------------------------------------------------------------------------------------

create function private.tier_of(account uuid, page uuid) returns text
language sql stable security definer set search_path = '' as $$
  select case when page is null
    then (select subscription_tier from public.accounts where id = account)
    else (select subscription_tier from public.pages where id = page)
  end
$$;

create function private.set_tier(account uuid, page uuid, tier text) returns void
language sql set search_path = '' as $$
  update public.accounts set subscription_tier = tier where id = account and page is null;
  update public.pages set subscription_tier = tier where id = page;
$$;

-- Has others wait who change the same plan.
create function private.hold_plan(account uuid, page uuid) returns void
language sql set search_path = '' as $$
  select from public.accounts where id = account and page is null for no key update;
  select from public.pages where id = page for no key update;
$$;

-- Ends what runs; a plan that waited for that goes on.
create function private.end_running_plan(account uuid, page uuid, how text default 'CANCELLED') returns void
language plpgsql set search_path = '' as $$
declare
  next public.subscriptions;
begin
  update public.subscriptions set status = how, ends_at = case how when 'EXPIRED' then ends_at else now() end
  where status = 'ACTIVE' and (subject_page_id = page or (page is null and subject_account_id = account));
  select * into next from public.subscriptions
  where status = 'PAUSED' and (subject_page_id = page or (page is null and subject_account_id = account))
  order by paused_at desc, created_at desc limit 1;
  update public.subscriptions
  set status = 'ACTIVE', ends_at = ends_at + (now() - paused_at), paused_at = null, paused_month = null
  where id = next.id;
  perform private.set_tier(account, page, coalesce(
    (select tier from public.subscription_plans where code = next.plan_code), 'FREE'));
  perform private.resume_month(next);
end $$;

-- Ends whatever plan a Page, or an account, has.
create function private.end_plan(account uuid, page uuid) returns void
language sql set search_path = '' as $$
  select private.hold_plan(account, page);
  update public.subscriptions set status = 'CANCELLED', ends_at = now()
  where status = 'PAUSED' and (subject_page_id = page or (page is null and subject_account_id = account));
  select private.end_running_plan(account, page);
$$;

-- A month later. What began on a 31st ends earlier in a short month, and on the 31st again after it.
create function private.month_after(moment timestamptz, began_at timestamptz) returns timestamptz
language sql stable as $$
  select later + case when extract(day from moment + interval '1 day') = 1
    then make_interval(days => greatest(0, least(
      extract(day from began_at),
      extract(day from date_trunc('month', later) + interval '1 month - 1 day')) - extract(day from later))::integer)
    else interval '0' end
  from (select moment + interval '1 month' as later) plain
$$;

-- How long a plan lasts for this money, at this price a month.
create function private.time_for(money numeric, price integer) returns interval
language sql stable as $$
  select (now() + interval '1 month' - now()) * (money / price)::float8
$$;

-- Gives a plan to a Page, or to an account: a month for what was paid, or without an end. Paying for the plan
-- that one has adds to it. Another paid plan takes its place at once, and lasts longer by what was left.
create function private.start_plan(
  account uuid, page uuid, plan text, method text default null, paid integer default null
) returns void
language plpgsql set search_path = '' as $$
declare
  former public.subscriptions;
  is_renewal boolean;
  left_over numeric := 0;
begin
  perform private.hold_plan(account, page);
  select * into former from public.subscriptions
  where status = 'ACTIVE' and (subject_page_id = page or (page is null and subject_account_id = account));
  is_renewal := former.plan_code = plan and former.ends_at is not null and paid is not null;
  -- Whatever was asked of staff is answered with it; but not a better plan with one more month of this one.
  update public.payments set status = 'CANCELLED', settled_at = now()
  where awaits_staff and status = 'PENDING'
    and (page_id = page or (page is null and page_id is null and account_id = account))
    and not (is_renewal and item <> plan and amount > paid);

  if is_renewal then
    update public.subscriptions set
      ends_at = private.month_after(greatest(ends_at, now()), starts_at),
      payment_method = method,
      paid_ahead = paid_ahead + paid
    where id = former.id;
    return;
  end if;
  -- Nobody uses credits meanwhile.
  perform from public.scanner_credit_wallets
  where page_id = page or (page is null and account_id = account) for no key update;
  if (former.ends_at is null) = (paid is null) then
    left_over := coalesce(private.paid_rest(former), 0);
    update public.subscriptions set status = 'CANCELLED', ends_at = now() where id = former.id;
  else
    perform private.pause_plan(former);
  end if;
  insert into public.subscriptions
    (subject_account_id, subject_page_id, plan_code, payment_method, paid_ahead, ends_at)
  values (case when page is null then account end, page, plan, method, coalesce(paid + left_over, 0),
    now() + private.time_for(paid + left_over, paid));
  perform private.set_tier(account, page, p.tier) from public.subscription_plans p where p.code = plan;
end $$;

-- `p_seen` is the plan that its person was asked about, and `p_seen_end` until when it ran, null without an end.
create function cancel_own_subscription(
  p_page_id uuid default null, p_seen text default null, p_seen_end timestamptz default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  running public.subscriptions;
begin
  -- A suspended Page's plan can be ended, too.
  if p_page_id is not null and not (private.is_member(p_page_id, 'OWNER', 'ADMIN') and private.has_seat(p_page_id)) then
    perform private.forbid('only the Page''s owner and admins end its plan');
  end if;
  perform private.require_good_standing();
  perform private.hold_plan(auth.uid(), p_page_id);
  select * into running from public.subscriptions
  where status = 'ACTIVE' and (subject_page_id = p_page_id or (p_page_id is null and subject_account_id = auth.uid()));
  if private.tier_of(auth.uid(), p_page_id) = 'FREE' then
    perform private.refuse('ERR-BILLING-001', 'pas d''abonnement payant à résilier');
  -- A colleague may have paid for another plan meanwhile, or for one more month of this one.
  elsif p_seen is not null
    and (p_seen, p_seen_end) is distinct from (private.tier_of(auth.uid(), p_page_id), running.ends_at)
  then
    perform private.refuse('ERR-BILLING-002', 'cette formule a changé entre-temps');
  elsif running.ends_at is null then
    -- Staff gave it, maybe over a paid one: that goes on.
    perform private.end_running_plan(auth.uid(), p_page_id);
  else
    perform private.end_plan(auth.uid(), p_page_id);
  end if;
end $$;

create function private.end_expired(subscription uuid, at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  ended public.subscriptions;
begin
  select * into ended from public.subscriptions where id = subscription;
  -- A payment that is being confirmed may have made the plan last longer.
  perform private.hold_plan(ended.subject_account_id, ended.subject_page_id);
  if exists (
    select from public.subscriptions where id = subscription and status = 'ACTIVE' and ends_at <= at)
  then
    perform private.end_running_plan(ended.subject_account_id, ended.subject_page_id, 'EXPIRED');
  end if;
end $$;

create function jobs.end_plans(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.do_each('private.end_expired($1, $2)', array(
    select id from public.subscriptions where status = 'ACTIVE' and ends_at <= at
    order by ends_at limit 10000), at)
$$;


-- Staff -----------------------------------------------------------------------------------------------

create function admin_set_subscription_plan_price(p_code text, p_price_amount integer, p_seen jsonb default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.subscription_plans;
begin
  perform private.require_staff('PERM-PRICING', 'ERR-CREDIT-002');
  select * into stored from public.subscription_plans where code = p_code for update;
  if not found then
    perform private.refuse('ERR-CREDIT-006', 'formule inconnue');
  elsif (p_price_amount between 1 and 10000000) is not true then
    perform private.refuse('ERR-CREDIT-004', 'prix invalide');
  end if;
  perform private.record_change('plan_price.set', 'plan', p_code,
    to_jsonb(stored), jsonb_build_object('price_amount', p_price_amount), p_seen);
  update public.subscription_plans set price_amount = p_price_amount where code = p_code;
end $$;
