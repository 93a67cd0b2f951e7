-- How Pages begin and end, and who works in them.

-- What a person who creates a Page is told of its handle while they type it. That of a Page which they have
-- just created is theirs: the answer may have been lost, and `create_page` gives them that Page again.
create function check_page_handle_available(p_handle text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('status', case
    when exists (
      select from public.pages
      where handle = lower(btrim(left(p_handle, 100))) and not (
        owner_account_id = auth.uid() and deleted_at is null and created_at > now() - interval '1 hour'))
      then 'TAKEN'
    when private.is_reserved(left(p_handle, 100)) then 'RESERVED'
    else 'AVAILABLE'
  end)
$$;

create function create_page(
  p_name text,
  p_handle text,
  p_category text,
  p_description text default null,
  p_phone text default null,
  p_email text default null,
  p_address jsonb default null,
  p_beauty_tags text[] default null
) returns pages
language plpgsql security definer set search_path = '' as $$
declare
  me public.accounts;
  page public.pages;
  allowed integer;
begin
  perform private.require_good_standing();
  -- One at a time, so that two calls at once cannot both take the last place.
  select * into me from public.accounts where id = auth.uid() for no key update;

  -- The answer to the first call may have been lost on the way. Another Page of this handle is refused below.
  select * into page from public.pages
  where handle = lower(p_handle) and owner_account_id = me.id and category = p_category
    and (name, description, phone, email, address, beauty_tags) is not distinct from (
      private.clean(p_name), private.clean(p_description), private.clean(p_phone), private.clean(p_email),
      private.page_address(p_address), p_beauty_tags)
    and deleted_at is null and created_at > now() - interval '1 hour';
  if page.id is not null then
    return page;
  end if;

  allowed := private.tier_limit('PAGES_PER_PROFILE', me.subscription_tier);
  if private.managed_pages(me.id) >= allowed then
    perform private.refuse(
      case when me.subscription_tier = 'FREE' then 'ERR-PAGES-040' else 'ERR-PAGES-041' end,
      'le nombre de Pages de ce compte est atteint');
  elsif coalesce(p_handle, '') !~* '^[a-z0-9_.]{3,30}$' then
    perform private.refuse('ERR-PAGES-001', 'identifiant de Page invalide (3 à 30 caractères, minuscules/chiffres/._)');
  elsif not private.is_handle(lower(p_handle)) then
    perform private.refuse('ERR-PAGES-078', 'l’identifiant doit contenir au moins une lettre (pas uniquement des chiffres)');
  elsif private.is_reserved(p_handle) then
    perform private.refuse('ERR-PAGES-074', 'cet identifiant est réservé');
  end if;

  -- A deleted Page keeps its handle: nobody may use up the good ones by creating and deleting.
  perform private.limit_rate('page', 20, '1 day');

  insert into public.pages
    (owner_account_id, name, handle, category, description, phone, email, address, beauty_tags)
  values (me.id, p_name, lower(p_handle), p_category, p_description, p_phone, p_email, p_address, p_beauty_tags)
  returning * into page;
  insert into public.page_members (page_id, account_id, role, accepted_at) values (page.id, me.id, 'OWNER', now());
  return page;
end $$;

-- What is nobody else's business: people's skin and what was said about it, with the codes that shared it, and the
-- identity papers. The clean-ups then take the photos.
create function private.forget_private_data(account uuid, page uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- First: a run under way has nowhere to leave its result then.
  delete from public.scanner_runs where owner_id = coalesce(account, page) and status = 'RUNNING';
  delete from public.skin_analyses where account_id = account or page_id = page;
  delete from public.product_authenticity_scans where account_id = account or page_id = page;
  delete from public.assistant_conversations where account_id = account or page_id = page;
  delete from public.beauty_profiles where account_id = account;
  delete from public.identity_verification_requests where account_id = account or page_id = page;
  perform private.call_function('scanner-photos-cleanup');
end $$;
revoke execute on function private.forget_private_data from anon, authenticated;

-- The row stays, for orders and decisions that name it; what people saw of the Page goes.
create function private.remove_page(page uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.pages set deleted_at = now(), avatar_url = null, cover_url = null where id = page;
  update public.page_settings set boutique_cover_url = null, boutique_description = null where page_id = page;
  delete from public.page_photo_history where page_id = page;
  delete from private.withheld_pictures where owner_id = page;
  delete from private.withheld_products w using public.products p where w.product_id = p.id and p.page_id = page;
  perform private.hold_products(array(select id from public.products where page_id = page and deleted_at is null));
  update public.products set deleted_at = now(), description = null, how_to_use = null
  where page_id = page and deleted_at is null;
  update public.product_ranges set deleted_at = now() where page_id = page and deleted_at is null;
  -- Photos after their products and ranges: whoever deletes one of those locks it first, too.
  delete from public.product_media m using public.products p where m.product_id = p.id and p.page_id = page;
  delete from public.product_range_media m using public.product_ranges r where m.range_id = r.id and r.page_id = page;
  update public.admin_notification_automations set source_post_excerpt = null where source_page_id = page;
  delete from public.posts where author_page_id = page;
  delete from public.comments where author_page_id = page;
  -- The stars stay, as do those of an erased account: others' ratings count them.
  update public.reviews set body = null where author_page_id = page;
  delete from public.review_replies where author_page_id = page;
  delete from public.shares where actor_page_id = page;
  delete from public.reactions where actor_page_id = page;
  delete from public.follows where page in (follower_page_id, target_page_id);
  delete from public.page_members where page_id = page;
  perform private.forget_private_data(null, page);
  perform private.end_plan(null, page);
end $$;
revoke execute on function private.remove_page from anon, authenticated;

create function delete_page(p_page_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- Already deleted, perhaps by this very call sent twice.
  if exists (
    select from public.pages where id = p_page_id and owner_account_id = auth.uid() and deleted_at is not null)
  then
    return;
  elsif not private.is_member(p_page_id, 'OWNER') or not private.in_good_standing() then
    perform private.forbid('only its owner deletes a Page');
  end if;
  perform private.remove_page(p_page_id);
  update public.pages set phone = null, email = null, address = null, description = null where id = p_page_id;
end $$;


-- Seats. A plan pays for so many people, open invitations included. When it pays for fewer, the newest stay
-- in the team but cannot act in the Page's name.

create function private.team(page uuid)
returns table (account_id uuid, role text, accepted_at timestamptz, rank bigint, is_active boolean)
language sql stable security definer set search_path = '' as $$
  select m.account_id, m.role, m.accepted_at, place.rank,
    place.rank <= private.tier_limit('PAGE_ADMINS', p.subscription_tier)
  from public.pages p
    join public.page_members m on m.page_id = p.id,
    lateral (
      select count(*) as rank from public.page_members earlier
      where earlier.page_id = p.id
        and (earlier.role <> 'OWNER', earlier.invited_at, earlier.account_id)
            <= (m.role <> 'OWNER', m.invited_at, m.account_id)) place
  where p.id = page
$$;

create function private.has_seat(page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.team(page) where account_id = auth.uid() and is_active)
$$;

-- To which of these Pages can others turn: which are there for them, with somebody in the team, in one of these roles,
-- who can answer? Whoever is only locked counts: they open the lock with a code.
create function private.run_pages(asked uuid[], variadic roles text[] default '{OWNER,ADMIN,EDITOR}') returns setof uuid
language plpgsql stable security definer
-- To plan it anew costs more than to answer for hundreds of Pages.
set search_path = '' set plan_cache_mode = force_generic_plan as $$
begin
  return query
  select p.id from public.pages p join public.accounts owner on owner.id = p.owner_account_id
  where p.id = any (asked) and p.deleted_at is null and p.verification_status <> 'SUSPENDED'
    -- Nearly always it is the owner, and the others need not be looked at.
    and (private.is_around(owner.status) or exists (
      select from private.team(p.id) t join public.accounts a on a.id = t.account_id
      where t.is_active and t.accepted_at is not null and t.role = any (roles)
        and private.is_around(a.status)))
    and p.id not in (select private.pages_beyond_quota(asked));
end $$;

create function private.is_run(page uuid, variadic roles text[] default '{OWNER,ADMIN,EDITOR}') returns boolean
language plpgsql stable cost 1000 as $$
begin
  return exists (select from private.run_pages(array[page], variadic roles));
end $$;

-- Which of these Pages others can't turn to now: their shops are closed.
create function get_closed_pages(p_page_ids uuid[]) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select unnest(p_page_ids) except select private.run_pages(p_page_ids)
$$;

create function get_page_admin_quota(p_page_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_page_id) then
    perform private.refuse('ERR-PAGES-068', 'cette limite est réservée à l''équipe de la Page');
  end if;
  return (
    select jsonb_build_object(
      'tier', p.subscription_tier,
      'state', private.limit_state('PAGE_ADMINS', p.subscription_tier, count(*)),
      'slots', jsonb_agg(jsonb_build_object(
        'account_id', t.account_id, 'role', t.role, 'accepted_at', t.accepted_at, 'rank', t.rank,
        'status', case when t.is_active then 'ACTIVE' else 'SUSPENDED' end) order by t.rank))
    from public.pages p, private.team(p.id) t
    where p.id = p_page_id
    group by p.id);
end $$;


-- Invitations. -------------------------------------------------------------------------------------------

create function private.require_place_for_page(account uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  tier text;
begin
  select subscription_tier into tier from public.accounts where id = account for no key update;
  if private.managed_pages(account) >= private.tier_limit('PAGES_PER_PROFILE', tier) then
    perform private.refuse('ERR-PAGES-042', 'ce profil gère déjà le nombre maximal de Pages');
  end if;
end $$;

create function invite_page_member(p_page_id uuid, p_account_id uuid, p_role text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  page public.pages;
begin
  if not private.may_act_as(p_page_id, 'OWNER', 'ADMIN') or coalesce(p_role, '') not in ('ADMIN', 'MODERATOR') then
    perform private.forbid('only the owner and admins invite, as an admin or moderator');
  end if;
  perform private.limit_rate('page_invite', 50, '1 hour');
  select * into page from public.pages where id = p_page_id for no key update;
  if exists (select from public.page_members where page_id = page.id and account_id = p_account_id) then
    perform private.refuse('ERR-PAGES-043', 'ce profil est déjà membre ou invité');
  elsif not exists (
      select from public.accounts where id = p_account_id and status <> 'ONBOARDING' and private.is_around(status))
    or private.is_blocked(auth.uid(), p_account_id) or private.is_blocked(page.id, p_account_id)
  then
    perform private.refuse('ERR-SOCIAL-001', 'ce compte n''existe plus');
  end if;
  perform private.require_room('PAGE_ADMINS', page.subscription_tier,
    (select count(*) from public.page_members where page_id = page.id), 'ERR-PAGES-066', 'ERR-PAGES-067');
  perform private.require_place_for_page(p_account_id);

  insert into public.page_members (page_id, account_id, role) values (page.id, p_account_id, p_role);
  perform private.notify('PAGE_INVITE', to_account => p_account_id, by_account => auth.uid(),
    target_type => 'page_invite', target_id => page.id::text, once_in => '1 day');
end $$;

create function private.require_invitation(page uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_good_standing();
  if not exists (
    select from public.page_members m join public.pages p on p.id = m.page_id and p.deleted_at is null
    where m.page_id = page and m.account_id = auth.uid() and m.accepted_at is null)
  then
    perform private.refuse('ERR-PAGES-044', 'cette invitation n''existe plus');
  end if;
end $$;

create function accept_page_invitation(p_page_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_member(p_page_id) then
    return;
  end if;
  perform private.require_invitation(p_page_id);
  perform private.require_place_for_page(auth.uid());
  update public.page_members set accepted_at = now() where page_id = p_page_id and account_id = auth.uid();
  perform private.notify('PAGE_INVITE_ACCEPTED', to_page => p_page_id, by_account => auth.uid(),
    target_type => 'account', target_id => auth.uid()::text);
end $$;

create function decline_page_invitation(p_page_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_invitation(p_page_id);
  delete from public.page_members where page_id = p_page_id and account_id = auth.uid();
  perform private.notify('PAGE_INVITE_DECLINED', to_page => p_page_id, by_account => auth.uid(),
    target_type => 'account', target_id => auth.uid()::text);
end $$;
