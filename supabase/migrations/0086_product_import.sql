-- Products that AI reads from a photo: how many each Page may have read in a month.

create table product_import_wallets (
  page_id uuid primary key references pages on delete cascade,
  balance integer not null check (balance >= 0),
  -- Since the month began: with a new plan, what was used counts against the new allowance.
  used integer not null default 0,
  period_renews_at timestamptz not null default now() + interval '1 month'
);
create index product_import_wallets_to_renew on product_import_wallets (period_renews_at);
alter table product_import_wallets enable row level security;
create policy "team" on product_import_wallets for select to authenticated using (private.is_member(page_id));

create table product_import_runs (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  started_at timestamptz not null default now(),
  -- Null while it is under way.
  worked boolean
);
create index product_import_runs_of on product_import_runs (page_id, started_at);
create index product_import_runs_open on product_import_runs (started_at) where worked is null;
alter table product_import_runs enable row level security;

create function private.product_import_allowance(tier text) returns integer
language sql stable as $$
  select private.tier_limit('PRODUCT_IMPORT_PER_MONTH', tier)
$$;

create function private.sync_import_allowance() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.product_import_wallets as w (page_id, balance)
  values (new.id, private.product_import_allowance(new.subscription_tier))
  on conflict (page_id) do update set balance = greatest(excluded.balance - w.used, 0);
  return null;
end $$;
create trigger import_allowance after insert or update of subscription_tier on pages
  for each row execute function private.sync_import_allowance();

-- Takes one fill before the AI is asked. Returns the run, or why there is none.
create function begin_product_import(p_page_id uuid, out run_id uuid, out problem text)
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_sell_as(p_page_id) then
    problem := 'NOT_ALLOWED';
    return;
  end if;
  -- One after the other, and what is under way counts as failed: else many at once would all be let through.
  perform from public.product_import_wallets where page_id = p_page_id for update;
  if (select count(*) from public.product_import_runs
      where page_id = p_page_id and worked is not true and started_at > now() - interval '1 hour') >= 5
  then
    problem := 'TOO_MANY_FAILURES';
  else
    update public.product_import_wallets set balance = balance - 1, used = used + 1
    where page_id = p_page_id and balance > 0;
    if found then
      insert into public.product_import_runs (page_id) values (p_page_id) returning id into run_id;
    else
      problem := 'NO_CREDIT';
    end if;
  end if;
end $$;

-- Settles a run, once. One that gave nothing is not counted. Returns how many fills are left.
create function end_product_import(p_run_id uuid, p_worked boolean) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  run public.product_import_runs;
begin
  update public.product_import_runs set worked = p_worked where id = p_run_id and worked is null
  returning * into run;
  if not p_worked then
    -- Those of a month that has ended were renewed with it.
    update public.product_import_wallets set balance = balance + 1, used = used - 1
    where page_id = run.page_id and used > 0 and run.started_at >= period_renews_at - interval '1 month';
  end if;
  return (
    select w.balance from public.product_import_wallets w
    join public.product_import_runs r on r.page_id = w.page_id where r.id = p_run_id);
end $$;
revoke execute on function end_product_import from authenticated;

create function jobs.renew_product_imports(at timestamptz) returns void
language sql set search_path = '' as $$
  -- A run that nobody settled was cut off.
  select private.do_each('public.end_product_import($1, false)', array(
    select id from public.product_import_runs where worked is null and started_at < at - interval '10 minutes'
    order by started_at limit 10000), at);
  update public.product_import_wallets w set
    balance = private.product_import_allowance(p.subscription_tier),
    used = 0,
    period_renews_at = private.month_after(w.period_renews_at, p.created_at)
  from public.pages p where p.id = w.page_id and w.period_renews_at <= at;
$$;
