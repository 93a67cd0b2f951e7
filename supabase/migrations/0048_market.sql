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
  buyer_id uuid not null generated always as (coalesce(account_id, page_id)) stored,
  unique nulls not distinct (buyer_id, product_id, variant_id),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index cart_items_with on cart_items (product_id);
alter table cart_items enable row level security;
create policy "buyers" on cart_items for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
create policy "buyers change" on cart_items for update to authenticated
  using (private.is_caller(account_id, page_id)) with check (private.is_caller(account_id, page_id));
create policy "buyers remove" on cart_items for delete to authenticated
  using (private.is_caller(account_id, page_id));
grant update (quantity), delete on cart_items to authenticated;

-- Adds to the line that is there already, if any.
create function add_to_cart(
  p_product_id uuid, p_variant_id uuid default null, p_quantity integer default 1, p_actor_page_id uuid default null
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
    select from public.products where id = p_product_id and deleted_at is null and in_stock)
  then
    perform private.refuse('ERR-CART-015', 'ce produit n''est plus disponible');
  elsif p_variant_id is not null and not exists (
    select from public.product_variants where id = p_variant_id and product_id = p_product_id and available)
  then
    perform private.refuse('ERR-CART-012', 'cette option n''est pas de ce produit');
  end if;
  insert into public.cart_items as line (account_id, page_id, product_id, variant_id, quantity)
  values (buyer, p_actor_page_id, p_product_id, p_variant_id, p_quantity)
  on conflict (buyer_id, product_id, variant_id)
    do update set quantity = least(line.quantity + excluded.quantity, 1000)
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
language plpgsql as $$
begin
  perform private.require_product(new.product_id);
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
grant insert (product_id, buyer_account_id, buyer_page_id, source) on seller_contacts to authenticated;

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
  total_amount integer not null check (total_amount >= 0),
  discount_amount integer not null default 0 check (discount_amount >= 0),
  promo_code text,
  currency text not null default 'XAF',
  created_at timestamptz not null default now(),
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


-- How a product does. Interest is whoever saved it, put it in a cart or wrote to the shop about it.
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
      union select coalesce(buyer_account_id, buyer_page_id) from public.seller_contacts where product_id = product.id
    ) interested),
    'reviewCount', product.rating_count,
    'reviewAvg', coalesce(product.rating_avg, 0));
end $$;
