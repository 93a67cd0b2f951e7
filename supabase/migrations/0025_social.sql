-- Who knows, follows and blocks whom, and what each is told of it.

create table friendships (
  id uuid primary key default gen_random_uuid(),
  -- One row per pair, the lower id first.
  account_a_id uuid not null references accounts on delete cascade,
  account_b_id uuid not null references accounts on delete cascade,
  requested_by uuid not null,
  status text not null default 'PENDING' check (status in ('PENDING', 'ACCEPTED', 'DECLINED', 'REMOVED')),
  created_at timestamptz not null default now(),
  unique (account_a_id, account_b_id),
  check (account_a_id < account_b_id),
  check (requested_by in (account_a_id, account_b_id))
);
create index friendships_of_b on friendships (account_b_id, status);
alter table friendships enable row level security;
create policy "the two" on friendships for select to authenticated
  using (account_a_id = (select auth.uid()) or account_b_id = (select auth.uid()));


-- Blocks: an account or a Page wants nothing to do with another. The blocked side never learns of it. -----

create table blocks (
  id uuid primary key default gen_random_uuid(),
  blocker_account_id uuid references accounts on delete cascade,
  blocker_page_id uuid references pages on delete cascade,
  blocked_account_id uuid references accounts on delete cascade,
  blocked_page_id uuid references pages on delete cascade,
  reason text,
  created_at timestamptz not null default now(),
  blocker_id uuid not null generated always as (coalesce(blocker_account_id, blocker_page_id)) stored,
  blocked_id uuid not null generated always as (coalesce(blocked_account_id, blocked_page_id)) stored,
  unique (blocker_id, blocked_id),
  check (num_nonnulls(blocker_account_id, blocker_page_id) = 1),
  check (num_nonnulls(blocked_account_id, blocked_page_id) = 1),
  check (coalesce(blocker_account_id, blocker_page_id) <> coalesce(blocked_account_id, blocked_page_id))
);
create index blocks_of_blocked on blocks (blocked_id);

