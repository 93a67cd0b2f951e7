-- The scanner: paid runs, the authenticity scans that they leave, and their photos.
-- Skin analyses stand in 0083, sharing by code in 0084.

create function get_scanner_authenticity_max_photos() returns integer
language sql stable security definer set search_path = '' as $$
  select private.setting('SCANNER_AUTHENTICITY_MAX_PHOTOS')
$$;
create function get_scanner_skin_max_photos() returns integer
language sql stable security definer set search_path = '' as $$
  select private.setting('SCANNER_SKIN_MAX_PHOTOS')
$$;


-- Runs ------------------------------------------------------------------------------------------------
-- A run is paid when it begins. What it gives is stored in the step that ends it; a run that gives
-- nothing is paid back, also when the function that made it has died.

create table scanner_runs (
  id uuid primary key default gen_random_uuid(),
  action text not null check (action in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS')),
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  started_by uuid not null references accounts on delete cascade,
  photos text[] not null,
  -- Paid by one of the two.
  credits integer not null default 0,
  -- Of the credits, those that came with the plan, and when they lapse.
  period_credits integer not null default 0,
  period_renews_at timestamptz,
  scan_pass_id uuid references scanner_scan_passes on delete set null,
  status text not null default 'RUNNING' check (status in ('RUNNING', 'PAID', 'RETURNED')),
  started_at timestamptz not null default now(),
  owner_id uuid not null generated always as (coalesce(page_id, account_id)) stored,
  check (num_nonnulls(account_id, page_id) = 1)
);
create unique index scanner_runs_one_at_a_time on scanner_runs (owner_id) where status = 'RUNNING';
create index scanner_runs_failed on scanner_runs (started_by, started_at) where status = 'RETURNED';
alter table scanner_runs enable row level security;

-- Ends a run: paid for, or given back. False when it had ended before.
create function private.end_scan_run(run uuid, charged boolean) returns boolean
language plpgsql set search_path = '' as $$
declare
  ended public.scanner_runs;
begin
  update public.scanner_runs set status = case when charged then 'PAID' else 'RETURNED' end
  where id = run and status = 'RUNNING' returning * into ended;
  if ended.id is null then
    return false;
  end if;
  if not charged and ended.credits > 0 then
    perform private.return_scan_credits(
      ended.account_id, ended.page_id, ended.credits, ended.period_credits, ended.period_renews_at);
  elsif not charged then
    perform private.return_scan_pass(ended.scan_pass_id);
  end if;
  return true;
end $$;

-- Longer than any function runs.
create function jobs.return_dead_scan_runs(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.do_each('private.end_scan_run($1, false)', array(
    select id from public.scanner_runs where status = 'RUNNING' and started_at < at - interval '10 minutes'
    order by started_at limit 10000), at)
$$;

create function private.is_own_scanner_photo(path text, action text) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_own_scan(path) and split_part(path, '/', 2) = lower(action)
    and exists (select from storage.objects where bucket_id = 'scanner-media' and name = path)
$$;

-- Checks all that a run needs and takes its price: the pass, if one is named, else credits. `p_credits` is
-- what its owner was shown: nobody pays another price.
create function begin_scan_run(
  p_action text, p_quality text, p_photos text[], p_page_id uuid default null, p_scan_pass_id uuid default null,
  p_credits integer default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  account constant uuid := case when p_page_id is null then auth.uid() end;
  price integer;
  wallet public.scanner_credit_wallets;
  run uuid;
begin
  perform private.require_good_standing();
  if p_page_id is not null and not private.may_act_as(p_page_id) then
    perform private.forbid('not of this Page''s team');
  end if;
  if cardinality(p_photos) > private.setting(
    case p_action when 'SKIN_ANALYSIS' then 'SCANNER_SKIN_MAX_PHOTOS' else 'SCANNER_AUTHENTICITY_MAX_PHOTOS' end)
  then
    -- Staff may have lowered the limit since the photos were chosen.
    perform private.refuse('ERR-SCANNER-059', 'trop de photos');
  end if;
  if coalesce(cardinality(p_photos), 0) = 0
    or exists (select from unnest(p_photos) path where private.is_own_scanner_photo(path, p_action) is not true)
  then
    perform private.forbid('not photos of yours for this scan');
  end if;
  select cost into price from public.scanner_credit_costs where action = p_action and quality = p_quality;
  if price is null then
    perform private.refuse('ERR-SCANNER-055', 'qualité d''analyse inconnue');
  end if;

  -- One at a time: whoever asks twice waits here for the first to be written down.
  select * into wallet from public.scanner_credit_wallets where page_id = p_page_id or account_id = account for update;
  if exists (select from public.scanner_runs where owner_id = coalesce(p_page_id, account) and status = 'RUNNING') then
    perform private.refuse('ERR-SCANNER-058', 'une analyse est déjà en cours');
  end if;
  if exists (
    select from public.scanner_runs
    where started_by = auth.uid() and status = 'RETURNED' and started_at > now() - interval '1 day'
    having count(*) >= private.setting('SCANNER_FAILURE_MAX_PER_DAY')
      or count(*) filter (
          where started_at > now() - make_interval(mins => private.setting('SCANNER_FAILURE_WINDOW_MINUTES')))
        >= private.setting('SCANNER_FAILURE_MAX_ATTEMPTS'))
  then
    perform private.refuse('ERR-SCANNER-056', 'trop d''analyses non abouties');
  end if;

  if p_scan_pass_id is not null then
    price := 0;
    if not private.use_scan_pass(p_scan_pass_id, account, p_page_id, p_action, p_quality) then
      perform private.refuse('ERR-SCANPASS-002', 'ce scan payé n''est plus utilisable');
    end if;
  elsif price <> p_credits then
    perform private.refuse('ERR-CREDIT-018', 'le coût de ce scan a changé');
  elsif not private.spend_scan_credits(account, p_page_id, price) then
    perform private.refuse('ERR-CREDIT-001', 'pas assez de crédits');
  end if;
  insert into public.scanner_runs
    (action, quality, account_id, page_id, started_by, photos, credits, period_credits, period_renews_at, scan_pass_id)
  values (p_action, p_quality, account, p_page_id, auth.uid(), p_photos, price,
    least(price, wallet.period_balance), wallet.period_renews_at, p_scan_pass_id)
  returning id into run;
  return run;
end $$;

-- Gives back what a run cost that came to nothing.
create function return_scan_run(p_run_id uuid) returns void
language sql set search_path = '' as $$
  select private.end_scan_run(p_run_id, false)
$$;
revoke execute on function return_scan_run from authenticated;


-- Authenticity scans ----------------------------------------------------------------------------------

create table product_authenticity_scans (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  -- The first photo.
  storage_path text not null,
  decision text not null check (decision in ('AUTHENTIC', 'SUSPICIOUS', 'COUNTERFEIT', 'INSUFFICIENT')),
  confidence numeric not null check (confidence between 0 and 1),
  -- Says which text a verdict without a report is shown with. There is none for a suspicion.
  template_code text check (template_code ~ '^[A-Z0-9]+_T[123]$'),
  verification_tier text not null check (verification_tier in ('N0', 'N1')),
  verification_report jsonb check (jsonb_typeof(verification_report) = 'object'),
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  -- Made by the app: good for recognising one's own photos, and no proof of anything.
  content_hash text check (content_hash ~ '^[0-9a-f]{64}$'),
  detected_gtin text check (detected_gtin ~ '^(\d{8}|\d{12,14})$'),
  qr_url text,
  -- Brand and product as printed.
  detected_label text,
  -- By which the same number is found on other products of the brand.
  serial_key text,
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, page_id) = 1),
  check (decision <> 'SUSPICIOUS' or template_code is null)
);
create index authenticity_scans_of_account on product_authenticity_scans (account_id, created_at desc);
create index authenticity_scans_of_page on product_authenticity_scans (page_id, created_at desc);
create index authenticity_scans_serial on product_authenticity_scans (serial_key) where serial_key is not null;
alter table product_authenticity_scans enable row level security;
create policy "owner" on product_authenticity_scans for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));

