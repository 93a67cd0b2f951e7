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

create function private.announce_friendship() returns trigger
language plpgsql as $$
declare
  asked constant uuid := case new.requested_by when new.account_a_id then new.account_b_id else new.account_a_id end;
begin
  if new.status = 'PENDING' then
    perform private.notify('FRIEND_REQUEST', asked, by_account => new.requested_by,
      target_type => 'account', target_id => new.requested_by::text, once_in => '1 day');
  elsif new.status = 'ACCEPTED' and tg_op = 'UPDATE' then
    perform private.notify('FRIEND_ACCEPTED', new.requested_by, by_account => asked,
      target_type => 'account', target_id => asked::text);
  end if;
  return null;
end $$;
create trigger announce after insert on friendships for each row execute function private.announce_friendship();
create trigger announce_change after update of status on friendships for each row
  when (new.status <> old.status) execute function private.announce_friendship();

-- What two do with each other happens one thing after the other: a friendship or follow that begins at the moment of
-- a block would outlive it. A Page stands for its owner.
create function private.hold_pair(one uuid, other uuid) returns void
language sql security definer set search_path = '' as $$
  select pg_advisory_xact_lock(hashtextextended(least(a, b)::text || greatest(a, b)::text, 0))
  from (select
    coalesce((select owner_account_id from public.pages where id = one), one) as a,
    coalesce((select owner_account_id from public.pages where id = other), other) as b) pair
$$;
revoke execute on function private.hold_pair from anon, authenticated;

