-- Business Pages and their teams.

create table pages (
  id uuid primary key default gen_random_uuid(),
  owner_account_id uuid not null references accounts on delete cascade,
  name text not null,
  handle text not null unique check (private.is_handle(handle)),
  category text not null check (category in ('BOUTIQUE', 'MARQUE', 'INFLUENCEUR', 'PROFESSIONNEL', 'MEDIA')),
  description text,
  avatar_url text check (private.is_media(avatar_url)),
  cover_url text check (private.is_media(cover_url)),
  phone text,
  email text,
  address jsonb check (jsonb_typeof(address) = 'object' and length(address::text) <= 1000),
  beauty_tags text[],
  verification_status text not null default 'UNVERIFIED'
    check (verification_status in ('UNVERIFIED', 'PENDING', 'VERIFIED', 'SUSPENDED')),
  subscription_tier text not null default 'FREE' check (subscription_tier in ('FREE', 'PRO', 'BUSINESS', 'BRAND')),
  name_normalized text not null generated always as (private.search_form(name)) stored,
  created_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index pages_of_owner on pages (owner_account_id);
create index pages_of_city on pages ((address ->> 'city'));
create index pages_of_country on pages ((address ->> 'country'));
create index pages_search on pages using gin
  (name_normalized extensions.gin_trgm_ops, handle extensions.gin_trgm_ops);

create table page_members (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  account_id uuid not null references accounts on delete cascade,
  role text not null check (role in ('OWNER', 'ADMIN', 'EDITOR', 'MODERATOR', 'ANALYST', 'VIEWER')),
  invited_at timestamptz not null default now(),
  -- Null while the invitation is open; until then it grants nothing.
  accepted_at timestamptz,
  unique (page_id, account_id)
);
create index page_members_of_account on page_members (account_id, accepted_at);
create unique index page_members_one_owner on page_members (page_id) where role = 'OWNER';

-- Its three parts as texts, whatever was sent; null without any.
create function private.page_address(typed jsonb) returns jsonb
language sql immutable parallel safe as $$
  select nullif(
    jsonb_build_object(
      'street', private.clean(typed ->> 'street'),
      'city', private.clean(typed ->> 'city'),
      'country', private.clean(typed ->> 'country')),
    '{"street": null, "city": null, "country": null}')
$$;

create function private.check_page() returns trigger
language plpgsql as $$
begin
  new.name := private.clean(new.name);
  new.description := private.clean(new.description);
  new.phone := private.clean(new.phone);
  new.email := private.clean(new.email);
  new.address := private.page_address(new.address);
  if coalesce(length(new.name), 0) < 2 then
    perform private.refuse('ERR-PAGES-002', 'nom de Page trop court');
  elsif length(new.name) > 100 then
    perform private.refuse('ERR-PAGES-003', 'nom de Page trop long');
  elsif not private.is_name(new.name) then
    perform private.refuse('ERR-PAGES-036', 'nom de Page invalide');
  elsif length(new.description) > 255 then
    perform private.refuse('ERR-PAGES-021', 'description trop longue (255 caractères maximum)');
  elsif new.phone !~ '^[0-9+() -]{6,20}$' then
    perform private.refuse('ERR-PAGES-022', 'numéro de téléphone invalide');
  elsif length(new.email) > 254 or new.email !~ '^[^\s@]+@[^\s@]+$' then
    perform private.refuse('ERR-PAGES-008', 'adresse e-mail invalide');
  elsif cardinality(new.beauty_tags) > 20
    or exists (select from unnest(new.beauty_tags) tag where tag is null or length(tag) not between 1 and 40) then
    perform private.refuse('ERR-PAGES-037', 'étiquettes invalides (20 au plus, de 40 caractères chacune)');
  end if;
  -- A verified name is protected from look-alikes.
  if (tg_op = 'INSERT' or new.name <> old.name) and exists (
    select from public.pages
    where name_normalized = private.search_form(new.name) and verification_status = 'VERIFIED'
      and deleted_at is null and id <> new.id)
  then
    perform private.refuse('ERR-PAGES-005', 'ce nom est déjà celui d''une Page vérifiée');
  elsif (tg_op = 'INSERT' or new.name <> old.name) and private.is_reserved(new.name) then
    perform private.refuse('ERR-PAGES-073', 'ce nom est réservé');
  end if;
  return new;
end $$;
create trigger check_page before insert or update of name, description, phone, email, address, beauty_tags on pages
  for each row execute function private.check_page();

create trigger check_pictures before insert or update of avatar_url, cover_url on pages
  for each row execute function private.check_pictures('avatar_url', 'cover_url');

alter table pages enable row level security;
-- Suspended Pages too: their posts and shops say that they are suspended.
create policy "members read pages" on pages for select to authenticated
  using (deleted_at is null or (select private.is_staff('PERM-PEOPLE')));
-- Any reader may try, so that a refusal is an error and not a silent "no rows".
create policy "editors" on pages for update to authenticated
  using (true) with check (private.may_manage(id));
grant update (name, description, phone, email, address, beauty_tags, avatar_url, cover_url) on pages to authenticated;
-- All but whose it is, since a shop speaks for itself, and its number, which is often the seller's own.
revoke select on pages from authenticated;
grant select (id, name, handle, category, description, avatar_url, cover_url, email, address, beauty_tags,
  verification_status, subscription_tier, name_normalized, created_at, deleted_at) on pages to authenticated;

create function get_page_phone(p_page_id uuid) returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_page_id) then
    perform private.forbid('the number is for the Page''s team');
  end if;
  return (select phone from public.pages where id = p_page_id);