create table product_authenticity_scan_media (
  scan_id uuid references product_authenticity_scans on delete cascade,
  position integer,
  storage_path text not null,
  primary key (scan_id, position)
);
create index authenticity_scan_media_path on product_authenticity_scan_media (storage_path);
alter table product_authenticity_scan_media enable row level security;
create policy "readers of the scan" on product_authenticity_scan_media for select to authenticated
  using (exists (select from product_authenticity_scans where id = scan_id));

-- Products of the shops that look like the scanned one.
create table product_authenticity_scan_matches (
  scan_id uuid references product_authenticity_scans on delete cascade,
  product_id uuid references products on delete cascade,
  -- Who sells it.
  page_id uuid not null references pages on delete cascade,
  similarity_score numeric not null check (similarity_score between 0 and 1),
  -- The very product; others may be of another strength, size or use.
  is_same boolean not null default false,
  created_at timestamptz not null default now(),
  primary key (scan_id, product_id)
);
create index authenticity_scan_matches_of_page on product_authenticity_scan_matches (page_id, created_at desc);
create index authenticity_scan_matches_of_product on product_authenticity_scan_matches (product_id);
alter table product_authenticity_scan_matches enable row level security;
create policy "readers of the scan" on product_authenticity_scan_matches for select to authenticated
  using (exists (select from product_authenticity_scans where id = scan_id));

