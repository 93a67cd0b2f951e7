-- What Pages sell.

create table products (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  name text not null check (char_length(name) between 2 and 150 and private.is_name(name)),
  brand text check (char_length(brand) <= 100 and private.is_name(brand)),
  description text check (char_length(description) <= 5000),
  how_to_use text check (char_length(how_to_use) <= 2000),
  categories text[] not null default '{}' check (cardinality(categories) <= 3),
  skin_types text[] not null default '{}',
  age_groups text[] not null default '{}',
  -- A pack size such as "250 ml"; the stock is counted below.
  quantity text check (char_length(quantity) <= 60),
  in_stock boolean not null default true,
  stock_quantity integer check (stock_quantity is null or (stock_quantity >= 0 and in_stock)),
  price_amount integer check (price_amount between 0 and 999999999),
  price_currency text not null default 'XAF' check (price_currency = 'XAF'),
  compare_at_price_amount integer check (compare_at_price_amount > price_amount),

  -- Kept by the backend from ingredients and reviews.
  safety_status text not null default 'UNANALYZABLE'
    check (safety_status in ('SAFE', 'CAUTION', 'DANGEROUS', 'UNANALYZABLE')),
  rating_avg numeric(3, 2),
  rating_count integer not null default 0,

  created_at timestamptz not null default now(),
  -- Deleted products stay readable: posts, carts and orders still name them.
  deleted_at timestamptz,
  name_normalized text not null generated always as (private.search_form(name)) stored,
  brand_normalized text generated always as (private.search_form(brand)) stored
);
create index products_of_page on products (page_id, created_at desc) where deleted_at is null;
create index products_search on products using gin
  (name_normalized extensions.gin_trgm_ops, brand_normalized extensions.gin_trgm_ops);
alter table products enable row level security;
create policy "members read products" on products for select to authenticated using (true);

create table product_media (
  id uuid primary key default gen_random_uuid(),
  product_id uuid not null references products on delete cascade,
  url text not null check (private.is_media(url)),
  position integer not null default 0,
  moderation_action text[] not null default '{}' check (moderation_action <@ array['BLUR', 'MASK'])
);
create index product_media_of on product_media (product_id, position);
create index product_media_url on product_media (url);
alter table product_media enable row level security;
create policy "members read photos" on product_media for select to authenticated using (true);
