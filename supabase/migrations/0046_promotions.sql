-- Promo codes of shops. The app reaches them through the procedures alone.

create table promotions (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  code text not null check (code ~ '^[A-Z0-9]{3,6}$'),
  discount_type text not null check (discount_type in ('PERCENTAGE', 'FIXED_AMOUNT')),
  discount_value integer not null check (discount_value between 1 and 999999999),
  scope text not null check (scope in ('ALL_PRODUCTS', 'PRODUCT')),
  product_id uuid references products on delete cascade,
  starts_at timestamptz,
  expires_at timestamptz,
  active boolean not null default true,
  created_at timestamptz not null default now(),
  deleted_at timestamptz,
  -- Deleted codes included: buyers know them with their old meaning.
  unique (page_id, code),
  check ((scope = 'PRODUCT') = (product_id is not null)),
  constraint promotions_date_window check (expires_at > starts_at),
  constraint promotions_percentage_max check (discount_type <> 'PERCENTAGE' or discount_value <= 100)
);
alter table promotions enable row level security;

create function private.check_promotion() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.code := upper(btrim(new.code));
  if new.code !~ '^[A-Z0-9]{3,6}$' then
    perform private.refuse('ERR-PROMO-001', 'code promo invalide (3 à 6 caractères, lettres et chiffres uniquement)');
  elsif coalesce(new.discount_value, 0) < 1 or new.discount_type = 'PERCENTAGE' and new.discount_value > 100 then
    perform private.refuse('ERR-PROMO-002', 'valeur de réduction invalide');
  elsif new.scope = 'ALL_PRODUCTS' then
    new.product_id := null;
  elsif not exists (
    select from public.products where id = new.product_id and page_id = new.page_id and deleted_at is null)
  then
    perform private.refuse('ERR-PROMO-003', 'le produit n''est pas de cette boutique');
  end if;
  if new.expires_at <= new.starts_at then
    perform private.refuse('ERR-PROMO-004', 'la date de fin doit être après la date de début');
  elsif new.expires_at <= now() and (tg_op = 'INSERT' or new.expires_at is distinct from old.expires_at) then
    perform private.refuse('ERR-PROMO-005', 'la date de fin est déjà passée');
  elsif exists (
    select from public.promotions where page_id = new.page_id and code = new.code and id <> new.id)
  then
    perform private.refuse('ERR-PROMO-006', 'ce code existe déjà pour cette boutique');
  end if;
  return new;
end $$;
create trigger check_promotion
  before insert or update of code, discount_type, discount_value, scope, product_id, starts_at, expires_at on promotions
  for each row execute function private.check_promotion();

-- The codes of a Page and what has become of each. Of those that have not expired, the oldest count, as
-- many as the plan allows: worked out at every reading, so that a new plan or limit holds at once.
create function private.promotions_of(page uuid)
returns table (promotion public.promotions, status text)
language sql stable security definer set search_path = '' as $$
  select p, case
    when p.expires_at <= now() then 'EXPIRED'
    when row_number() over (partition by p.expires_at <= now() is true order by p.created_at, p.id)
      > private.tier_limit('PROMO_CODES', shop.subscription_tier) then 'SUSPENDED'
    when not p.active then 'DISABLED'
    else 'ACTIVE' end
  from public.promotions p join public.pages shop on shop.id = p.page_id
  where p.page_id = page and p.deleted_at is null
$$;

create function get_page_promotions(p_page_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_page_id, 'OWNER', 'ADMIN', 'EDITOR') then
    perform private.refuse('ERR-PROMO-010', 'tu ne gères pas les codes promo de cette Page');
  end if;
  return (
    select jsonb_build_object(
      'promotions', coalesce((
        select jsonb_agg(
          to_jsonb(promotion) - '{page_id,created_at,deleted_at}'::text[] || jsonb_build_object(
            'status', status,
            'product_name', (
              select name from public.products where id = (promotion).product_id and deleted_at is null))
          order by (promotion).created_at desc, (promotion).id)
        from private.promotions_of(p_page_id)), '[]'),
      'tier', subscription_tier,
      'limit', private.tier_limit('PROMO_CODES', subscription_tier),
      'used_slots', (select count(*) from private.promotions_of(p_page_id) where status <> 'EXPIRED'))
    from public.pages where id = p_page_id);
