-- What Pages sell: products with photos, options and composition, and the ranges that group them.

-- May the caller change what this Page sells?
create function private.may_sell_as(page uuid) returns boolean
language sql stable as $$
  select private.may_manage(page)
$$;

-- Codes or free texts; the app knows the codes.
create function private.are_categories(list text[]) returns boolean
language sql immutable parallel safe as $$
  select cardinality(list) <= 3 and array_position(list, null) is null
    and not exists (select from unnest(list) category where category <> btrim(category) or length(category) not between 1 and 60)
$$;

create function private.are_skin_types(list text[]) returns boolean
language sql immutable parallel safe as $$
  select cardinality(list) <= 30 and list <@ array[
    'SECHE', 'GRASSE', 'NORMALE', 'MIXTE', 'SENSIBLE', 'MATURE', 'ACNEIQUE', 'DESHYDRATEE', 'TERNE', 'ATOPIQUE',
    'REACTIVE', 'HYPERPIGMENTEE', 'TOUS_TYPES', 'COUPEROSE', 'IMPERFECTIONS', 'CICATRICES', 'PEAUX_NOIRES',
    'PEAUX_METISSEES']
$$;

create function private.are_age_groups(list text[]) returns boolean
language sql immutable parallel safe as $$
  select cardinality(list) <= 30 and list <@ array['NOUVEAU_NE', 'BEBE', 'ENFANT', 'ADOLESCENT', 'ADULTE', 'SENIOR', 'TOUTE_LA_FAMILLE']
$$;


-- Products. ----------------------------------------------------------------------------------------------

create table products (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  name text not null check (char_length(name) between 2 and 150 and private.is_name(name)),
  brand text check (char_length(brand) <= 100 and private.is_name(brand)),
  description text check (char_length(description) <= 5000),
  how_to_use text check (char_length(how_to_use) <= 2000),
  categories text[] not null default '{}' check (private.are_categories(categories)),
  skin_types text[] not null default '{}' check (private.are_skin_types(skin_types)),
  age_groups text[] not null default '{}' check (private.are_age_groups(age_groups)),
  -- A pack size such as "250 ml"; the stock is counted below.
  quantity text check (char_length(quantity) <= 60),
  in_stock boolean not null default true,
  stock_quantity integer check (stock_quantity is null or (stock_quantity >= 0 and in_stock)),
  price_amount integer check (price_amount between 0 and 999999999),
  price_currency text not null default 'XAF' check (price_currency = 'XAF'),
  -- The former price, shown struck through; null without a promotion.
  compare_at_price_amount integer check (
    compare_at_price_amount is null
    or coalesce(price_amount, 0) >= 1 and compare_at_price_amount between price_amount + 1 and 999999999),

  -- Kept by the backend from ingredients and reviews.
  safety_status text not null default 'UNANALYZABLE'
    check (safety_status in ('SAFE', 'CAUTION', 'DANGEROUS', 'UNANALYZABLE')),
  rating_avg numeric(3, 2),
  rating_count integer not null default 0,

  created_at timestamptz not null default now(),
  -- Deleted products stay readable, without their texts: posts, carts and orders still name them.
  deleted_at timestamptz,
  name_normalized text not null generated always as (private.search_form(name)) stored,
  brand_normalized text generated always as (private.search_form(brand)) stored
);
create index products_of_page on products (page_id, created_at desc) where deleted_at is null;
create index products_newest on products (created_at desc, id) where deleted_at is null;
-- Each review changes its product. What waits to be sorted in would be read through for each word of a question.
create index products_search on products using gin
  (name_normalized extensions.gin_trgm_ops, brand_normalized extensions.gin_trgm_ops) with (fastupdate = off);

create function private.clean_product() returns trigger
language plpgsql as $$
begin
  if tg_op = 'INSERT' then
    perform private.limit_rate('product', 100, '1 hour');
  end if;
  new.name := private.clean(new.name);
  new.brand := private.clean(new.brand);
  new.description := private.clean(new.description);
  new.how_to_use := private.clean(new.how_to_use);
  new.quantity := private.clean(new.quantity);
  return new;
