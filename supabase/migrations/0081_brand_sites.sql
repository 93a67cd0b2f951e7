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
      occurrences = scanner_gaps.occurrences + 1, last_seen_at = now(), domain = excluded.domain;
  end if;
end $$;
revoke execute on function record_brand_lookup from authenticated;
