-- What staff can turn without a release: platform settings, the limits of each plan, app versions.

create table platform_settings (
  key text primary key,
  section text not null check (section in (
    'DATA_RETENTION', 'SCANNER', 'SCANNER_PAY_PER_USE', 'SCANNER_FAILURE_BRAKE', 'BEAUTY_ASSISTANT',
    'EMAIL_INTEGRITY', 'EMAIL_SENDING')),
  unit text not null check (unit in ('DAYS', 'MONTHS', 'PHOTOS', 'QUESTIONS', 'MINUTES', 'ATTEMPTS', 'EMAILS')),
  value integer not null,
  default_value integer not null,
  min_value integer not null,
  max_value integer not null,
  sort_order integer not null,
  updated_at timestamptz,
  check (value between min_value and max_value)
);
-- Where a value that lost a digit would erase a year, or lock everybody out, the lowest one still leaves time.
alter table platform_settings enable row level security;

insert into platform_settings (sort_order, key, section, unit, value, default_value, min_value, max_value)
select row_number() over (), key, section, unit, value, value, low, high
from (values
  ('RT_INSIGHTS_IDENTITY_RETENTION_DAYS', 'DATA_RETENTION',        'DAYS',      90, 7, 3650),
  ('RT_INSIGHTS_ROW_RETENTION_MONTHS',    'DATA_RETENTION',        'MONTHS',    12, 3, 120),
  ('SCANNER_AUTHENTICITY_MAX_PHOTOS',     'SCANNER',               'PHOTOS',     6, 1, 10),
  ('SCANNER_SKIN_MAX_PHOTOS',             'SCANNER',               'PHOTOS',     6, 1, 10),
  ('SCAN_PASS_VALIDITY_DAYS',             'SCANNER_PAY_PER_USE',   'DAYS',      90, 1, 365),
  ('SCAN_PASS_VALIDITY_DAYS_NO_SUB',      'SCANNER_PAY_PER_USE',   'DAYS',      30, 1, 365),
  ('SCAN_GIFT_VALIDITY_DAYS',             'SCANNER_PAY_PER_USE',   'DAYS',      30, 1, 365),
  ('SCANNER_FAILURE_MAX_ATTEMPTS',        'SCANNER_FAILURE_BRAKE', 'ATTEMPTS',   5, 1, 100),
  ('SCANNER_FAILURE_WINDOW_MINUTES',      'SCANNER_FAILURE_BRAKE', 'MINUTES',   30, 1, 1440),
  ('SCANNER_FAILURE_MAX_PER_DAY',         'SCANNER_FAILURE_BRAKE', 'ATTEMPTS',  20, 1, 1000),
  ('ASSISTANT_PACK_VALIDITY_DAYS',        'BEAUTY_ASSISTANT',      'DAYS',      90, 1, 365),
  ('ASSISTANT_PACK_VALIDITY_DAYS_NO_SUB', 'BEAUTY_ASSISTANT',      'DAYS',      30, 1, 365),
  ('EMAIL_REVERIFICATION_INTERVAL_DAYS',  'EMAIL_INTEGRITY',       'DAYS',     180, 30, 3650),
  ('EMAIL_REVERIFICATION_GRACE_DAYS',     'EMAIL_INTEGRITY',       'DAYS',      14, 7, 365),
  ('EMAIL_DAILY_SEND_CAP',                'EMAIL_SENDING',         'EMAILS',   200, 0, 100000)
) as setting (key, section, unit, value, low, high);

create function private.setting(key text) returns integer
language sql stable security definer set search_path = '' as $$
  select s.value from public.platform_settings s where s.key = setting.key
$$;

-- Ends every change of a setting: tells the log what became of what. `seen` is what stood on their screen: a value
-- that somebody else changed since is not overwritten before they were shown it. An empty one adds something.
create function private.record_change(
  action text, target_type text, target_id text, was jsonb, wanted jsonb, seen jsonb
) returns void
language plpgsql set search_path = '' as $$
declare
  changed constant text[] := array(
    select key from jsonb_each(wanted) where value is distinct from was -> key order by key);