end $$;
create trigger clean_product before insert or update on products
  for each row execute function private.clean_product();

alter table products enable row level security;
create policy "members read products" on products for select to authenticated using (true);
create policy "the catalog team adds" on products for insert to authenticated
  with check (private.may_sell_as(page_id));
-- Any reader may try, so that a refusal is an error and not a silent "no rows".
create policy "the catalog team edits" on products for update to authenticated
  using (true) with check (deleted_at is null and private.may_sell_as(page_id));
grant insert (id, page_id, name, brand, description, how_to_use, categories, skin_types, age_groups, quantity,
    in_stock, stock_quantity, price_amount, price_currency, compare_at_price_amount),
  update (name, brand, description, how_to_use, categories, skin_types, age_groups, quantity,
    in_stock, stock_quantity, price_amount, price_currency, compare_at_price_amount) on products to authenticated;

-- Said before a constraint would say it: the app reads foreign-key messages as a dead session.
create function private.require_product(product uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not exists (select from public.products where id = product and deleted_at is null) then
    perform private.refuse('ERR-CATALOG-007', 'ce produit n''est plus disponible');
  end if;
end $$;

create function private.require_own_product(product uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.may_sell_as((select page_id from public.products where id = product)) then
    perform private.forbid('not of the team that sells this product');
  end if;
end $$;

-- For what else the team changes of a product: one of them at a time. What was removed stays as it was, since an appeal
-- is about that.
create function private.hold_own_product(product uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_own_product(product);
  perform from public.products where id = product for no key update;
  perform private.require_product(product);
end $$;
revoke execute on function private.hold_own_product from anon, authenticated;


-- What the catalog team changes of a product, without undoing what others of it changed meanwhile.
create function update_product(p_product_id uuid, p_change jsonb, p_known jsonb) returns void
language plpgsql set search_path = '' as $$
begin
  perform private.require_product(p_product_id);
  perform private.change_row('public.products', p_product_id, p_change, p_known, '{"categories": 3}');
end $$;


create table product_media (
  id uuid primary key default gen_random_uuid(),
  product_id uuid not null references products on delete cascade,
  url text not null check (private.is_media(url) and split_part(url, '/', 1) = 'product-media'),
  -- The photo at 0 is the cover.
  position integer not null default 0,
  moderation_action text[] not null default '{}' check (moderation_action <@ array['BLUR', 'MASK'])
);
create index product_media_of on product_media (product_id, position);
create index product_media_url on product_media (url);
create trigger copy_moderation before insert on product_media
  for each row execute function private.copy_moderation();
create trigger keep_moderation after insert or update of moderation_action on product_media
  for each row execute function private.keep_moderation();
alter table product_media enable row level security;
create policy "members read photos" on product_media for select to authenticated
  using (exists (select from products where id = product_id and deleted_at is null));

-- Puts the photos of a product in this order, and removes those of `p_known` that are not named.
create function set_product_photos(p_product_id uuid, p_urls text[], p_known text[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  photos text[];
begin
  perform private.hold_own_product(p_product_id);
  photos := private.merge_edited(p_urls, p_known, array(
    select url from public.product_media where product_id = p_product_id order by position));
  if cardinality(photos) > 6 then
    perform private.refuse('ERR-CATALOG-005', '6 photos maximum');
  end if;
  delete from public.product_media where product_id = p_product_id;
  insert into public.product_media (product_id, url, position)
  select p_product_id, url, place - 1 from unnest(photos) with ordinality as given (url, place);
end $$;


-- Options such as a size or a shade. No screen writes them yet.
create table product_variants (
  id uuid primary key default gen_random_uuid(),
  product_id uuid not null references products on delete cascade,
  label text check (char_length(label) between 1 and 60),
  -- In place of the product's price.
  price_amount integer check (price_amount between 0 and 999999999),
  available boolean not null default true,
  created_at timestamptz not null default now()
);
create index product_variants_of on product_variants (product_id, created_at);
alter table product_variants enable row level security;
create policy "members read options" on product_variants for select to authenticated
  using (exists (select from products where id = product_id and deleted_at is null));


-- Composition. -------------------------------------------------------------------------------------------

-- All names of an ingredient, in the form in which they are searched.
create function private.names_search_form(inci_name text, common_names text[]) returns text
language sql immutable parallel safe as $$
  select private.search_form(array_to_string(inci_name || common_names, E'\n'))
$$;

create table ingredients (
  id uuid primary key default gen_random_uuid(),
  inci_name text not null check (char_length(inci_name) between 2 and 150 and private.is_name(inci_name)),
  common_names text[] not null default '{}',
  function text,
  description_i18n jsonb check (jsonb_typeof(description_i18n) = 'object'),
  created_at timestamptz not null default now(),
  names_normalized text not null generated always as (private.names_search_form(inci_name, common_names)) stored
);
create unique index ingredients_inci_name on ingredients (private.search_form(inci_name));
create index ingredients_search on ingredients using gin (names_normalized extensions.gin_trgm_ops);
alter table ingredients enable row level security;
create policy "members read ingredients" on ingredients for select to authenticated using (true);

create table ingredient_flags (
  id uuid primary key default gen_random_uuid(),
  ingredient_id uuid not null references ingredients on delete cascade,
  risk_level text not null check (risk_level in ('RED', 'ORANGE', 'NEUTRAL')),
  reason_i18n jsonb check (jsonb_typeof(reason_i18n) = 'object'),
  regulation_ref text
);
create index ingredient_flags_of on ingredient_flags (ingredient_id);
alter table ingredient_flags enable row level security;
create policy "members read flags" on ingredient_flags for select to authenticated using (true);

create table product_ingredients (
  id uuid primary key default gen_random_uuid(),
  product_id uuid not null references products on delete cascade,
  -- Null while the name typed by the shop waits for staff to recognise it.
  ingredient_id uuid references ingredients on delete restrict,
  suggested_name text check (char_length(suggested_name) between 1 and 100),
  position integer not null,
  created_at timestamptz not null default now(),
  check (num_nonnulls(ingredient_id, suggested_name) >= 1)
);
create index product_ingredients_of on product_ingredients (product_id, position);
-- A formula names each ingredient once, so that an addition sent twice is one.
create unique index product_ingredients_once on product_ingredients (product_id, ingredient_id);
create unique index product_ingredients_suggested_once on product_ingredients
  (product_id, private.search_form(suggested_name)) where ingredient_id is null;
create index product_ingredients_with on product_ingredients (ingredient_id);
create index product_ingredients_pending on product_ingredients (private.search_form(suggested_name))
  where ingredient_id is null;
alter table product_ingredients enable row level security;
create policy "members read compositions" on product_ingredients for select to authenticated
  using (exists (select from products where id = product_id and deleted_at is null));

-- For whoever changes several at once: in one order, and before what belongs to them.
create function private.hold_products(products uuid[]) returns void
language sql security definer set search_path = '' as $$
  select from public.products p where p.id = any (products) order by p.id for no key update
$$;
revoke execute on function private.hold_products from anon, authenticated;

create function private.rate_safety(products uuid[]) returns void
language sql security definer set search_path = '' as $$
  -- Whoever changes the same formula at this moment is waited for, and their ingredients count.
  select private.hold_products(products);
  update public.products p set safety_status = coalesce((
    select case
      when bool_or(f.risk_level = 'RED') then 'DANGEROUS'
      when bool_or(f.risk_level = 'ORANGE') then 'CAUTION'
      else 'SAFE' end
    from public.product_ingredients i left join public.ingredient_flags f on f.ingredient_id = i.ingredient_id
    where i.product_id = p.id and i.ingredient_id is not null
    having count(*) > 0), 'UNANALYZABLE')
  where p.id = any (products)
$$;

create function private.sync_composition() returns trigger
language plpgsql as $$
begin
  perform private.rate_safety(array[new.product_id, old.product_id]);
  return null;
end $$;
create trigger rate_safety after insert or update or delete on product_ingredients
  for each row execute function private.sync_composition();

create function private.sync_flags() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.rate_safety(array(
    select product_id from public.product_ingredients where ingredient_id in (new.ingredient_id, old.ingredient_id)));
  return null;
end $$;
create trigger rate_safety after insert or update or delete on ingredient_flags
  for each row execute function private.sync_flags();

-- Takes out and adds in one step. Each addition has an `ingredient_id`, or the `suggested_name` of an
-- ingredient that the catalog does not know.
create function change_composition(p_product_id uuid, p_removed_ids uuid[], p_added jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_own_product(p_product_id);
  delete from public.product_ingredients where product_id = p_product_id and id = any (p_removed_ids);
  -- The longest formulas have some hundred; the safety of the product is worked out anew for each.
  if jsonb_array_length(p_added)
    + (select count(*) from public.product_ingredients where product_id = p_product_id) > 300
  then
    perform private.refuse('ERR-RATE-001', 'trop d''ingrédients');
  end if;
  insert into public.product_ingredients (product_id, ingredient_id, suggested_name, position)
  select p_product_id, known.id, case when known.id is null then private.clean(given.suggested_name) end,
    place + coalesce((select max(position) from public.product_ingredients where product_id = p_product_id), -1)
  from rows from (jsonb_to_recordset(p_added) as (ingredient_id uuid, suggested_name text))
    with ordinality as given (ingredient_id, suggested_name, place)
    left join public.ingredients known on known.id = given.ingredient_id
  where known.id is not null or private.clean(given.suggested_name) is not null
  on conflict do nothing;
end $$;


-- Ranges: named sets of a Page's products. ---------------------------------------------------------------

create table product_ranges (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  name text not null check (char_length(name) between 2 and 150 and private.is_name(name)),
  brand text check (char_length(brand) <= 100 and private.is_name(brand)),
  categories text[] not null default '{}' check (private.are_categories(categories)),
  skin_types text[] not null default '{}' check (private.are_skin_types(skin_types)),
  age_groups text[] not null default '{}' check (private.are_age_groups(age_groups)),
  description text check (char_length(description) <= 5000),
  created_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index product_ranges_of on product_ranges (page_id, created_at desc) where deleted_at is null;
alter table product_ranges enable row level security;
create policy "members read ranges" on product_ranges for select to authenticated using (deleted_at is null);

create table product_range_media (
  id uuid primary key default gen_random_uuid(),
  range_id uuid not null references product_ranges on delete cascade,
  url text not null check (private.is_media(url) and split_part(url, '/', 1) = 'product-media'),
  position integer not null,
  moderation_action text[] not null default '{}' check (moderation_action <@ array['BLUR', 'MASK']),
  unique (range_id, url)
);
create index product_range_media_url on product_range_media (url);
create trigger copy_moderation before insert on product_range_media
  for each row execute function private.copy_moderation();
create trigger keep_moderation after insert or update of moderation_action on product_range_media
  for each row execute function private.keep_moderation();
alter table product_range_media enable row level security;
create policy "members read photos" on product_range_media for select to authenticated using (true);

create table product_range_items (
  range_id uuid references product_ranges on delete cascade,
  product_id uuid references products on delete cascade,
  position integer not null,
  primary key (range_id, product_id)
);
create index product_range_items_with on product_range_items (product_id);
alter table product_range_items enable row level security;
create policy "members read items" on product_range_items for select to authenticated using (true);

-- Writes a range with its products and photos, in the order given, or nothing at all. The device chooses
-- the id of a new one: sent again after a lost answer, it is still the same range. Of what others changed
-- meanwhile, it only undoes what its editor knew, and columns that `p_range` leaves out stay as they are.
create function save_range(
  p_range jsonb, p_product_ids uuid[], p_known_product_ids uuid[], p_photos text[], p_known_photos text[],
  p_known jsonb default '{}'
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.product_ranges;
  range public.product_ranges;
  page uuid;
  members uuid[];
  photos text[];
begin
  -- The Page before its range, as whoever deletes the Page or gives the range a product back. No stranger holds it up.
  perform from public.pages
  where id = (select page_id from public.product_ranges where id = (p_range ->> 'id')::uuid)
    and private.may_sell_as(id) for no key update;
  select * into stored from public.product_ranges where id = (p_range ->> 'id')::uuid for no key update;
  range := jsonb_populate_record(stored,
    private.merge_change(to_jsonb(stored), p_range, p_known, '{"categories": 3}'));
  page := coalesce(stored.page_id, range.page_id);
  if page is null or not private.may_sell_as(page) then
    perform private.forbid('not of the team that sells for this Page');
  elsif stored.deleted_at is not null then
    perform private.refuse('ERR-CATALOG-006', 'cette gamme n''existe plus');
  end if;
  members := private.merge_edited(p_product_ids, p_known_product_ids, array(
    select product_id from public.product_range_items where range_id = range.id order by position));
  -- What was deleted since it was chosen just drops out.
  members := array(
    select given.id from unnest(members) with ordinality as given (id, place)
    where not exists (select from public.products p where p.id = given.id and p.deleted_at is not null)
    order by place);
  photos := private.merge_edited(p_photos, p_known_photos, array(
    select url from public.product_range_media where range_id = range.id order by position));
  if cardinality(members) = 0 or exists (
    select from unnest(members) given (id)
    where not exists (select from public.products p where p.id = given.id and p.page_id = page))
  then
    perform private.refuse('ERR-CATALOG-007', 'aucun produit de la gamme n''est disponible');
  -- Photos that were there before a plan ended may stay.
  elsif cardinality(photos) > (case when public.is_page_premium(page) then 6 else 1 end) and exists (
    select from unnest(photos) given (url)
    where not exists (select from public.product_range_media m where m.range_id = range.id and m.url = given.url))
  then
    perform private.refuse('ERR-CATALOG-005', 'la formule de la Page ne permet pas autant de photos');
  end if;

  insert into public.product_ranges as r
    (id, page_id, name, brand, categories, skin_types, age_groups, description)
  values (range.id, page, private.clean(range.name), private.clean(range.brand), coalesce(range.categories, '{}'),
    coalesce(range.skin_types, '{}'), coalesce(range.age_groups, '{}'), private.clean(range.description))
  on conflict (id) do update set (name, brand, categories, skin_types, age_groups, description) =
    (excluded.name, excluded.brand, excluded.categories, excluded.skin_types, excluded.age_groups, excluded.description);

  delete from public.product_range_items where range_id = range.id;
  insert into public.product_range_items (range_id, product_id, position)
  select range.id, given.id, place - 1 from unnest(members) with ordinality as given (id, place);

  delete from public.product_range_media where range_id = range.id;
  insert into public.product_range_media (range_id, url, position)
  select range.id, url, place - 1 from unnest(photos) with ordinality as given (url, place);
end $$;

create function delete_range(p_range_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_sell_as((select page_id from public.product_ranges where id = p_range_id)) then
    perform private.forbid('not of the team that sells this range');
  end if;
  update public.product_ranges set deleted_at = now() where id = p_range_id and deleted_at is null;
  delete from public.product_range_media where range_id = p_range_id;
end $$;

create function private.remove_product(product uuid) returns void
language sql security definer set search_path = '' as $$
  update public.products set deleted_at = now(), description = null, how_to_use = null
  where id = product and deleted_at is null;
  delete from public.product_range_items where product_id = product;
$$;
revoke execute on function private.remove_product from anon, authenticated;

create function delete_product(p_product_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_own_product(p_product_id);
  -- What moderation took away, perhaps at this moment, may come back with its photos.
  perform from public.products where id = p_product_id and deleted_at is null for no key update;
  if found then
    delete from public.product_media where product_id = p_product_id;
    perform private.remove_product(p_product_id);
  end if;
end $$;


-- What the products of a Page can be filtered by: their categories, those of the newest first, and brands.
create function get_catalog_facets(p_page_id uuid) returns table (categories text[], brands text[])
language sql stable set search_path = '' as $$
  select
    array(
      select category from public.products, unnest(categories) with ordinality as given (category, place)
      where page_id = p_page_id and deleted_at is null
      group by category order by max(created_at) desc, min(place), category),
    array(
      select brand from public.products
      where page_id = p_page_id and deleted_at is null and brand is not null
      group by brand order by min(brand_normalized), brand)
$$;


-- How much a Page may publish. ---------------------------------------------------------------------------

create function private.catalog_state(page uuid, key text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.limit_state(key, p.subscription_tier, case key
    when 'CATALOG_PRODUCTS' then (
      select count(*) from public.products where page_id = page and deleted_at is null)
    else (select count(*) from public.product_ranges where page_id = page and deleted_at is null) end)
  from public.pages p where p.id = page
$$;

create function get_page_catalog_quota(p_page_id uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'tier', subscription_tier,
    'products', private.catalog_state(id, 'CATALOG_PRODUCTS'),
    'ranges', private.catalog_state(id, 'CATALOG_RANGES'))
  from public.pages where id = p_page_id and private.is_member(id)
$$;

create function private.check_catalog_quota() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  state jsonb;
begin
  -- One after the other, or two at once would both take the last place.
  perform from public.pages where id = new.page_id for no key update;
  state := private.catalog_state(new.page_id, tg_argv[0]);
  -- An insert that finds its row there already is an update, or a repetition.
  if (state ->> 'unlimited')::boolean or (state ->> 'used')::integer < (state ->> 'limit')::integer
    or tg_table_name = 'product_ranges' and exists (select from public.product_ranges where id = new.id)
    or tg_table_name = 'products' and exists (select from public.products where id = new.id)
  then
    return new;
  elsif tg_table_name = 'products' then
    if (state ->> 'can_upgrade')::boolean then
      perform private.refuse('ERR-CATALOG-001', 'limite de produits de la formule atteinte');
    end if;
    perform private.refuse('ERR-CATALOG-002', 'limite maximale de produits atteinte');
  elsif (state ->> 'can_upgrade')::boolean then
    perform private.refuse('ERR-CATALOG-003', 'limite de gammes de la formule atteinte');
  end if;
  perform private.refuse('ERR-CATALOG-004', 'limite maximale de gammes atteinte');
end $$;
create trigger check_quota before insert on products
  for each row execute function private.check_catalog_quota('CATALOG_PRODUCTS');
create trigger check_quota before insert on product_ranges
  for each row execute function private.check_catalog_quota('CATALOG_RANGES');


-- Who looked at and kept a product. ----------------------------------------------------------------------

-- One per day and viewer, and none by the team that sells it.
create table product_views (
  product_id uuid references products on delete cascade,
  page_id uuid not null references pages on delete cascade,
  -- The acting Page, or the account itself.
  viewer_id uuid,
  viewer_account_id uuid not null references accounts on delete cascade,
  day date default current_date,
  created_at timestamptz not null default now(),
  primary key (product_id, viewer_id, day)
);
create index product_views_of_page on product_views (page_id, created_at desc);
create index product_views_of_account on product_views (viewer_account_id);
alter table product_views enable row level security;

create function record_product_view(p_product_id uuid, p_actor_page_id uuid default null) returns void
language sql security definer set search_path = '' as $$
  insert into public.product_views (product_id, page_id, viewer_id, viewer_account_id)
  select id, page_id, coalesce(p_actor_page_id, auth.uid()), auth.uid()
  from public.products
  where id = p_product_id and deleted_at is null and not private.is_member(page_id)
    and private.in_good_standing()
    and (p_actor_page_id is null or private.is_member(p_actor_page_id))
  on conflict do nothing
$$;

create table bookmarks (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  target_type text not null default 'product' check (target_type = 'product'),
  target_id uuid not null references products on delete cascade,
  created_at timestamptz not null default now(),
  saver_id uuid not null generated always as (coalesce(account_id, page_id)) stored,
  unique (saver_id, target_id),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index bookmarks_of_account on bookmarks (account_id, created_at desc);
create index bookmarks_of_page on bookmarks (page_id, created_at desc);
create index bookmarks_of on bookmarks (target_id);

create function private.check_bookmark() returns trigger
language plpgsql as $$
begin
  perform private.require_product(new.target_id);
  return new;
end $$;
create trigger check_bookmark before insert on bookmarks for each row execute function private.check_bookmark();

alter table bookmarks enable row level security;
create policy "savers" on bookmarks for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
create policy "savers save" on bookmarks for insert to authenticated
  with check (private.is_caller(account_id, page_id));
create policy "savers let go" on bookmarks for delete to authenticated
  using (private.is_caller(account_id, page_id));
grant insert (id, account_id, page_id, target_type, target_id), delete on bookmarks to authenticated;


-- What staff make of the names that shops typed -----------------------------------------------------------

alter publication supabase_realtime add table product_ingredients;

-- Spellings that differ by capitals and accents alone are one name. Deleted products ask for nothing.
create view private.pending_ingredients as
select i.id, i.product_id, i.suggested_name, i.created_at, private.search_form(i.suggested_name) as name_key
from public.product_ingredients i join public.products p on p.id = i.product_id
where i.ingredient_id is null and p.deleted_at is null;

create function admin_search_pending_ingredients(
  p_query text default null, p_limit integer default 10, p_offset integer default 0
)
returns table (suggested_name text, product_count integer, first_seen_at timestamptz, total_count integer)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-INGREDIENTS');
  return query
  select mode() within group (order by w.suggested_name), count(*)::integer, min(w.created_at),
    count(*) over ()::integer
  from private.pending_ingredients w
  where p_query is null or w.name_key like private.containing(private.sought(p_query))
  group by w.name_key
  order by count(*) desc, min(w.created_at), w.name_key
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

create function admin_get_pending_ingredient_products(
  p_suggested_name text, p_limit integer default 10, p_offset integer default 0
)
returns table (product_id uuid, product_name text, page_name text, cover_media_url text, total_count integer)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-INGREDIENTS');
  return query
  select p.id, p.name, s.name,
    (select m.url from public.product_media m where m.product_id = p.id order by m.position limit 1),
    count(*) over ()::integer
  from private.pending_ingredients w
    join public.products p on p.id = w.product_id join public.pages s on s.id = p.page_id
  where w.name_key = private.search_form(p_suggested_name)
  order by w.created_at, p.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

-- Gives all that wait under a name their ingredient, and returns how many there were.
create function private.resolve_pending(name text, ingredient uuid) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  waiting constant uuid[] := array(
    select id from private.pending_ingredients where name_key = private.search_form(name));
  repeated integer;
  named integer;
begin
  perform private.hold_products(array(select product_id from public.product_ingredients where id = any (waiting)));
  -- A formula that has the ingredient already doesn't need it twice.
  delete from public.product_ingredients i
  where i.id = any (waiting) and i.ingredient_id is null and exists (
    select from public.product_ingredients known
    where known.product_id = i.product_id and known.ingredient_id = ingredient);
  get diagnostics repeated = row_count;
  update public.product_ingredients i set ingredient_id = ingredient
  where i.id = any (waiting) and i.ingredient_id is null;
  get diagnostics named = row_count;
  if repeated + named = 0 then
    perform private.refuse('ERR-CATALOG-008', 'plus rien n''attend sous ce nom');
  end if;
  return repeated + named;
end $$;
revoke execute on function private.resolve_pending from anon, authenticated;

create function admin_resolve_pending_ingredient_existing(p_suggested_name text, p_ingredient_id uuid)
returns integer
language plpgsql security definer set search_path = '' as $$
declare
  resolved integer;
begin
  perform private.require_staff('PERM-INGREDIENTS');
  perform from public.ingredients where id = p_ingredient_id for share;
  if not found then
    perform private.refuse('ERR-CATALOG-009', 'cet ingrédient n''existe plus');
  end if;
  resolved := private.resolve_pending(p_suggested_name, p_ingredient_id);
  perform private.record_action('ingredient.link', 'ingredient', p_ingredient_id::text,
    jsonb_build_object('entries', resolved));
  return resolved;
end $$;

-- Staff write in French; who reads another language gets that text until it is translated.
create function private.in_french(typed text) returns jsonb
language plpgsql immutable as $$
begin
  if private.clean(typed) is null then
    perform private.forbid('a text is needed');
  end if;
  return jsonb_build_object('fr', private.clean(typed));
end $$;

create function admin_create_ingredient_and_resolve(
  p_suggested_name text, p_inci_name text, p_description text, p_common_names text[] default '{}',
  p_risk_level text default null, p_reason text default null
)
returns table (resolved_count integer)
language plpgsql security definer set search_path = '' as $$
declare
  ingredient uuid;
begin
  perform private.require_staff('PERM-INGREDIENTS');
  insert into public.ingredients (inci_name, common_names, description_i18n)
  values (private.clean(p_inci_name), p_common_names, private.in_french(p_description))
  returning id into ingredient;
  if p_risk_level is not null then
    insert into public.ingredient_flags (ingredient_id, risk_level, reason_i18n)
    values (ingredient, p_risk_level, private.in_french(p_reason));
  end if;
  resolved_count := private.resolve_pending(p_suggested_name, ingredient);
  perform private.record_action('ingredient.create', 'ingredient', ingredient::text,
    jsonb_build_object('entries', resolved_count, 'risk', p_risk_level));
  return next;
end $$;

-- The catalog itself is open to all members.
create function list_ingredients_catalog(
  p_query text default null, p_limit integer default 10, p_offset integer default 0
)
returns table (id uuid, inci_name text, common_names text[], worst_risk_level text, total_count integer)
language sql stable set search_path = '' as $$
  select i.id, i.inci_name, i.common_names,
    (select f.risk_level from public.ingredient_flags f where f.ingredient_id = i.id
     order by array_position(array['RED', 'ORANGE', 'NEUTRAL'], f.risk_level) limit 1),
    count(*) over ()::integer
  from public.ingredients i
  where p_query is null or i.names_normalized like private.containing(private.sought(p_query))
  order by private.search_form(i.inci_name)
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0)
$$;

-- A text that was left as it is keeps its translations. `p_seen` is what stood on the screen: what a colleague
-- changed since is not overwritten unseen.
create function admin_update_ingredient(
  p_ingredient_id uuid, p_inci_name text, p_description text, p_common_names text[] default '{}',
  p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.ingredients;
  changed public.ingredients;
begin
  perform private.require_staff('PERM-INGREDIENTS');
  select * into stored from public.ingredients where id = p_ingredient_id for no key update;
  if stored.id is null then
    perform private.refuse('ERR-CATALOG-009', 'cet ingrédient n''existe plus');
  end if;
  update public.ingredients set inci_name = private.clean(p_inci_name), common_names = p_common_names,
    description_i18n = case when description_i18n @> private.in_french(p_description)
      then description_i18n else private.in_french(p_description) end
  where id = stored.id returning * into changed;
  perform private.record_change('ingredient.update', 'ingredient', stored.id::text,
    to_jsonb(stored), to_jsonb(changed) - 'names_normalized', p_seen);
end $$;

create function admin_update_ingredient_flag_reason(p_flag_id uuid, p_reason text, p_seen jsonb default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.ingredient_flags;
  changed public.ingredient_flags;
begin
  perform private.require_staff('PERM-INGREDIENTS');
  select * into stored from public.ingredient_flags where id = p_flag_id for update;
  if stored.id is null then
    perform private.refuse('ERR-CATALOG-009', 'cet ingrédient n''existe plus');
  end if;
  update public.ingredient_flags set reason_i18n = case when reason_i18n @> private.in_french(p_reason)
    then reason_i18n else private.in_french(p_reason) end
  where id = stored.id returning * into changed;
  perform private.record_change('ingredient.flag_reason', 'ingredient', stored.ingredient_id::text,
    to_jsonb(stored), to_jsonb(changed), p_seen);
end $$;
