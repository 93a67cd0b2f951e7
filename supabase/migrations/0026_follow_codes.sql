-- Follow codes: six letters and digits that a Page hands out, and a newcomer follows it by.

create table page_follow_codes (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  -- Never given out again, not even after its deletion.
  code text not null unique check (code ~ '^[A-Z0-9]{6}$'),
  label text constraint page_follow_codes_label_format check (length(label) <= 40 and private.is_name(label)),
  -- "SUSPENDED" is none of them: it follows from the plan of the day, in `private.follow_codes`.
  status text not null default 'ACTIVE' check (status in ('ACTIVE', 'DISABLED', 'DELETED')),
  created_at timestamptz not null default now()
);
create index page_follow_codes_of on page_follow_codes (page_id, created_at);
alter table page_follow_codes enable row level security;

create table page_follow_code_uses (
  code_id uuid references page_follow_codes on delete cascade,
  -- A code is used at the making of a profile, so once in a life.
  account_id uuid primary key references accounts on delete cascade,
  used_at timestamptz not null default now()
);
create index page_follow_code_uses_of on page_follow_code_uses (code_id, used_at desc);
alter table page_follow_code_uses enable row level security;

-- A Page's codes as they count today: beyond what the plan allows, the newest are suspended.
create function private.follow_codes(page uuid)
returns table (id uuid, code text, label text, status text, created_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select c.id, c.code, c.label,
    case when c.status <> 'DELETED' and
      count(*) filter (where c.status <> 'DELETED') over (order by c.created_at, c.id)
        > private.tier_limit('FOLLOW_CODES', p.subscription_tier)
    then 'SUSPENDED' else c.status end,
    c.created_at
  from public.pages p join public.page_follow_codes c on c.page_id = p.id
  where p.id = page
$$;

create function resolve_follow_code(p_code text) returns table (page_id uuid, display_name text, avatar_url text)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.avatar_url
  from public.page_follow_codes given
    join public.pages p on p.id = given.page_id
    join private.follow_codes(p.id) c on c.id = given.id and c.status = 'ACTIVE'
  where given.code = upper(btrim(p_code))
    and p.deleted_at is null and p.verification_status <> 'SUSPENDED' and private.is_within_quota(p.id)
$$;

create function private.follow_by_code(account uuid, used text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  target uuid := (select page_id from public.resolve_follow_code(used));
begin
  if target is null then
    perform private.refuse('ERR-PAGES-033', 'ce code follow n''existe pas ou n''est plus valide');
  end if;
  insert into public.page_follow_code_uses (code_id, account_id)
  select id, account from public.page_follow_codes where code = upper(btrim(used));
  insert into public.follows (follower_account_id, target_page_id) values (account, target);
end $$;


-- For the Page's team. -----------------------------------------------------------------------------------

create function get_page_follow_code_stats(p_page_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_page_id) then
    perform private.forbid('follow codes are for the Page''s team');
  end if;
  return (
    with codes as (
      select * from private.follow_codes(p_page_id)
    ), uses as (
      select u.*, c.code, exists (
        select from public.follows f
        where f.follower_account_id = u.account_id and f.target_page_id = p_page_id) as following
      from public.page_follow_code_uses u join codes c on c.id = u.code_id
    ), counted as (
      select c.*, count(u.account_id) as total, count(*) filter (where u.following) as followers
      from codes c left join uses u on u.code_id = c.id
      group by c.id, c.code, c.label, c.status, c.created_at
    )
    select jsonb_build_object(
      'tier', p.subscription_tier,
      'limit', private.tier_limit('FOLLOW_CODES', p.subscription_tier),
      'usedSlots', (select count(*) from codes where status <> 'DELETED'),
      'totalUses', (select count(*) from uses),
      'currentFollowers', (select count(*) from uses where following),
      'codes', (
        select coalesce(jsonb_agg(jsonb_build_object('id', id, 'code', code, 'label', label, 'status', status,
          'totalUses', total, 'currentFollowers', followers) order by created_at, id), '[]')
        from counted where status <> 'DELETED'),
      'byCode', (
        select coalesce(jsonb_agg(jsonb_build_object('code', code, 'label', label, 'status', status,
          'totalUses', total) order by total desc, created_at), '[]')
        from counted where status <> 'DELETED' or total > 0),
      'recentUses', (
        select coalesce(jsonb_agg(jsonb_build_object('accountId', u.account_id, 'displayName', u.display_name,
          'handle', u.handle, 'codeUsed', u.code, 'usedAt', u.used_at, 'stillFollowing', u.following)
          order by u.used_at desc), '[]')
        from (
          select uses.*, f.display_name, f.handle from uses join public.profiles f using (account_id)
          order by used_at desc limit 500) u))
    from public.pages p where p.id = p_page_id);
end $$;

create function private.require_code_manager(page uuid) returns void
language plpgsql stable as $$
begin
  if not private.may_manage(page) then
    perform private.forbid('only the Page''s editors manage its follow codes');
  end if;
end $$;

-- Thirty-two letters and digits, of which no two look alike.
create function private.random_follow_code() returns text
language sql volatile set search_path = '' as $$
  select string_agg(substr('ABCDEFGHJKLMNPQRSTUVWXYZ23456789', 1 + get_byte(bytes, place) % 32, 1), '')
  from (select extensions.gen_random_bytes(6) as bytes) drawn, generate_series(0, 5) place
$$;

create function create_page_follow_code(p_page_id uuid, p_label text default null, p_custom_code text default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  page public.pages;
  chosen text := upper(btrim(p_custom_code));
  name constant text := private.clean(p_label);
begin
  perform private.require_code_manager(p_page_id);
  select * into page from public.pages where id = p_page_id for no key update;
  perform private.require_room('FOLLOW_CODES', page.subscription_tier,
    (select count(*) from public.page_follow_codes where page_id = page.id and status <> 'DELETED'),
    'ERR-PAGES-060', 'ERR-PAGES-061');
  -- Deleted codes count: each takes one of the codes that there are.
  if (select count(*) from public.page_follow_codes
      where page_id = page.id and created_at > now() - interval '1 hour') >= 50
  then
    perform private.refuse('ERR-PAGES-062', 'trop de codes créés récemment');
  elsif length(name) > 40 or not private.is_name(name) then
    perform private.refuse('ERR-PAGES-065', 'nom de code invalide');
  end if;
  if chosen is not null then
    if page.subscription_tier not in ('BUSINESS', 'BRAND') then
      perform private.refuse('ERR-PAGES-071', 'le code personnalisé est réservé aux formules Business et Marque');
    elsif chosen !~ '^[A-HJ-NP-Z2-9]{6}$' then
      perform private.refuse('ERR-PAGES-072', 'le code doit faire exactement 6 caractères, sans 0, O, 1 ni I');
    elsif private.is_reserved(chosen) then
      perform private.refuse('ERR-PAGES-075', 'ce code contient un terme réservé');
    end if;
  end if;
  loop
    insert into public.page_follow_codes (page_id, code, label)
    values (page.id, coalesce(chosen, private.random_follow_code()), name)
    on conflict (code) do nothing;
    exit when found;
    if chosen is not null then
      perform private.refuse('ERR-PAGES-076', 'ce code est déjà pris');
    end if;
  end loop;
end $$;

-- The status of a code that the caller may change.
create function private.managed_code_status(given uuid) returns text
language plpgsql stable security definer set search_path = '' as $$
declare
  page constant uuid := (select page_id from public.page_follow_codes where id = given and status <> 'DELETED');
begin
  if not private.is_member(page) then
    perform private.refuse('ERR-PAGES-063', 'ce code n''existe plus');
  end if;
  perform private.require_code_manager(page);
  return (select status from private.follow_codes(page) where id = given);
end $$;

create function set_page_follow_code_enabled(p_code_id uuid, p_enabled boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.managed_code_status(p_code_id) = 'SUSPENDED' then
    perform private.refuse('ERR-PAGES-064', 'ce code est au-delà de la formule actuelle');
  end if;
  update public.page_follow_codes
  set status = case when p_enabled then 'ACTIVE' else 'DISABLED' end
  where id = p_code_id;
end $$;

create function delete_page_follow_code(p_code_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.managed_code_status(p_code_id);
  update public.page_follow_codes set status = 'DELETED' where id = p_code_id;
end $$;