begin
  if exists (select from unnest(changed) key where seen is not null and coalesce(seen -> key, 'null') <> coalesce(was -> key, 'null')) then
    perform private.refuse('ERR-SETTING-005', 'changé entre-temps par quelqu''un d''autre');
  elsif cardinality(changed) > 0 then
    perform private.record_action(action, target_type, target_id, (
      select jsonb_object_agg(key, jsonb_build_array(was -> key, wanted -> key)) from unnest(changed) key));
  end if;
end $$;

-- Null for whatever is not a whole number.
create function private.whole_number(value jsonb) returns integer
language sql immutable as $$
  select case when value::text ~ '^\d{1,9}$' then value::text::integer end
$$;

create function get_platform_settings()
returns table (key text, section text, unit text, value integer, default_value integer, min_value integer,
  max_value integer, updated_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-SETTING-001');
  return query
  select s.key, s.section, s.unit, s.value, s.default_value, s.min_value, s.max_value, s.updated_at
  from public.platform_settings s order by s.sort_order;
end $$;

create function admin_set_platform_settings(p_values jsonb, p_seen jsonb default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored jsonb;
  merged jsonb;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-SETTING-001');
  -- All of them, since some have to fit each other.
  perform from public.platform_settings order by key for update;
  select jsonb_object_agg(key, value) into stored from public.platform_settings;
  merged := stored || p_values;
  if exists (select from jsonb_object_keys(p_values) key where not stored ? key) then
    perform private.refuse('ERR-SETTING-002', 'réglage inconnu');
  elsif exists (
    select from public.platform_settings
    where (private.whole_number(merged -> key) between min_value and max_value) is not true)
  then
    perform private.refuse('ERR-SETTING-003', 'valeur hors des bornes');
  end if;
  perform private.record_change('settings.set', 'settings', null, stored, p_values, p_seen);
  if private.whole_number(merged -> 'RT_INSIGHTS_ROW_RETENTION_MONTHS') * 30
    < private.whole_number(merged -> 'RT_INSIGHTS_IDENTITY_RETENTION_DAYS')
  then
    perform private.refuse('ERR-SETTING-004', 'les lignes ne peuvent pas partir avant les identités');
  end if;
  update public.platform_settings set value = private.whole_number(merged -> key), updated_at = now()
  where value <> private.whole_number(merged -> key);
end $$;

create function get_email_reverification_policy() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'intervalDays', private.setting('EMAIL_REVERIFICATION_INTERVAL_DAYS'),
    'graceDays', private.setting('EMAIL_REVERIFICATION_GRACE_DAYS'))
$$;


-- How much each plan allows. `max_value` means "without limit" where `allows_unlimited` says so.

create table tier_limits (
  limit_key text primary key,
  scope text not null check (scope in ('PAGE', 'PROFILE')),
  section text not null check (section in (
    'PROMO_CODE', 'FOLLOW_CODE', 'PROFILE_PAGES', 'CATALOG', 'TEAM', 'SCANNER_CREDITS', 'PRODUCT_IMPORT',
    'BEAUTY_ASSISTANT')),
  min_value integer not null default 0,
  max_value integer not null check (max_value <= 999999999),
  allows_unlimited boolean not null default false,
  "values" jsonb not null,
  defaults jsonb not null,
  sort_order integer not null,
  updated_at timestamptz
);
alter table tier_limits enable row level security;
-- The app watches the Page allowance; a subscriber is told only of rows that it may read.
create policy "members read limits" on tier_limits for select to authenticated using (true);
alter publication supabase_realtime add table tier_limits;

insert into tier_limits (sort_order, limit_key, scope, section, max_value, allows_unlimited, "values", defaults)
select row_number() over (), key, 'PAGE', section, high, unlimited, tiers, tiers
from (
  select key, section, high, unlimited,
    jsonb_build_object('FREE', free, 'PRO', pro, 'BUSINESS', business, 'BRAND', brand) as tiers
  from (values
    ('PROMO_CODES',                      'PROMO_CODE',         100, false,  1,  10,   30,      100),
    ('FOLLOW_CODES',                     'FOLLOW_CODE',        100, false,  1,   5,   20,       50),
    ('CATALOG_PRODUCTS',                 'CATALOG',         100000, false, 20, 200, 1000,    10000),
    ('CATALOG_RANGES',                   'CATALOG',      999999999, true,   2,  20,  100, 999999999),
    ('PAGE_ADMINS',                      'TEAM',         999999999, true,   3,   5,   20, 999999999),
    ('SCANNER_CREDITS_PAGE',             'SCANNER_CREDITS', 100000, false,  0,  30,  100,      300),
    ('PRODUCT_IMPORT_PER_MONTH',         'PRODUCT_IMPORT',  100000, false,  3,  50,  300,     2000),
    ('ASSISTANT_QUESTIONS_PER_DAY_PAGE', 'BEAUTY_ASSISTANT',  1000, false,  0,  20,   50,      100)
  ) as page_limit (key, section, high, unlimited, free, pro, business, brand)
) page_limits;

insert into tier_limits (sort_order, limit_key, scope, section, min_value, max_value, "values", defaults)
select 100 + row_number() over (), key, 'PROFILE', section, low, high, tiers, tiers
from (
  select key, section, low, high, jsonb_build_object('FREE', free, 'PREMIUM', premium) as tiers
  from (values
    ('PAGES_PER_PROFILE',                   'PROFILE_PAGES',    1,    100, 2, 10),
    ('SCANNER_CREDITS_PROFILE',             'SCANNER_CREDITS',  0, 100000, 0, 30),
    ('ASSISTANT_QUESTIONS_PER_DAY_PROFILE', 'BEAUTY_ASSISTANT', 0,   1000, 0, 20)
  ) as profile_limit (key, section, low, high, free, premium)
) profile_limits;

create function get_tier_limits()
returns table (limit_key text, scope text, section text, min_value integer, max_value integer,
  allows_unlimited boolean, "values" jsonb, defaults jsonb, updated_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select limit_key, scope, section, min_value, max_value, allows_unlimited, "values", defaults, updated_at
  from public.tier_limits order by sort_order
$$;

create function private.tier_limit(key text, tier text) returns integer
language sql stable security definer set search_path = '' as $$
  select (l."values" ->> tier)::integer from public.tier_limits l where l.limit_key = key
$$;

create function admin_set_tier_limits(p_limit_key text, p_values jsonb, p_seen jsonb default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.tier_limits;
  merged jsonb;
  tiers text[];
begin
  perform private.require_staff('PERM-PRICING', 'ERR-LIMIT-001');
  select * into stored from public.tier_limits where limit_key = p_limit_key for update;
  if not found or exists (select from jsonb_object_keys(p_values) tier where not stored."values" ? tier) then
    perform private.refuse('ERR-LIMIT-002', 'limite ou formule inconnue');
  end if;
  merged := stored."values" || p_values;
  if exists (
    select from jsonb_each(merged) as plan (tier, value)
    where (private.whole_number(value) between stored.min_value and stored.max_value) is not true)
  then
    perform private.refuse('ERR-LIMIT-003', 'valeur hors des bornes');
  end if;
  perform private.record_change('limit.set', 'limit', p_limit_key, stored."values", p_values, p_seen);
  tiers := case stored.scope when 'PAGE' then '{FREE,PRO,BUSINESS,BRAND}' else '{FREE,PREMIUM}' end;
  if exists (
    select from unnest(tiers) with ordinality as lower (tier, place)
      join unnest(tiers) with ordinality as higher (tier, place) on higher.place > lower.place
    where private.whole_number(merged -> higher.tier) < private.whole_number(merged -> lower.tier))
  then
    perform private.refuse('ERR-LIMIT-004', 'une formule supérieure ne peut pas avoir moins');
  end if;
  update public.tier_limits set "values" = merged, updated_at = now()
  where limit_key = p_limit_key and "values" <> merged;
end $$;

-- How much of a Page's limit is used, as the app reads it.
create function private.limit_state(key text, tier text, used bigint) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'used', used,
    'limit', allowed,
    'unlimited', l.allows_unlimited and allowed = l.max_value,
    'can_upgrade', allowed < (select max(value::integer) from jsonb_each_text(l."values") as plan (name, value)))
  from public.tier_limits l, lateral (select (l."values" ->> tier)::integer as allowed) mine
  where l.limit_key = key
$$;

-- Refuses one more than a plan allows; the second code says that no higher plan would help.
create function private.require_room(key text, tier text, used bigint, code text, code_at_most text) returns void
language plpgsql stable security definer set search_path = '' as $$
declare
  state constant jsonb := private.limit_state(key, tier, used);
begin
  if not (state ->> 'unlimited')::boolean and used >= (state ->> 'limit')::integer then
    perform private.refuse(case when (state ->> 'can_upgrade')::boolean then code else code_at_most end,
      'la limite de la formule est atteinte');
  end if;
end $$;


-- Names of brands that nobody else may take for a Page, its handle or a follow code. Only the whole name
-- counts: a longer one that contains it is free.

create table reserved_name_terms (
  id uuid primary key default gen_random_uuid(),
  term text not null check (length(term) <= 60),
  reason text check (length(reason) <= 200),
  is_active boolean not null default true,
  created_at timestamptz not null default now()
);
alter table reserved_name_terms enable row level security;

-- What is left of a name without its case, accents, blanks and punctuation.
create function private.bare_name(value text) returns text
language sql immutable parallel safe as $$
  select regexp_replace(private.search_form(value), '[^[:alnum:]]', '', 'g')
$$;
create unique index reserved_name_terms_once on reserved_name_terms (private.bare_name(term));

-- Ways of writing that stay free although they equal a term but for blanks and punctuation.
create table reserved_name_exceptions (
  id uuid primary key default gen_random_uuid(),
  value text not null check (length(value) <= 60),
  reason text check (length(reason) <= 200),
  created_at timestamptz not null default now()
);
alter table reserved_name_exceptions enable row level security;
create unique index reserved_name_exceptions_once on reserved_name_exceptions (private.search_form(value));

create function private.is_reserved(name text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
      select from public.reserved_name_terms t
      where private.bare_name(t.term) = private.bare_name(name) and t.is_active)
    and not exists (
      select from public.reserved_name_exceptions e where private.search_form(e.value) = private.search_form(btrim(name)))
$$;


-- The oldest app that still runs and the newest there is, asked for before anybody has signed in.

create table app_version_policies (
  platform text primary key check (platform in ('android', 'ios', 'web')),
  min_version text not null default '1.0.0' check (min_version ~ '^\d{1,4}\.\d{1,4}\.\d{1,4}$'),
  latest_version text not null default '1.0.0' check (latest_version ~ '^\d{1,4}\.\d{1,4}\.\d{1,4}$'),
  store_url text check (store_url ~ '^https://'),
  updated_at timestamptz not null default now(),
  check (string_to_array(min_version, '.')::int[] <= string_to_array(latest_version, '.')::int[])
);
alter table app_version_policies enable row level security;
insert into app_version_policies (platform) values ('android'), ('ios'), ('web');

create function get_app_version_policy(p_platform text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('min_version', min_version, 'latest_version', latest_version, 'store_url', store_url)
  from public.app_version_policies where platform = p_platform
$$;
grant execute on function get_app_version_policy to anon;

-- Every phone below the minimum opens this link, so it leads to one of the two shops, or stays as it is.
create function admin_set_app_version_policy(
  p_platform text, p_min_version text, p_latest_version text, p_store_url text default null,
  p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.app_version_policies;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-VERSION-001');
  select * into stored from public.app_version_policies where platform = p_platform for update;
  if not found then
    perform private.refuse('ERR-VERSION-002', 'plateforme inconnue');
  elsif (p_min_version ~ '^\d{1,4}\.\d{1,4}\.\d{1,4}$' and p_latest_version ~ '^\d{1,4}\.\d{1,4}\.\d{1,4}$') is not true then
    perform private.refuse('ERR-VERSION-003', 'version invalide');
  elsif string_to_array(p_min_version, '.')::int[] > string_to_array(p_latest_version, '.')::int[] then
    perform private.refuse('ERR-VERSION-004', 'le minimum dépasse la dernière version');
  elsif p_store_url is distinct from stored.store_url
    and p_store_url !~ '^https://(play\.google\.com|apps\.apple\.com)/[^\s<>"''\\]{1,250}$'
  then
    perform private.refuse('ERR-VERSION-005', 'adresse hors des boutiques');
  end if;
  perform private.record_change('version_policy.set', 'platform', p_platform, to_jsonb(stored),
    jsonb_build_object('min_version', p_min_version, 'latest_version', p_latest_version, 'store_url', p_store_url),
    p_seen);
  update public.app_version_policies
  set min_version = p_min_version, latest_version = p_latest_version, store_url = p_store_url, updated_at = now()
  where platform = p_platform;
end $$;