create function private.log_match() returns trigger
language plpgsql as $$
begin
  perform private.log_event(new.page_id, 'AUTHENTICITY_MATCH', coalesce(account_id, page_id), new.product_id,
    to_jsonb(round(new.similarity_score * 100)))
  from public.product_authenticity_scans where id = new.scan_id;
  return null;
end $$;
create trigger log_event after insert on product_authenticity_scan_matches
  for each row execute function private.log_match();

-- Products with nearly this name, alone or after the brand. Those that are less alike are looked for only where few
-- shops with a plan have a nearer one: a usual name is a little like ten thousand others.
create function private.named_nearly(name text, whole text) returns uuid[]
language plpgsql stable set search_path = '' set plan_cache_mode = force_custom_plan
-- To compare texts costs more than the planner thinks, which would read all products.
set enable_seqscan = off as $$
declare
  near uuid[] := '{}';
  alike uuid[];
  with_plan integer;
  likeness text;
begin
  foreach likeness in array array['0.7', '0.5', '0.3'] loop
    -- How alike `%` asks two texts to be.
    perform set_config('pg_trgm.similarity_threshold', likeness, true);
    select array_agg(p.id), count(*) filter (where shop.subscription_tier <> 'FREE') into alike, with_plan
    from public.products p join public.pages shop on shop.id = p.page_id
    where p.deleted_at is null and (shop.subscription_tier <> 'FREE' or cardinality(near) < 50)
      and (p.name_normalized operator(extensions.%) named_nearly.name or p.name_normalized operator(extensions.%) whole);
    near := near || alike;
    exit when with_plan >= 50;
  end loop;
  return near;
end $$;

-- What shops sell under this name: one that sells this very product first, then shops with a plan, which the
-- app suggests, however many others sell the same. A similar name may be that of another strength or size.
create function match_scanned_product(p_name text, p_brand text default null)
returns table (product_id uuid, page_id uuid, page_name text, is_verified boolean, similarity real, is_same boolean)
language plpgsql stable set search_path = '' as $$
#variable_conflict use_column
declare
  wanted constant text := private.search_form(btrim(p_name));
  maker constant text := private.search_form(btrim(p_brand));
  whole constant text := coalesce(maker || ' ', '') || wanted;
  near constant uuid[] := private.named_nearly(wanted, whole);
