-- The official sites of brands, with which the scanner compares a packaging, and where it found none.

create table brand_sites (
  id uuid primary key default gen_random_uuid(),
  -- What `brandKeyOf` makes of the label.
  brand_key text not null unique check (brand_key ~ '^[a-z0-9]{2,60}$'),
  brand_label text not null check (char_length(brand_label) between 1 and 120),
  domain text not null,
  extra_domains text[] not null default '{}' check (cardinality(extra_domains) <= 3),
  source text not null check (source in ('WIKIDATA', 'WEB_SEARCH', 'ADMIN')),
  use_count integer not null default 0,
  last_used_at timestamptz,
  created_at timestamptz not null default now()
);
alter table brand_sites enable row level security;

create table scanner_gaps (
  id uuid primary key default gen_random_uuid(),
  kind text not null check (kind in ('BRAND_NOT_FOUND', 'PRODUCT_PAGE_NOT_FOUND', 'SITE_UNREADABLE')),
  status text not null default 'OPEN' check (status in ('OPEN', 'RESOLVED')),
  brand_key text not null check (brand_key ~ '^[a-z0-9]{2,60}$'),
  brand_label text not null check (char_length(brand_label) between 1 and 120),
  product_label text check (char_length(product_label) between 1 and 120),
  domain text,
  occurrences integer not null default 1,
  last_seen_at timestamptz not null default now(),
  unique nulls not distinct (kind, brand_key, product_label)
);
create index scanner_gaps_recent on scanner_gaps (status, last_seen_at desc, id);
alter table scanner_gaps enable row level security;

-- What a lookup found of a brand, and where it got stuck. `p_gap` and `p_source` are null when nothing
-- is missing or new.
create function record_brand_lookup(
  p_brand_key text, p_domains text[], p_brand_label text default null, p_source text default null,
  p_gap text default null, p_product_label text default null
) returns void
language plpgsql set search_path = '' as $$
begin
  if p_source is not null then
    -- What staff entered meanwhile stays.
    insert into public.brand_sites (brand_key, brand_label, domain, extra_domains, source)
    values (p_brand_key, left(p_brand_label, 120), p_domains[1], p_domains[2:4], p_source)
    on conflict (brand_key) do nothing;
  end if;
  update public.brand_sites set use_count = use_count + 1, last_used_at = now() where brand_key = p_brand_key;
  if p_gap is not null then
    insert into public.scanner_gaps (kind, brand_key, brand_label, product_label, domain)
    values (p_gap, p_brand_key, left(p_brand_label, 120),
      case when p_gap <> 'BRAND_NOT_FOUND' then nullif(left(p_product_label, 120), '') end, p_domains[1])
    on conflict (kind, brand_key, product_label) do update set
      -- What staff had dealt with isn't dealt with while it still happens.
      status = 'OPEN', occurrences = scanner_gaps.occurrences + 1, last_seen_at = now(), domain = excluded.domain;
  end if;
end $$;
revoke execute on function record_brand_lookup from authenticated;


-- The directory, as staff keep it ---------------------------------------------------------------------------

-- As `brandKeyOf` of the app.
create function private.brand_key_of(label text) returns text
language sql immutable parallel safe as $$
  with words as (
    select word, place,
      word <> all (string_to_array('laboratoire laboratoires laboratory laboratories labo labs lab des du de '
        || 'cosmetics cosmetic cosmetique cosmetiques dermatologique dermatologiques pharma pharmacie paris france '
        || 'sa sas sarl inc ltd gmbh', ' ')) as is_telling
    from regexp_split_to_table(lower(private.search_form(label)), '[^a-z0-9]+') with ordinality as split (word, place)
    where word <> ''
  ), joined as (
    select string_agg(word, '' order by place) as key from words
    where is_telling or not exists (select from words where is_telling)
  )
  select key from joined where length(key) between 2 and 60
$$;

-- The host rules of the app's `parseAdminBrandDomains`: these sites will be read. Where a name leads to is
-- checked again whenever one is.
create function private.is_public_host(host text) returns boolean
language sql immutable parallel safe as $$
  select coalesce(length(host) <= 253
    and host ~ '^([a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?\.)+[a-z]{2,24}$'
    and host !~ '(^|\.)(localhost|local|internal|intranet|lan|home|corp|private|localdomain|test|invalid|onion)$', false)
$$;