end $$;

-- What the team changes of its Page, without undoing what others of it changed meanwhile.
create function update_page(p_page_id uuid, p_change jsonb, p_known jsonb) returns void
language plpgsql set search_path = '' as $$
begin
  if not private.change_row('public.pages', p_page_id, p_change, p_known, '{"beauty_tags": 20}') then
    perform private.refuse('ERR-SOCIAL-001', 'cette Page n''existe plus');
  end if;
end $$;

alter table page_members enable row level security;
create policy "own memberships and teams" on page_members for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
create policy "any reader may try" on page_members for delete to authenticated using (true);
grant delete on page_members to authenticated;

create function private.check_removal() returns trigger
language plpgsql as $$
begin
  -- Only the app's callers: the owner of the database cleans up as it must.
  if current_user = 'authenticated' and (
    old.role = 'OWNER' or not private.may_act_as(old.page_id, 'OWNER', 'ADMIN'))
  then
    perform private.forbid('only the team''s owner and admins remove members');
  end if;
  return old;
end $$;
create trigger check_removal before delete on page_members for each row execute function private.check_removal();


create table page_settings (
  page_id uuid primary key references pages on delete cascade,
  followers_visibility text not null default 'PUBLIC' check (followers_visibility in ('PUBLIC', 'TEAM_ONLY')),
  boutique_cover_url text check (private.is_media(boutique_cover_url)),
  boutique_description text check (length(boutique_description) <= 255),
  boutique_primary_color text check (boutique_primary_color ~ '^#[0-9A-Fa-f]{6}$')
);
create trigger check_pictures before insert or update of boutique_cover_url on page_settings
  for each row execute function private.check_pictures('boutique_cover_url');
create index page_settings_closed on page_settings (page_id) where followers_visibility = 'TEAM_ONLY';
alter table page_settings enable row level security;
create policy "members read settings" on page_settings for select to authenticated using (true);
create policy "editors add settings" on page_settings for insert to authenticated
  with check (private.may_manage(page_id));
-- Asked of the old row, too: an upsert writes the key, which could carry off another Page's settings.
create policy "editors change settings" on page_settings for update to authenticated
  using (private.may_manage(page_id))
  with check (private.may_manage(page_id));
grant insert, update on page_settings to authenticated;

create table page_photo_history (
  id uuid primary key default gen_random_uuid(),
  page_id uuid not null references pages on delete cascade,
  kind text not null check (kind in ('avatar', 'cover')),
  photo_url text not null check (private.is_media(photo_url)),
  created_at timestamptz not null default now(),
  deleted_at timestamptz,
  -- While moderation hides it.
  hidden_at timestamptz
);
create index page_photo_history_of on page_photo_history (page_id, kind, created_at desc);
alter table page_photo_history enable row level security;
create policy "team" on page_photo_history for select to authenticated using (private.is_member(page_id));
-- Any reader may try, so that a refusal is an error and not a silent "no rows".
create policy "editors" on page_photo_history for update to authenticated
  using (private.is_member(page_id)) with check (private.may_manage(page_id));
grant update (deleted_at) on page_photo_history to authenticated;

create trigger sync_album after update of avatar_url, cover_url on pages
  for each row when (new.deleted_at is null) execute function private.sync_album('page_photo_history', 'page_id', 'id');