-- Repeating a request changes nothing. Sending one to somebody whose own request waits accepts theirs.
create function send_friend_request(p_target_account_id uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := auth.uid();
  friendship uuid;
begin
  perform private.require_good_standing();
  perform private.hold_pair(me, p_target_account_id);
  perform private.require_target(p_target_account_id, null);
  if p_target_account_id = me or private.is_blocked(me, p_target_account_id) then
    perform private.refuse('ERR-SOCIAL-003', 'cette demande d''ami n''est pas possible');
  end if;
  perform private.require_verified('FRIEND_REQUEST');
  perform private.limit_rate('friend_request', 50, '1 hour');
  insert into public.friendships as f (account_a_id, account_b_id, requested_by)
  values (least(me, p_target_account_id), greatest(me, p_target_account_id), me)
  on conflict (account_a_id, account_b_id) do update set
    status = case
      when f.status in ('DECLINED', 'REMOVED') then 'PENDING'
      when f.requested_by <> me then 'ACCEPTED'
      else f.status end,
    requested_by = case when f.status in ('DECLINED', 'REMOVED') then me else f.requested_by end,
    created_at = case when f.status in ('DECLINED', 'REMOVED') then now() else f.created_at end
  returning id into friendship;
  return friendship;
end $$;

-- Repeating the same answer succeeds, so that the app can send it again after a lost reply.
create function respond_friend_request(p_friendship_id uuid, p_accept boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  answer constant text := case when p_accept then 'ACCEPTED' else 'DECLINED' end;
begin
  perform private.require_good_standing();
  update public.friendships set status = answer
  where id = p_friendship_id and auth.uid() in (account_a_id, account_b_id) and requested_by <> auth.uid()
    and status in ('PENDING', answer);
  if not found then
    perform private.refuse('ERR-SOCIAL-004', 'cette demande d''ami n''attend plus de réponse');
  end if;
end $$;

create function remove_friendship(p_other_account_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_good_standing();
  update public.friendships set status = 'REMOVED'
  where account_a_id = least(auth.uid(), p_other_account_id)
    and account_b_id = greatest(auth.uid(), p_other_account_id) and status = 'ACCEPTED';
end $$;

-- All members may know how many friends an account has. The list itself follows the owner's setting.
create function get_account_friends(p_account_id uuid, p_limit integer default 10, p_offset integer default 0)
returns jsonb
language sql stable security definer set search_path = '' as $$
  with friends as (
    select friend.id, f.created_at
    from public.friendships f join public.accounts friend
      on friend.id = case p_account_id when f.account_a_id then f.account_b_id else f.account_a_id end
    where p_account_id in (f.account_a_id, f.account_b_id) and f.status = 'ACCEPTED' and friend.status <> 'DELETED'
  ), closed as (
    select p_account_id <> auth.uid() and not private.is_staff('PERM-MODERATION') and (
      private.is_blocked(p_account_id, auth.uid())
      or private.is_deleted(p_account_id)
      or exists (
        select from public.account_settings
        where account_id = p_account_id and friends_list_visibility = 'FRIENDS')
      and not private.are_friends(p_account_id, auth.uid())) as restricted
  ), page as (
    select id, created_at from friends, closed
    where not restricted
    order by created_at desc, id
    limit least(greatest(p_limit, 0), 100) offset greatest(p_offset, 0)
  )
  select jsonb_build_object(
    'accountIds', (select coalesce(jsonb_agg(id order by created_at desc, id), '[]') from page),
    'restricted', restricted,
    'hasMore', not restricted and total > greatest(p_offset, 0) + (select count(*) from page),
    'totalCount', total)
  from closed, (select count(*) as total from friends) counted
$$;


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
create index blocks_of_account on blocks (blocker_account_id, created_at desc);
create index blocks_of_page on blocks (blocker_page_id, created_at desc);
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
  perform private.hold_pair(blocker, blocked);
  if private.is_caller(new.blocker_account_id, new.blocker_page_id)
    and exists (select from public.blocks where blocker_id = blocker and blocked_id = blocked)
  then
    return null;
  end if;
  perform private.require_target(new.blocked_account_id, new.blocked_page_id);
  -- A block hides the Pages that its target owns: by blocking half of all people, then half of those, and so on, one
  -- would learn whose a Page is.
  perform private.limit_rate('block', 50, '1 hour');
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
  using (
    blocker_account_id = (select auth.uid()) and private.session_stands()
    or private.may_act_as(blocker_page_id));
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
  check (num_nonnulls(target_account_id, target_page_id) = 1),
  check (follower_id <> target_id)
);
create index follows_of_account on follows (follower_account_id, created_at desc);
create index follows_of_page on follows (follower_page_id, created_at desc);
create index follows_of_target on follows (target_page_id, created_at desc);

create function private.check_follow() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  target constant uuid := coalesce(new.target_account_id, new.target_page_id);
begin
  perform private.hold_pair(coalesce(new.follower_account_id, new.follower_page_id), target);
  perform private.require_target(new.target_account_id, new.target_page_id);
  -- To others, the row rule says no in either case.
  if private.is_caller(new.follower_account_id, new.follower_page_id)
    and not private.may_address(target, new.follower_page_id)
  then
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
    or private.is_member(target_page_id)
    or private.is_member(follower_page_id));
create policy "follow" on follows for insert to authenticated
  with check (private.is_caller(follower_account_id, follower_page_id));
create policy "unfollow" on follows for delete to authenticated
  using (private.is_caller(follower_account_id, follower_page_id));
grant insert (follower_account_id, follower_page_id, target_page_id), delete on follows to authenticated;


-- Notifications. -----------------------------------------------------------------------------------------

create table notifications (
  id uuid primary key default gen_random_uuid(),
  type text not null check (type in (
    'REACTION_POST', 'REACTION_COMMENT', 'COMMENT_POST', 'COMMENT_REPLY', 'SHARE_POST',
    'FOLLOW', 'FOLLOW_VIA_CODE', 'FRIEND_REQUEST', 'FRIEND_ACCEPTED',
    'MESSAGE', 'MESSAGE_REQUEST', 'MESSAGE_REQUEST_ACCEPTED',
    'PAGE_INVITE', 'PAGE_INVITE_ACCEPTED', 'PAGE_INVITE_DECLINED',
    'PRODUCT_INTEREST', 'ORDER_RECEIVED', 'REVIEW', 'REVIEW_REPLY',
    'WARNING', 'CONTENT_REMOVED', 'PICTURE_REMOVED', 'SANCTION_LIFTED', 'APPEAL_ACCEPTED', 'APPEAL_REJECTED',
    'PAGE_PREMIUM_ACTIVATED', 'PAGE_PREMIUM_DEACTIVATED', 'PROFILE_PREMIUM_ACTIVATED', 'PROFILE_PREMIUM_DEACTIVATED',
    'SCAN_GIFTED', 'SUPPORT_TICKET_RECEIVED', 'SUPPORT_TICKET_IN_PROGRESS', 'SUPPORT_TICKET_RESOLVED',
    'IDENTITY_VERIFICATION_AUTHORIZED', 'IDENTITY_VERIFICATION_APPROVED', 'IDENTITY_VERIFICATION_REJECTED',
    'IDENTITY_VERIFICATION_REVOKED',
    'ACCOUNT_EMAIL_CHANGED', 'ACCOUNT_PHONE_CHANGED', 'ACCOUNT_PASSWORD_CHANGED', 'ADMIN_MFA_ENROLLED',
    'EMAIL_REVERIFICATION_REQUIRED', 'EMAIL_VERIFICATION_LOCKED', 'DEVICE_REVERIFICATION_REQUIRED',
    'ADMIN_INFO', 'ADMIN_REMINDER', 'PROSPECTION_SHOP', 'PROSPECTION_PRODUCT', 'PROSPECTION_POST',
    -- To staff.
    'IDENTITY_VERIFICATION_REQUESTED', 'IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED', 'SUPPORT_TICKET_NEW',
    'IMAGE_MODERATION_SENSITIVE', 'IMAGE_MODERATION_VIOLATION', 'SECURITY_PROBE_DETECTED', 'AUTOMATION_PAUSED',
    'SYSTEM_PUSH_DOWN', 'SYSTEM_PUSH_RECOVERED', 'SYSTEM_NETWORK_DEGRADED', 'SYSTEM_NETWORK_RECOVERED',
    'SYSTEM_MAIL_DOWN', 'SYSTEM_MAIL_RECOVERED')),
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
create index notifications_about on notifications (target_id);
create index notifications_unseen on notifications (account_id) where seen_at is null;
create index notifications_unseen_of_page on notifications (recipient_page_id) where seen_at is null;

-- The roles of a Page's team that hear of this: those who may open what it is about. Empty for all of them.
create function private.who_hears(type text) returns text[]
language sql immutable parallel safe as $$
  select case
    when type in ('ORDER_RECEIVED', 'PRODUCT_INTEREST') then '{OWNER,ADMIN,EDITOR}'::text[]
    when type like 'IDENTITY_VERIFICATION_%' then '{OWNER,ADMIN}'
    when type = 'SANCTION_LIFTED' then '{OWNER}'
    else '{}' end
$$;

alter table notifications enable row level security;
create policy "recipient" on notifications for all to authenticated
  using (account_id = (select auth.uid())
    -- Role by role, which is asked once: a busy Page has tens of thousands to count.
    or recipient_page_id = any ((select private.own_pages('OWNER'))::uuid[])
    or recipient_page_id = any ((select private.own_pages())::uuid[]) and private.who_hears(type) = '{}'
    or recipient_page_id = any ((select private.own_pages('ADMIN'))::uuid[]) and 'ADMIN' = any (private.who_hears(type))
    or recipient_page_id = any ((select private.own_pages('EDITOR'))::uuid[]) and 'EDITOR' = any (private.who_hears(type)))
  with check ((select private.session_stands()));
grant update (seen_at, read_at) on notifications to authenticated;

create function private.announce_follow() returns trigger
language plpgsql as $$
begin
  perform private.notify(
    -- A newcomer's code follows the Page at the moment of its use.
    case when exists (
      select from public.page_follow_code_uses where account_id = new.follower_account_id and used_at = new.created_at)
    then 'FOLLOW_VIA_CODE' else 'FOLLOW' end,
    to_account => new.target_account_id, to_page => new.target_page_id,
    by_account => new.follower_account_id, by_page => new.follower_page_id,
    target_type => case when new.follower_page_id is null then 'account' else 'page' end,
    target_id => new.follower_id::text, once_in => '1 day')
  -- What its own team does is no news to a Page.
  where not private.is_member(new.target_page_id);
  return null;
end $$;
create trigger announce_follow after insert on follows for each row execute function private.announce_follow();


alter publication supabase_realtime add table friendships, notifications;