create function admin_list_brand_sites(p_search text default null, p_limit integer default 10, p_offset integer default 0)
returns table (
  id uuid, brand_key text, brand_label text, domain text, extra_domains text[], source text, use_count integer,
  last_used_at timestamptz, total_count bigint
)
language plpgsql stable security definer set search_path = '' as $$
declare
  sought constant text := private.sought(p_search);
begin
  perform private.require_staff('PERM-AI', 'ERR-BRAND-DIR-002');
  return query
  select b.id, b.brand_key, b.brand_label, b.domain, b.extra_domains, b.source, b.use_count, b.last_used_at,
    count(*) over ()
  from public.brand_sites b
  where coalesce(sought, '') = '' or private.search_form(b.brand_label) like private.containing(sought)
    or concat_ws(' ', b.brand_key, b.domain, array_to_string(b.extra_domains, ' ')) like private.containing(sought)
  order by coalesce(sought in (b.brand_key, b.domain) or sought = any (b.extra_domains), false) desc,
    b.last_used_at desc nulls last, b.brand_key
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

create function admin_list_scanner_gaps(
  p_kind text default null, p_status text default 'OPEN', p_search text default null,
  p_limit integer default 10, p_offset integer default 0
)
returns table (
  id uuid, kind text, status text, brand_key text, brand_label text, product_label text, domain text,
  occurrences integer, last_seen_at timestamptz, total_count bigint
)
language plpgsql stable security definer set search_path = '' as $$
declare
  sought constant text := private.sought(p_search);
begin
  perform private.require_staff('PERM-AI', 'ERR-BRAND-DIR-002');
  return query
  select g.id, g.kind, g.status, g.brand_key, g.brand_label, g.product_label, g.domain, g.occurrences,
    g.last_seen_at, count(*) over ()
  from public.scanner_gaps g
  where g.status = p_status and (p_kind is null or g.kind = p_kind)
    and (coalesce(sought, '') = ''
      or private.search_form(concat_ws(' ', g.brand_label, g.product_label)) like private.containing(sought))
  order by g.last_seen_at desc, g.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

create function admin_upsert_brand_site(p_brand_label text, p_domains text[], p_seen jsonb default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  label constant text := private.clean(p_brand_label);
  key constant text := private.brand_key_of(label);
  stored jsonb;
begin
  perform private.require_staff('PERM-AI', 'ERR-BRAND-DIR-002');
  if key is null or char_length(label) > 120 or not private.is_name(label) then
    perform private.refuse('ERR-BRAND-DIR-004', 'nom de marque invalide');
  elsif coalesce(cardinality(p_domains), 0) not between 1 and 4 then
    perform private.refuse('ERR-BRAND-DIR-005', 'entre 1 et 4 sites');
  elsif exists (select from unnest(p_domains) host where not private.is_public_host(host)) then
    perform private.refuse('ERR-BRAND-DIR-006', 'adresse de site invalide');
  end if;
  -- Nobody else adds the brand meanwhile.
  lock table public.brand_sites in share row exclusive mode;
  select jsonb_build_object('brand_label', brand_label, 'domains', domain || extra_domains) into stored
  from public.brand_sites where brand_key = key;
  perform private.record_change('brand.save', 'brand', key, coalesce(stored, '{}'),
    jsonb_build_object('brand_label', label, 'domains', p_domains), p_seen);
  insert into public.brand_sites (brand_key, brand_label, domain, extra_domains, source)
  values (key, label, p_domains[1], p_domains[2:4], 'ADMIN')
  on conflict (brand_key) do update set brand_label = excluded.brand_label, domain = excluded.domain,
    extra_domains = excluded.extra_domains, source = excluded.source;
end $$;

create function admin_delete_brand_site(p_brand_key text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI', 'ERR-BRAND-DIR-002');
  delete from public.brand_sites where brand_key = p_brand_key;
  if not found then
    perform private.refuse('ERR-BRAND-DIR-007', 'cette marque n''est plus dans l''annuaire');
  end if;
  perform private.record_action('brand.delete', 'brand', p_brand_key);
end $$;

create function admin_set_scanner_gap_status(p_id uuid, p_status text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI', 'ERR-BRAND-DIR-002');
  update public.scanner_gaps set status = p_status where id = p_id;
  if not found then
    perform private.refuse('ERR-BRAND-DIR-008', 'cet élément n''existe plus');
  end if;
  perform private.record_action('scanner_gap.' || lower(p_status), 'scanner_gap', p_id::text);
end $$;