create function get_page_photo_history(p_page_id uuid)
returns table (id uuid, kind text, photo_url text, created_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select h.id, h.kind, h.photo_url, h.created_at
  from public.page_photo_history h join public.pages p on p.id = h.page_id and p.deleted_at is null
  where h.page_id = p_page_id and h.deleted_at is null and h.hidden_at is null
  order by h.created_at desc, h.id
$$;


-- Page allowance: of the Pages that an account manages, its own or joined, the oldest count as many as
-- its plan allows. A Page beyond its owner's allowance is hidden from others and cannot act. It is
-- worked out at every reading, so a new plan or limit holds at once.

-- Asked for many at once: one by one, a search among ten thousand shops would take seconds.
create function private.pages_beyond_quota(pages uuid[]) returns setof uuid
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_generic_plan as $$
begin
  return query
  select own.page_id
  from public.page_members own
    join public.accounts owner on owner.id = own.account_id
    join public.tier_limits l on l.limit_key = 'PAGES_PER_PROFILE'
  where own.page_id = any (pages) and own.role = 'OWNER' and (l."values" ->> owner.subscription_tier)::integer < (
    select count(*)
    from public.page_members earlier join public.pages live on live.id = earlier.page_id and live.deleted_at is null
    where earlier.account_id = own.account_id
      and (earlier.accepted_at, earlier.page_id) <= (own.accepted_at, own.page_id));
end $$;

create function private.is_within_quota(page uuid) returns boolean
language plpgsql stable as $$
begin
  return not exists (select from private.pages_beyond_quota(array[page]));
end $$;

-- Do others see what this Page posts? Its team does as long as it exists.
create function private.is_page_open(page uuid) returns boolean
language plpgsql stable security definer set search_path = '' cost 1000 as $$
begin
  return exists (select from public.pages where id = page and deleted_at is null)
    and (private.is_within_quota(page) or private.is_member(page));
end $$;

create function private.managed_pages(account uuid) returns bigint
language sql stable security definer set search_path = '' as $$
  select count(*) from public.page_members m join public.pages p on p.id = m.page_id
  where m.account_id = account and m.accepted_at is not null and p.deleted_at is null
$$;

create function page_within_owner_quota(p_page_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_within_quota(p_page_id)
$$;

create function get_pages_quota_status(p_page_ids uuid[]) returns table (page_id uuid, visible boolean)
language sql stable security definer set search_path = '' as $$
  select id, id not in (select private.pages_beyond_quota(p_page_ids)) from public.pages where id = any (p_page_ids)
$$;

-- The caller's own allowance, now and with the paid plan.
create function get_page_creation_quota()
returns table (used_count integer, page_limit integer, premium_page_limit integer, is_premium boolean)
language sql stable security definer set search_path = '' as $$
  select
    private.managed_pages(a.id),
    private.tier_limit('PAGES_PER_PROFILE', a.subscription_tier),
    private.tier_limit('PAGES_PER_PROFILE', 'PREMIUM'),
    a.subscription_tier = 'PREMIUM'
  from public.accounts a where a.id = auth.uid()
$$;


create function get_pages_author_info(p_page_ids uuid[])
returns table (id uuid, name text, handle text, avatar_url text, verification_status text, subscription_tier text)
language sql stable security definer set search_path = '' as $$
  select id, name, handle, avatar_url, verification_status, subscription_tier
  from public.pages where id = any (p_page_ids)
$$;

-- All that is shown of the authors on a screen, in one reply. Runs as the caller, so their rules hold.
create function get_authors(p_account_ids uuid[], p_page_ids uuid[]) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'accounts', (
      select coalesce(jsonb_agg(jsonb_build_object(
        'id', a.id, 'name', p.display_name, 'handle', p.handle, 'status', a.status,
        'subscription_tier', a.subscription_tier, 'avatar_url', photos -> a.id::text -> 'avatar_url')), '[]')
      from public.get_accounts_author_info_batch(p_account_ids) a
        join public.profiles p on p.account_id = a.id
        cross join public.get_account_photos_batch(p_account_ids) photos),
    'pages', (
      select coalesce(jsonb_agg(p), '[]') from public.get_pages_author_info(p_page_ids) p))
$$;

create function is_page_premium(p_page_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.pages
    where id = p_page_id and subscription_tier <> 'FREE' and verification_status <> 'SUSPENDED')
$$;


alter publication supabase_realtime add table pages, page_members;