begin
  return query
  with alike as materialized (
    select p.id as product, shop.id as shop, shop.name, shop.verification_status = 'VERIFIED' as is_verified,
      shop.subscription_tier <> 'FREE' as has_plan, likeness.score,
      -- Brands that sell their own products leave their name out of them.
      coalesce(p.name_normalized = wanted and coalesce(p.brand_normalized, shop.name_normalized) = maker, false) as is_same
    from public.products p join public.pages shop on shop.id = p.page_id,
      lateral (select greatest(
        extensions.similarity(p.name_normalized, wanted),
        extensions.similarity(coalesce(p.brand_normalized || ' ', '') || p.name_normalized, whole)) as score) likeness
    where p.id = any (near)
      and (p.brand is null or maker is null or extensions.similarity(p.brand_normalized, maker) > 0.4)
      and likeness.score >= 0.4
  ), best as materialized (
    -- To ask of a thousand shops whether they are open would take longer than all the rest.
    (select * from alike order by is_same desc, is_verified desc, score desc, product limit 50)
    union
    (select * from alike order by has_plan desc, is_same desc, score desc, product limit 50)
  ), sold as (
    select *, row_number() over (order by is_same desc, is_verified desc, score desc, product) as place
    from best where shop in (select private.run_pages(array(select distinct shop from best)))
  )
  select product, shop, name, is_verified, score, is_same from sold
  order by is_same and place = 1 desc, has_plan desc, is_same desc, score desc, product limit 10;
end $$;
revoke execute on function match_scanned_product from authenticated;

-- Where others than the run's owner have scanned the same serial number.
create function find_reused_serial(p_run_id uuid, p_serial_key text)
returns table (country text, city text, count bigint)
language sql stable set search_path = '' as $$
  select coalesce(shop.address ->> 'country', person.country), coalesce(shop.address ->> 'city', person.city),
    count(distinct coalesce(s.page_id, s.account_id))
  from public.scanner_runs run
    join public.product_authenticity_scans s
      on s.serial_key = p_serial_key and coalesce(s.page_id, s.account_id) <> run.owner_id
      -- Nor the same person under another identity.
      and s.account_id is distinct from run.started_by
      and not exists (
        select from public.page_members m where m.page_id = s.page_id and m.account_id = run.started_by)
    left join public.pages shop on shop.id = s.page_id
    left join public.profiles person on person.account_id = s.account_id
  where run.id = p_run_id
  group by 1, 2 order by 3 desc, 1, 2 limit 50
$$;
revoke execute on function find_reused_serial from authenticated;

-- Stores what a run found, and settles it in the same step.
create function save_authenticity_scan(p_run_id uuid, p_scan jsonb, p_matches jsonb, p_charged boolean) returns uuid
language plpgsql set search_path = '' as $$
declare
  run public.scanner_runs;
  scan uuid;
begin
  if not private.end_scan_run(p_run_id, p_charged) then
    perform private.refuse('ERR-SCANNER-050', 'cette analyse a été interrompue');
  end if;
  select * into run from public.scanner_runs where id = p_run_id;
  insert into public.product_authenticity_scans
    (account_id, page_id, storage_path, quality, decision, confidence, template_code, verification_tier,
     verification_report, content_hash, detected_gtin, qr_url, detected_label, serial_key)
  select run.account_id, run.page_id, run.photos[1], run.quality, decision, confidence, template_code,
    verification_tier, verification_report, content_hash, detected_gtin, qr_url, detected_label, serial_key
  from jsonb_populate_record(null::public.product_authenticity_scans, p_scan)
  returning id into scan;
  insert into public.product_authenticity_scan_media (scan_id, position, storage_path)
  select scan, place - 1, path from unnest(run.photos) with ordinality as photo (path, place);
  insert into public.product_authenticity_scan_matches (scan_id, product_id, page_id, similarity_score, is_same)
  select scan, p.id, p.page_id, m.similarity, coalesce(m.is_same, false)
  from jsonb_to_recordset(p_matches) as m (product_id uuid, similarity numeric, is_same boolean)
    join public.products p on p.id = m.product_id
  -- Each match is counted for its shop: in one order for everybody, or two scans could wait for each other.
  order by p.page_id, p.id;
  return scan;
end $$;
revoke execute on function save_authenticity_scan from authenticated;

create function delete_product_authenticity_scan(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.product_authenticity_scans
  where id = p_id and (account_id = auth.uid() or private.may_act_as(page_id));
  -- Deleted twice is deleted: the first answer may have got lost.
  if not found and exists (select from public.product_authenticity_scans where id = p_id) then
    perform private.forbid('not a scan of yours');
  end if;
  perform private.call_function('scanner-photos-cleanup');
end $$;