-- A follow or block of somebody who is gone is told so before a constraint would say it.
create function private.require_target(account uuid, page uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if not exists (select from public.accounts where id = account and status <> 'DELETED')
    and not exists (select from public.pages where id = page and deleted_at is null)
  then
    perform private.refuse('ERR-SOCIAL-001', 'ce compte ou cette Page n''existe plus');
  end if;
end $$;

-- An account with the Pages that it owns, or a Page alone.
create function private.with_pages(actor uuid) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(select actor union select id from public.pages where owner_account_id = actor)
$$;

-- Blocking twice is blocking once. What stood between the two ends with it. Triggers run before the row
-- rule refuses a foreign name, so nothing may be learnt here by trying one: not who has blocked whom.
create function private.check_block() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  blocker uuid := coalesce(new.blocker_account_id, new.blocker_page_id);
  blocked uuid := coalesce(new.blocked_account_id, new.blocked_page_id);
begin
  if private.is_caller(new.blocker_account_id, new.blocker_page_id)
    and exists (select from public.blocks where blocker_id = blocker and blocked_id = blocked)
  then
    return null;
  end if;
  perform private.require_target(new.blocked_account_id, new.blocked_page_id);
  update public.friendships set status = 'REMOVED'
  where account_a_id = least(blocker, blocked) and account_b_id = greatest(blocker, blocked)
    and status in ('PENDING', 'ACCEPTED');
  delete from public.follows
  where follower_id = any (private.with_pages(blocker)) and target_id = any (private.with_pages(blocked))
    or follower_id = any (private.with_pages(blocked)) and target_id = any (private.with_pages(blocker));
  return new;
end $$;
create trigger check_block before insert on blocks for each row execute function private.check_block();

alter table blocks enable row level security;
create policy "the blocking side" on blocks for select to authenticated
  using (blocker_account_id = (select auth.uid()) or private.is_member(blocker_page_id));
create policy "block" on blocks for insert to authenticated
  with check (private.is_caller(blocker_account_id, blocker_page_id));
create policy "unblock" on blocks for delete to authenticated
  using (blocker_account_id = (select auth.uid()) or private.may_act_as(blocker_page_id));
grant insert (blocker_account_id, blocker_page_id, blocked_account_id, blocked_page_id), delete on blocks to authenticated;


-- Follows: of a Page by a person or by another Page. -----------------------------------------------------

create table follows (
  id uuid primary key default gen_random_uuid(),
  follower_account_id uuid references accounts on delete cascade,
  follower_page_id uuid references pages on delete cascade,
  target_account_id uuid references accounts on delete cascade,
  target_page_id uuid references pages on delete cascade,
  created_at timestamptz not null default now(),
  follower_id uuid not null generated always as (coalesce(follower_account_id, follower_page_id)) stored,
  target_id uuid not null generated always as (coalesce(target_account_id, target_page_id)) stored,
  unique (follower_id, target_id),
  check (num_nonnulls(follower_account_id, follower_page_id) = 1),
  check (num_nonnulls(target_account_id, target_page_id) = 1)
);
create index follows_of_follower on follows (follower_id, created_at desc);
create index follows_of_target on follows (target_id, created_at desc);

create function private.check_follow() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  follower uuid := coalesce(new.follower_account_id, new.follower_page_id);
  target uuid := coalesce(new.target_account_id, new.target_page_id);
begin
  perform private.require_target(new.target_account_id, new.target_page_id);
  -- To others, the row rule says no in either case.
  if private.is_blocked(follower, target) and private.is_caller(new.follower_account_id, new.follower_page_id) then
    perform private.refuse('ERR-SOCIAL-002', 'cet abonnement n''est pas possible');
  end if;
  perform private.limit_rate('follow', 100, '1 hour');
  return new;
end $$;
create trigger check_follow before insert on follows for each row execute function private.check_follow();

alter table follows enable row level security;
create policy "open lists, and one's own" on follows for select to authenticated
  using (
    follower_account_id = (select auth.uid())
    or target_page_id is null
    or target_page_id not in (select page_id from page_settings where followers_visibility = 'TEAM_ONLY')
    or private.is_member(target_page_id));
create policy "follow" on follows for insert to authenticated
  with check (private.is_caller(follower_account_id, follower_page_id));
create policy "unfollow" on follows for delete to authenticated
  using (private.is_caller(follower_account_id, follower_page_id));
grant insert (follower_account_id, follower_page_id, target_page_id), delete on follows to authenticated;


-- Notifications. -----------------------------------------------------------------------------------------

create table notifications (
  id uuid primary key default gen_random_uuid(),
  type text not null,
  account_id uuid references accounts on delete cascade,
  recipient_page_id uuid references pages on delete cascade,
  -- Without an actor it comes from the platform.
  actor_account_id uuid references accounts on delete cascade,
  actor_page_id uuid references pages on delete cascade,
  target_type text,
  target_id text,
  body_i18n jsonb check (jsonb_typeof(body_i18n) = 'object'),
  seen_at timestamptz,
  read_at timestamptz,
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, recipient_page_id) = 1)
);
create index notifications_of_account on notifications (account_id, created_at desc);
create index notifications_of_page on notifications (recipient_page_id, created_at desc);
create index notifications_unseen on notifications (account_id, recipient_page_id) where seen_at is null;

alter table notifications enable row level security;
create policy "recipient" on notifications for all to authenticated
  using (account_id = (select auth.uid()) or private.is_member(recipient_page_id));
grant update (seen_at, read_at) on notifications to authenticated;

create function private.announce_follow() returns trigger
language plpgsql as $$
begin
  perform private.notify('FOLLOW',
    to_account => new.target_account_id, to_page => new.target_page_id,
    by_account => new.follower_account_id, by_page => new.follower_page_id,
    target_type => case when new.follower_page_id is null then 'account' else 'page' end,
    target_id => new.follower_id::text, once_in => '1 day');
  return null;
end $$;
create trigger announce_follow after insert on follows for each row execute function private.announce_follow();


-- Finding people by name or handle, to write to them or have them in a team. Whoever begins with what is
-- typed comes first. Staff find everybody, also by phone.
create function search_profiles_by_name_or_handle(
  p_query text, p_limit integer default 20, p_exclude_account_id uuid default null
) returns table (account_id uuid, display_name text, handle text)
language plpgsql stable security definer set search_path = '' as $$
declare
  wanted constant text := private.search_form(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  staff constant boolean := private.is_staff();
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  return query
  select p.account_id, p.display_name, p.handle
  from public.profiles p join public.accounts a on a.id = p.account_id
  where (p.name_search like pattern or p.handle like pattern or staff and a.phone like pattern)
    and p.account_id is distinct from p_exclude_account_id
    and (staff or a.status in ('ACTIVE', 'DELETION_REQUESTED')
      and not private.is_blocked(p.account_id, auth.uid()))
  order by not (starts_with(p.name_search, wanted) or starts_with(p.handle, wanted)), p.name_search, p.account_id
  limit least(greatest(p_limit, 1), 50);
end $$;


alter publication supabase_realtime add table friendships, notifications;
