-- From interest to order: carts, what shops are asked, and the orders that they receive.

-- Carts. One per account and one per Page, across all shops. ---------------------------------------------

create table cart_items (
  id uuid primary key default gen_random_uuid(),
  -- The buyer.
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  product_id uuid not null references products on delete cascade,
  variant_id uuid references product_variants on delete cascade,
  quantity integer not null constraint cart_items_quantity_max check (quantity between 1 and 1000),
  created_at timestamptz not null default now(),
  -- The press that last added to it: a bad network may bring one twice.
  press_id uuid,
  buyer_id uuid not null generated always as (coalesce(account_id, page_id)) stored,
  unique nulls not distinct (buyer_id, product_id, variant_id),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index cart_items_of_account on cart_items (account_id, created_at desc);
create index cart_items_of_page on cart_items (page_id, created_at desc);
create index cart_items_with on cart_items (product_id);
alter table cart_items enable row level security;
create policy "buyers" on cart_items for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
-- Any reader may try, so that a refusal is an error and not a silent "no rows".
create policy "buyers change" on cart_items for update to authenticated
  using (true) with check (private.is_caller(account_id, page_id));
create policy "buyers remove" on cart_items for delete to authenticated
  using (private.is_caller(account_id, page_id));
grant update (quantity), delete on cart_items to authenticated;

-- Whether this shop takes orders, and from this buyer. Nobody gets around a block in the name of a Page.
create function private.sells_to(shop uuid, buyer uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_run(shop) and not private.is_blocked(buyer, shop) and not private.is_blocked(auth.uid(), shop)
$$;

-- Which of these shops sell nothing to the caller, or to a Page of theirs, now.
create function get_shops_closed_to(p_page_ids uuid[], p_actor_page_id uuid default null) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select id from unnest(p_page_ids) id
  where not private.sells_to(id, case when private.is_member(p_actor_page_id) then p_actor_page_id else auth.uid() end)
$$;

-- Adds to the line that is there already, if any. The device may name the press, which then counts once.
create function add_to_cart(
  p_product_id uuid, p_variant_id uuid default null, p_quantity integer default 1, p_actor_page_id uuid default null,
  p_press_id uuid default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  buyer constant uuid := case when p_actor_page_id is null then auth.uid() end;
  line uuid;
begin
  if not private.is_caller(buyer, p_actor_page_id) then
    perform private.forbid('not a buyer that you act for');
  elsif p_quantity is null or p_quantity not between 1 and 1000 then
    perform private.refuse('ERR-CART-001', 'quantité invalide (1 à 1000)');
  elsif not exists (
    select from public.products where id = p_product_id and deleted_at is null and in_stock
      and private.sells_to(page_id, coalesce(buyer, p_actor_page_id)))
    or exists (
      select from public.product_variants where id = p_variant_id and product_id = p_product_id and not available)
  then
    perform private.refuse('ERR-CATALOG-007', 'ce produit n''est plus disponible');
  elsif p_variant_id is not null and not exists (
    select from public.product_variants where id = p_variant_id and product_id = p_product_id)
  then
    perform private.refuse('ERR-CART-012', 'cette option n''est pas de ce produit');
  end if;
  insert into public.cart_items as line (account_id, page_id, product_id, variant_id, quantity, press_id)
  values (buyer, p_actor_page_id, p_product_id, p_variant_id, p_quantity, p_press_id)
  on conflict (buyer_id, product_id, variant_id) do update set
    quantity = case when line.press_id = p_press_id then line.quantity
      else least(line.quantity + excluded.quantity, 1000) end,
    press_id = excluded.press_id
  returning id into line;
  return line;
end $$;


-- People who let a shop know of their interest in a product. ---------------------------------------------

create table seller_contacts (
  id uuid primary key default gen_random_uuid(),
  product_id uuid not null references products on delete cascade,
  buyer_account_id uuid references accounts on delete cascade,
  buyer_page_id uuid references pages on delete cascade,
  -- The screen and control it came from.
  source text not null check (char_length(source) between 1 and 100),
  created_at timestamptz not null default now(),
  check (num_nonnulls(buyer_account_id, buyer_page_id) = 1)
);
create index seller_contacts_about on seller_contacts (product_id, created_at desc);
create index seller_contacts_of_account on seller_contacts (buyer_account_id);
create index seller_contacts_of_page on seller_contacts (buyer_page_id);

create function private.check_contact() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  shop constant uuid := (select page_id from public.products where id = new.product_id and deleted_at is null);
begin
  if shop is null or not private.sells_to(shop, coalesce(new.buyer_account_id, new.buyer_page_id)) then
    perform private.refuse('ERR-CATALOG-007', 'ce produit n''est plus disponible');
  end if;
  perform private.require_verified('SELLER_CONTACT');
  perform private.limit_rate('contact:' || shop, 20, '1 hour', 'ERR-CART-016');
  perform private.limit_rate('contact', 100, '1 hour', 'ERR-CART-016');
  return new;
end $$;
create trigger check_contact before insert on seller_contacts for each row execute function private.check_contact();

alter table seller_contacts enable row level security;
create policy "buyers and the shop's team" on seller_contacts for select to authenticated
  using (
    buyer_account_id = (select auth.uid()) or private.is_member(buyer_page_id)
    or private.is_member((select page_id from products where id = product_id), 'OWNER', 'ADMIN', 'EDITOR'));
create policy "buyers write" on seller_contacts for insert to authenticated
  with check (private.is_caller(buyer_account_id, buyer_page_id));
grant insert (id, product_id, buyer_account_id, buyer_page_id, source) on seller_contacts to authenticated;

create function private.announce_contact() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify('PRODUCT_INTEREST', to_page => p.page_id,
    by_account => new.buyer_account_id, by_page => new.buyer_page_id,
    target_type => 'seller_contact', target_id => new.id::text)
  from public.products p where p.id = new.product_id;
  return null;
end $$;
create trigger announce after insert on seller_contacts for each row execute function private.announce_contact();


-- Orders: reservations that the shop fulfils and is paid for on delivery. --------------------------------

create table orders (
  id uuid primary key default gen_random_uuid(),
  -- The shop.
  page_id uuid not null references pages on delete cascade,
  buyer_account_id uuid references accounts on delete cascade,
  buyer_page_id uuid references pages on delete cascade,
  status text not null default 'PENDING' check (status in ('PENDING', 'CANCELLED')),
  contact_name text not null,
  contact_phone text,
  delivery_note text constraint orders_delivery_note_length check (char_length(delivery_note) <= 500),
  -- After the discount.
  total_amount bigint not null check (total_amount >= 0),
  discount_amount bigint not null default 0 check (discount_amount >= 0),
  promo_code text,
  currency text not null default 'XAF',
  created_at timestamptz not null default now(),
  contact_name_normalized text not null generated always as (private.search_form(contact_name)) stored,
  constraint orders_contact_name_length check (char_length(contact_name) between 1 and 100),
  check (num_nonnulls(buyer_account_id, buyer_page_id) = 1)
);
create index orders_of_shop on orders (page_id, created_at desc);
create index orders_with_code on orders (page_id, promo_code, created_at desc) where promo_code is not null;
create index orders_of_account on orders (buyer_account_id, created_at desc);
create index orders_of_page on orders (buyer_page_id, created_at desc);
alter table orders enable row level security;
create policy "buyers and the shop's team" on orders for select to authenticated
  using (
    buyer_account_id = (select auth.uid()) or private.is_member(buyer_page_id)
    or private.is_member(page_id, 'OWNER', 'ADMIN', 'EDITOR'));


create table order_items (
  id uuid primary key default gen_random_uuid(),
  order_id uuid not null references orders on delete cascade,
  product_id uuid references products on delete set null,
  -- As they were when the order was sent.
  product_name text not null,
  variant_label text,
  quantity integer not null constraint order_items_quantity_max check (quantity between 1 and 1000),
  unit_amount integer not null check (unit_amount >= 0),
  currency text not null,
  position integer not null,
  product_name_normalized text not null generated always as (private.search_form(product_name)) stored,
  unique (order_id, position)
);
create index order_items_with on order_items (product_id);
alter table order_items enable row level security;
create policy "readers of the order" on order_items for select to authenticated
  using (exists (select from orders where id = order_id));


-- Ordering. ----------------------------------------------------------------------------------------------

-- What a buyer's cart holds of one shop and what it costs: the checkout shows it and the order keeps it, so
-- both say the same. `promo_code` stays null when the code gives nothing now.
create function private.price_cart(buyer uuid, shop uuid, code text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  is_open constant boolean := private.sells_to(shop, buyer);
  lines jsonb;
  subtotal bigint;
  promo record;
  eligible bigint;
  discount bigint := 0;
begin
  select coalesce(jsonb_agg(to_jsonb(line) order by position), '[]'), coalesce(sum(quantity::bigint * unit_amount), 0)
  into lines, subtotal
  from (
    select c.id, p.id as product_id, p.name as product_name, v.label as variant_label, c.quantity,
      coalesce(v.price_amount, p.price_amount, 0) as unit_amount, p.price_currency as currency,
      is_open and p.in_stock and coalesce(v.available, true) as available,
      row_number() over (order by c.created_at desc, c.id) as position
    from public.cart_items c
      join public.products p on p.id = c.product_id
      left join public.product_variants v on v.id = c.variant_id
    where c.buyer_id = buyer and p.page_id = shop and p.deleted_at is null
  ) line;
  if code is not null then
    select * into promo from public.validate_promo_code(shop, code);
    if not found then
      code := null;
    else
      select coalesce(sum((line ->> 'quantity')::bigint * (line ->> 'unit_amount')::bigint), 0) into eligible
      from jsonb_array_elements(lines) line
      where promo.scope <> 'PRODUCT' or (line ->> 'product_id')::uuid = promo.product_id;
      discount := case promo.discount_type
        when 'PERCENTAGE' then eligible * promo.discount_value / 100
        else least(promo.discount_value, eligible) end;
    end if;
  end if;
  return jsonb_build_object('lines', lines, 'subtotal', subtotal, 'discount', discount, 'total', subtotal - discount,
    'currency', coalesce(lines -> 0 ->> 'currency', 'XAF'), 'promo_code', upper(btrim(code)));
end $$;

-- The number that a shop is given: the one that stands with the buyer, never a typed one.
create function private.phone_of(account uuid, page uuid) returns text
language sql stable security definer set search_path = '' as $$
  select coalesce(phone, declared_phone) from public.accounts where id = account
  union all select phone from public.pages where id = page
$$;

-- What the checkout shows. Not named like a reading, which may be sent several times: wrong codes are counted.
create function preview_cart_order(p_page_id uuid, p_promo_code text default null, p_actor_page_id uuid default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := case when p_actor_page_id is null then auth.uid() end;
begin
  if not private.is_caller(me, p_actor_page_id) then
    perform private.forbid('not a buyer that you act for');
  end if;
  return private.price_cart(coalesce(me, p_actor_page_id), p_page_id, p_promo_code) || jsonb_build_object(
    'shop', (
      select jsonb_build_object('name', name, 'address', address) from public.pages
      where id = p_page_id and deleted_at is null),
    'contact_name', coalesce(
      (select display_name from public.profiles where account_id = me),
      (select name from public.pages where id = p_actor_page_id)),
    'contact_phone', private.phone_of(me, p_actor_page_id));
end $$;

-- Turns what the cart holds of a shop into an order, and takes it out of the cart. Of the phone it matters
-- only whether one is given. The device may choose the order's id: sent again after a lost answer, it is
-- still one order. With `p_expected_total` and `p_expected_lines` (the id, quantity and unit_amount of each), the
-- buyer gets and pays what was shown or nothing is ordered.
create function submit_cart_order(
  p_page_id uuid, p_contact_name text, p_contact_phone text default null, p_delivery_note text default null,
  p_promo_code text default null, p_actor_page_id uuid default null,
  p_order_id uuid default gen_random_uuid(), p_expected_total bigint default null, p_expected_lines jsonb default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := case when p_actor_page_id is null then auth.uid() end;
  buyer constant uuid := coalesce(me, p_actor_page_id);
  contact constant text := private.clean(p_contact_name);
  note constant text := private.clean(p_delivery_note);
  code constant text := private.clean(p_promo_code);
  cart jsonb;
begin
  if not private.is_caller(me, p_actor_page_id) then
    perform private.forbid('not a buyer that you act for');
  end if;
  -- Whoever sends the same order a second time waits here for the first to end.
  perform from public.cart_items where buyer_id = buyer order by id for update;
  if exists (select from public.orders where id = p_order_id and coalesce(buyer_account_id, buyer_page_id) = buyer) then
    return p_order_id;
  elsif private.is_member(p_page_id) then
    perform private.refuse('ERR-CART-011', 'on ne commande pas dans sa propre boutique');
  elsif coalesce(char_length(contact), 0) not between 1 and 100 or not private.is_name(contact) then
    perform private.refuse('ERR-CART-013', 'nom de contact invalide');
  elsif char_length(note) > 500 then
    perform private.refuse('ERR-CART-014', 'note de livraison trop longue');
  elsif code is not null and not private.knows_promo_code(p_page_id, code) then
    perform private.refuse('ERR-CART-019', 'ce code promo n''est plus valable');
  end if;

  -- A shop that is closing at this moment is waited for: nobody would see the order.
  perform from public.pages where id = p_page_id for share;
  cart := private.price_cart(buyer, p_page_id, code);
  if cart -> 'lines' = '[]' then
    perform private.refuse('ERR-CART-018', 'le panier de cette boutique est vide');
  elsif cart -> 'lines' @> '[{"available": false}]' then
    perform private.refuse('ERR-CART-015', 'un article n''est plus disponible');
  elsif code is not null and cart ->> 'promo_code' is null then
    perform private.refuse('ERR-CART-019', 'ce code promo n''est plus valable');
  elsif p_expected_total <> (cart ->> 'total')::bigint
    or jsonb_array_length(p_expected_lines) <> jsonb_array_length(cart -> 'lines')
    or not cart -> 'lines' @> p_expected_lines
  then
    perform private.refuse('ERR-CART-020', 'le panier a changé');
  end if;
  perform private.limit_rate('order:' || p_page_id, 10, '1 hour', 'ERR-CART-016', buyer);
  perform private.limit_rate('order', 40, '1 hour');

  insert into public.orders (id, page_id, buyer_account_id, buyer_page_id, contact_name, contact_phone, delivery_note,
    total_amount, discount_amount, promo_code, currency)
  values (p_order_id, p_page_id, me, p_actor_page_id, contact,
    case when p_contact_phone is not null then private.phone_of(me, p_actor_page_id) end, note,
    (cart ->> 'total')::bigint, (cart ->> 'discount')::bigint, cart ->> 'promo_code', cart ->> 'currency');
  insert into public.order_items
    (order_id, product_id, product_name, variant_label, quantity, unit_amount, currency, position)
  select p_order_id, product_id, product_name, variant_label, quantity, unit_amount, currency, position
  from jsonb_populate_recordset(null::public.order_items, cart -> 'lines');
  delete from public.cart_items c using public.products p
  where c.buyer_id = buyer and p.id = c.product_id and p.page_id = p_page_id
    and (p.deleted_at is not null or cart -> 'lines' @> jsonb_build_array(jsonb_build_object('id', c.id)));
  perform private.notify('ORDER_RECEIVED', to_page => p_page_id, by_account => me, by_page => p_actor_page_id,
    target_type => 'order', target_id => p_order_id::text);
  return p_order_id;
end $$;


-- What a shop's team sees of its buyers. -----------------------------------------------------------------

-- Orders and contacts in one list, the latest first. `p_kind` is `all`, `order` or `contact`.
create function get_page_reservations(
  p_page_id uuid, p_kind text default 'all', p_search text default null, p_limit integer default 10,
  p_offset integer default 0
) returns jsonb
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  most constant integer := least(greatest(p_limit, 1), 100);
  pattern constant text := private.containing(private.sought(private.clean(p_search)));
begin
  if not private.is_member(p_page_id, 'OWNER', 'ADMIN', 'EDITOR') then
    perform private.forbid('not of the team that sells for this Page');
  end if;
  return (
    with buyers as materialized (
      select account_id as id from public.profiles where name_search like pattern or handle like pattern
      union all select id from public.pages where name_normalized like pattern or handle like pattern
    ), asked as (
      select o.id, 'order' as kind, o.created_at, o.buyer_account_id, o.buyer_page_id, null::uuid as product_id
      from public.orders o
      where o.page_id = p_page_id and p_kind in ('all', 'order') and (
        pattern is null or o.contact_name_normalized like pattern
        or coalesce(o.buyer_account_id, o.buyer_page_id) in (select id from buyers)
        or exists (
          select from public.order_items i where i.order_id = o.id and i.product_name_normalized like pattern))
      union all
      select s.id, 'contact', s.created_at, s.buyer_account_id, s.buyer_page_id, p.id
      from public.products p join public.seller_contacts s on s.product_id = p.id
      where p.page_id = p_page_id and p_kind in ('all', 'contact') and (
        pattern is null or p.name_normalized like pattern
        or coalesce(s.buyer_account_id, s.buyer_page_id) in (select id from buyers))
    ), shown as (
      select *, row_number() over (order by created_at desc, id) as place
      from asked order by created_at desc, id limit most + 1 offset greatest(p_offset, 0)
    )
    select jsonb_build_object(
      'items', coalesce(jsonb_agg(jsonb_build_object(
        'id', s.id, 'kind', s.kind, 'createdAt', s.created_at,
        'buyerAccountId', s.buyer_account_id, 'buyerPageId', s.buyer_page_id,
        'productId', p.id, 'productName', p.name, 'productMediaUrl', (
          select url from public.product_media
          -- The small picture has no room to say what moderation hid.
          where product_id = p.id and position = 0 and moderation_action = '{}' limit 1),
        'itemsSummary', (
          select string_agg(quantity || '× ' || product_name || coalesce(' — ' || variant_label, ''), ', ' order by position)
          -- Two lines of it are shown.
          from public.order_items where order_id = o.id and position <= 10),
        'totalAmount', o.total_amount, 'currency', o.currency, 'status', o.status
      ) order by place) filter (where place <= greatest(p_offset, 0) + most), '[]'),
      'hasMore', count(*) > most)
    from shown s
      left join public.orders o on s.kind = 'order' and o.id = s.id
      left join public.products p on p.id = s.product_id and p.deleted_at is null);
end $$;

create function page_cancel_order(p_order_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_manage((select page_id from public.orders where id = p_order_id)) then
    perform private.forbid('not a shop that you manage');
  end if;
  update public.orders set status = 'CANCELLED' where id = p_order_id;
end $$;


-- How a product does. Interest is whoever saved it, put it in a cart, ordered it or wrote to the shop about it.
create function get_product_stats(p_product_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  product public.products;
begin
  select * into product from public.products where id = p_product_id;
  if not private.is_member(product.page_id) then
    perform private.forbid('not of the team that sells this product');
  end if;
  return jsonb_build_object(
    'viewCount', (select count(*) from public.product_views where product_id = product.id),
    'interestCount', (select count(*) from (
      select saver_id from public.bookmarks where target_id = product.id
      union select buyer_id from public.cart_items where product_id = product.id
      union select coalesce(o.buyer_account_id, o.buyer_page_id)
        from public.order_items i join public.orders o on o.id = i.order_id where i.product_id = product.id
      union select coalesce(buyer_account_id, buyer_page_id) from public.seller_contacts where product_id = product.id
    ) interested),
    'reviewCount', product.rating_count,
    'reviewAvg', coalesce(product.rating_avg, 0));
end $$;