end $$;

-- The Page is held until the end, so that two calls at once don't take the same last place.
create function private.require_promoter(page uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_sell_as(page) then
    perform private.refuse('ERR-PROMO-010', 'tu ne gères pas les codes promo de cette Page');
  end if;
  perform from public.pages where id = page for no key update;
end $$;

create function private.require_promotion_slot(page uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
declare
  tier constant text := (select subscription_tier from public.pages where id = page);
  allowed constant integer := private.tier_limit('PROMO_CODES', tier);
begin
  if (select count(*) from private.promotions_of(page) where status <> 'EXPIRED') < allowed then
    return;
  elsif allowed < private.tier_limit('PROMO_CODES', 'BRAND') then
    perform private.refuse('ERR-PROMO-011', 'limite de codes promo de la formule atteinte');
  end if;
  perform private.refuse('ERR-PROMO-012', 'limite maximale de codes promo atteinte');
end $$;

create function create_promotion(
  p_page_id uuid, p_code text, p_discount_type text, p_discount_value integer, p_scope text,
  p_product_id uuid default null, p_starts_at timestamptz default null, p_expires_at timestamptz default null,
  p_active boolean default true
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_promoter(p_page_id);
  -- Sent again after a lost answer.
  if exists (
    select from public.promotions
    where page_id = p_page_id and code = upper(btrim(p_code)) and deleted_at is null
      and (discount_type, discount_value, scope, product_id, starts_at, expires_at, active) is not distinct from
        (p_discount_type, p_discount_value, p_scope, p_product_id, p_starts_at, p_expires_at, p_active))
  then
    return;
  end if;
  perform private.require_promotion_slot(p_page_id);
  if (select count(*) from public.promotions
      where page_id = p_page_id and created_at > now() - interval '1 hour') >= 30
  then
    perform private.refuse('ERR-PROMO-008', 'trop de codes promo créés récemment');
  end if;
  insert into public.promotions
    (page_id, code, discount_type, discount_value, scope, product_id, starts_at, expires_at, active)
  values (p_page_id, p_code, p_discount_type, p_discount_value, p_scope, p_product_id, p_starts_at, p_expires_at, p_active);
end $$;

-- What has become of a promotion that the caller may change.
create function private.own_promotion_status(promotion uuid) returns text
language plpgsql security definer set search_path = '' as $$
declare
  page constant uuid := (select page_id from public.promotions where id = promotion and deleted_at is null);
begin
  if page is null then
    perform private.refuse('ERR-PROMO-007', 'ce code promo n''existe plus');
  end if;
  perform private.require_promoter(page);
  return (select p.status from private.promotions_of(page) p where (p.promotion).id = own_promotion_status.promotion);
end $$;

create function private.require_switchable(status text) returns void
language plpgsql stable as $$
begin
  if status = 'EXPIRED' then
    perform private.refuse('ERR-PROMO-009', 'ce code promo est expiré');
  elsif status = 'SUSPENDED' then
    perform private.refuse('ERR-PROMO-013', 'ce code promo est au-delà de la formule');
  end if;
end $$;

-- `p_changed` names the columns to write; all without it. What a form left alone stays as a colleague may have
-- changed it meanwhile.
create function update_promotion(
  p_promotion_id uuid, p_code text, p_discount_type text, p_discount_value integer, p_scope text,
  p_product_id uuid default null, p_starts_at timestamptz default null, p_expires_at timestamptz default null,
  p_active boolean default true, p_changed text[] default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  status constant text := private.own_promotion_status(p_promotion_id);
  former constant public.promotions := (select p from public.promotions p where id = p_promotion_id);
  sent constant jsonb := jsonb_build_object(
    'code', p_code, 'discount_type', p_discount_type, 'discount_value', p_discount_value, 'scope', p_scope,
    'product_id', p_product_id, 'starts_at', p_starts_at, 'expires_at', p_expires_at, 'active', p_active);
  wanted constant public.promotions := jsonb_populate_record(former, (
    select coalesce(jsonb_object_agg(key, value), '{}') from jsonb_each(sent)
    where p_changed is null or key = any (p_changed)));
begin
  -- With a new end date an expired code counts again.
  if status = 'EXPIRED' and (wanted.expires_at is null or wanted.expires_at > now()) then
    perform private.require_promotion_slot(former.page_id);
  elsif wanted.active and not former.active then
    perform private.require_switchable(status);
  end if;
  update public.promotions set
    code = wanted.code, discount_type = wanted.discount_type, discount_value = wanted.discount_value,
    scope = wanted.scope, product_id = wanted.product_id, starts_at = wanted.starts_at,
    expires_at = wanted.expires_at, active = wanted.active
  where id = p_promotion_id;
end $$;

create function set_promotion_active(p_promotion_id uuid, p_active boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  status constant text := private.own_promotion_status(p_promotion_id);
begin
  if p_active then
    perform private.require_switchable(status);
  end if;
  update public.promotions set active = p_active where id = p_promotion_id;
end $$;

create function delete_promotion(p_promotion_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.own_promotion_status(p_promotion_id);
  update public.promotions set deleted_at = now() where id = p_promotion_id;
end $$;


-- Codes are short: whoever tries many of them is guessing.
create table private.wrong_promo_codes (
  account_id uuid not null references accounts on delete cascade,
  at timestamptz not null default now()
);
create index wrong_promo_codes_of on private.wrong_promo_codes (account_id, at);

-- Codes that somebody gave rightly. An order takes no other: its refusal would undo the count of wrong ones.
create table private.known_promo_codes (
  account_id uuid references accounts on delete cascade,
  promotion_id uuid references promotions on delete cascade,
  primary key (account_id, promotion_id)
);
create index known_promo_codes_of on private.known_promo_codes (promotion_id);

create function private.knows_promo_code(shop uuid, given text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from private.known_promo_codes join public.promotions p on p.id = promotion_id
    where account_id = auth.uid() and p.page_id = shop and p.code = upper(btrim(given)))
$$;

-- The discount that a code gives now, or no row. For procedures alone: a caller who asks the gateway for exactly
-- one row has a wrong try undone with its count.
create function validate_promo_code(p_page_id uuid, p_code text)
returns table (scope text, product_id uuid, discount_type text, discount_value integer)
language plpgsql security definer set search_path = '' as $$
begin
  -- Keeps several tries at once from all passing below the limit.
  perform from public.accounts a where a.id = auth.uid() for no key update;
  delete from private.wrong_promo_codes w where w.account_id = auth.uid() and w.at < now() - interval '10 minutes';
  if (select count(*) from private.wrong_promo_codes w where w.account_id = auth.uid()) >= 10 then
    perform private.refuse('ERR-RATE-001', 'trop de codes essayés');
  end if;
  return query
  select (p.promotion).scope, (p.promotion).product_id, (p.promotion).discount_type, (p.promotion).discount_value
  from private.promotions_of(p_page_id) p
  where (p.promotion).code = upper(btrim(p_code)) and p.status = 'ACTIVE'
    and coalesce((p.promotion).starts_at <= now(), true);
  if found then
    insert into private.known_promo_codes (account_id, promotion_id)
    select a.id, p.id from public.accounts a, public.promotions p
    where a.id = auth.uid() and p.page_id = p_page_id and p.code = upper(btrim(p_code))
    on conflict do nothing;
  else
    insert into private.wrong_promo_codes (account_id) select id from public.accounts where id = auth.uid();
  end if;
end $$;
revoke execute on function validate_promo_code from authenticated;
