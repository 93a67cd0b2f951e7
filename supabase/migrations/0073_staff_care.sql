-- What staff see of an account or a Page, and what they give to it.

create function admin_get_page(p_page_id uuid)
returns table (
  id uuid, name text, handle text, category text, avatar_url text, verification_status text,
  subscription_tier text, owner_account_id uuid, created_at timestamptz, deleted_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select p.id, p.name, p.handle, p.category, p.avatar_url, p.verification_status, p.subscription_tier,
    p.owner_account_id, p.created_at, p.deleted_at
  from public.pages p where p.id = p_page_id;
end $$;

-- When each platform was used: the first and the last time.
create function admin_get_account_platform_presence(p_account_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return jsonb_build_object('allowed', true, 'platforms', (
    select coalesce(jsonb_agg(jsonb_build_object(
      'platform', platform, 'firstSeenAt', first_seen_at, 'lastSeenAt', last_seen_at)), '[]')
    from public.platform_presence where account_id = p_account_id));
end $$;


-- What sales staff note of an account or Page, which never learns of it. --------------------------------------

create table commercial_segments (
  id uuid primary key default gen_random_uuid(),
  account_id uuid unique references accounts on delete cascade,
  page_id uuid unique references pages on delete cascade,
  segment text not null check (segment in ('CONFIRMED_BUYER', 'HIGH_POTENTIAL', 'PROSPECT')),
  check (num_nonnulls(account_id, page_id) = 1)
);
alter table commercial_segments enable row level security;
create policy "staff" on commercial_segments for select to authenticated using ((select private.is_staff('PERM-PEOPLE')));

create function admin_get_commercial_segment(p_target_type text, p_target_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE', 'ERR-SEGMENT-001');
  return jsonb_build_object('allowed', true, 'segment', coalesce((
    select segment from public.commercial_segments
    where p_target_id = case p_target_type when 'account' then account_id else page_id end), 'NONE'));
end $$;

create function admin_set_commercial_segment(
  p_target_type text, p_target_id uuid, p_segment text, p_seen text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  account constant uuid := (select id from public.accounts where p_target_type = 'account' and id = p_target_id);
  page constant uuid := (select id from public.pages where p_target_type = 'page' and id = p_target_id);
  was text;
begin
  perform private.require_staff('PERM-PEOPLE', 'ERR-SEGMENT-001');
  if coalesce(p_segment, '') not in ('NONE', 'CONFIRMED_BUYER', 'HIGH_POTENTIAL', 'PROSPECT') then
    perform private.refuse('ERR-SEGMENT-002', 'segment inconnu');
  elsif coalesce(account, page) is null then
    perform private.refuse('ERR-SEGMENT-003', 'introuvable');
  end if;
  -- One at a time, or two at once would both add a row.
  perform pg_advisory_xact_lock(hashtext(p_target_id::text));
  was := coalesce(
    (select segment from public.commercial_segments where account_id = account or page_id = page), 'NONE');
  if was = p_segment then
    return;
  elsif p_seen <> was then
    perform private.refuse('ERR-SETTING-005', 'changé entre-temps par quelqu''un d''autre');
  end if;
  delete from public.commercial_segments where account_id = account or page_id = page;
  insert into public.commercial_segments (account_id, page_id, segment)
  select account, page, p_segment where p_segment <> 'NONE';
  perform private.record_action('segment.set', p_target_type, p_target_id::text,
    jsonb_build_object('segment', p_segment));
end $$;


-- Plans given by hand: what was asked of staff for its month, all others without an end. ----------------------
-- Taking one back leaves what had been paid before.

create function private.give_plan(account uuid, page uuid, tier text, seen text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  scope constant text := case when page is null then 'PROFILE' else 'PAGE' end;
  was text;
  request public.payments;
begin
  if tier is distinct from 'FREE'
    and not exists (select from public.subscription_plans where code = scope || '_' || give_plan.tier)
  then
    perform private.refuse('ERR-ADMIN-090', 'formule inconnue');
  end if;
  select a.subscription_tier into was from public.accounts a
  where a.id = account and a.deleted_at is null for no key update;
  if page is not null then
    select p.subscription_tier into was from public.pages p
    where p.id = page and p.deleted_at is null for no key update;
  end if;
  if was is null then
    perform private.refuse('ERR-MOD-031', 'introuvable');
  end if;
  select * into request from public.payments p
  where p.awaits_staff and p.status = 'PENDING' and p.item = scope || '_' || tier
    and (p.page_id = page or (p.page_id is null and p.account_id = account))
  order by p.created_at limit 1;
  if request.id is null and was = tier then
    return;
  -- It was bought, given or taken back meanwhile, by others than who decides now.
  elsif seen <> was then
    perform private.refuse('ERR-SETTING-005', 'changé entre-temps par quelqu''un d''autre');
  elsif tier = 'FREE' then
    perform private.end_running_plan(account, page);
  elsif request.id is null then
    perform private.start_plan(account, page, scope || '_' || tier);
  else
    update public.payments set status = 'SUCCEEDED', settled_at = now() where id = request.id;
    perform private.grant_purchase(request);
  end if;
  perform private.record_action('plan.give', case when page is null then 'account' else 'page' end,
    coalesce(page, account)::text,
    jsonb_strip_nulls(jsonb_build_object('from', was, 'to', tier, 'payment', request.id)));
end $$;
revoke execute on function private.give_plan from anon, authenticated;

create function admin_set_profile_subscription_tier(p_account_id uuid, p_tier text, p_seen text default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PRICING');
  perform private.give_plan(p_account_id, null, p_tier, p_seen);
end $$;

create function admin_set_page_subscription_tier(p_page_id uuid, p_tier text, p_seen text default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PRICING');
  perform private.give_plan(null, p_page_id, p_tier, p_seen);
end $$;

-- Answers a request, which others may have answered meanwhile: by itself the plan would be given without an end.
create function admin_give_asked_plan(p_payment_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  request public.payments;
begin
  perform private.require_staff('PERM-PRICING');
  select * into request from public.payments where id = p_payment_id and awaits_staff;
  perform private.hold_plan(request.account_id, request.page_id);
  if not exists (select from public.payments where id = request.id and status = 'PENDING') then
    perform private.refuse('ERR-PAY-023', 'ce paiement est déjà traité');
  end if;
  perform private.give_plan(case when request.page_id is null then request.account_id end, request.page_id,
    (select tier from public.subscription_plans where code = request.item));
end $$;


-- Scans given away: passes like the bought ones, which the scanner uses by itself. -----------------------------

create function admin_list_scan_gifts(
  p_account_id uuid default null, p_page_id uuid default null, p_limit integer default 10, p_offset integer default 0
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PRICING', 'ERR-GIFT-001');
  return jsonb_build_object('allowed', true, 'items', (
    select coalesce(jsonb_agg(jsonb_build_object(
      'id', id, 'action', action, 'quality', quality, 'createdAt', created_at, 'expiresAt', expires_at,
      'status', case when status = 'AVAILABLE' and expires_at <= now() then 'EXPIRED' else status end)
      order by created_at desc, id), '[]')
    from (
      select * from public.scanner_scan_passes
      where source = 'ADMIN_GIFT' and (account_id = p_account_id or page_id = p_page_id)
      order by created_at desc, id
      limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0)) gift));
end $$;

-- The device names the gift, so that one that is sent again is given once.
create function admin_grant_scan_passes(
  p_action text, p_quality text, p_count integer, p_channel text,
  p_account_id uuid default null, p_page_id uuid default null, p_gift_id uuid default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  days constant integer := private.setting('SCAN_GIFT_VALIDITY_DAYS');
  good_until constant timestamptz := now() + make_interval(days => days);
  -- Who reads the e-mail: for a Page, its owner.
  reader uuid;
  level constant text := case p_quality when 'GO' then 'Go' when 'GO_PLUS' then 'Go++' else 'Go Deep' end;
  of_skin constant boolean := p_action = 'SKIN_ANALYSIS';
  is_queued boolean := false;
  given_until timestamptz;
begin
  perform private.require_staff('PERM-PRICING', 'ERR-GIFT-001');
  if coalesce(p_action, '') not in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS') then
    perform private.refuse('ERR-GIFT-002', 'type de scan inconnu');
  elsif coalesce(p_quality, '') not in ('GO', 'GO_PLUS', 'GO_DEEP') then
    perform private.refuse('ERR-GIFT-003', 'niveau inconnu');
  elsif coalesce(p_count, 0) not between 1 and 10 then
    perform private.refuse('ERR-GIFT-004', 'de 1 à 10 scans');
  elsif coalesce(p_channel, '') not in ('APP', 'EMAIL', 'BOTH') then
    perform private.refuse('ERR-GIFT-005', 'canal inconnu');
  elsif num_nonnulls(p_account_id, p_page_id) <> 1 then
    perform private.refuse('ERR-GIFT-007', 'un compte ou une Page');
  end if;
  select id into reader from public.accounts where id = p_account_id and deleted_at is null
  union all
  select owner_account_id from public.pages where id = p_page_id and deleted_at is null;
  if reader is null then
    perform private.refuse('ERR-GIFT-006', 'introuvable');
  end if;

  perform pg_advisory_xact_lock(hashtext(p_gift_id::text));
  select expires_at into given_until from public.scanner_scan_passes where id = p_gift_id and source = 'ADMIN_GIFT';
  if found then
    return jsonb_build_object('expiresAt', given_until, 'emailQueued', p_channel <> 'APP' and exists (
      select from auth.users where id = reader and email <> '' and email_confirmed_at is not null));
  end if;

  insert into public.scanner_scan_passes (id, account_id, page_id, action, quality, source, expires_at)
  select case when place = 1 and p_gift_id is not null then p_gift_id else gen_random_uuid() end,
    p_account_id, p_page_id, p_action, p_quality, 'ADMIN_GIFT', good_until
  from generate_series(1, p_count) place;

  if p_channel <> 'EMAIL' then
    perform private.notify('SCAN_GIFTED', to_account => p_account_id, to_page => p_page_id, body =>
      jsonb_build_object('action', p_action, 'quality', p_quality, 'count', p_count, 'days', days));
  end if;
  if p_channel <> 'APP' then
    is_queued := private.queue_email(reader,
      'Des scans offerts t''attendent',
      format(E'Bonjour,\n\nTu as reçu %s scan(s) %s %s. Ils sont utilisés tout seuls à ton prochain scan de ce type, et restent valables %s jours.',
        p_count, case when of_skin then 'd''analyse de peau' else 'de vérification de produit' end, level, days)
        || case when p_page_id is null then '' else E'\n\nIls sont pour ta Page : scanne en agissant en son nom.' end,
      'Free scans are waiting for you',
      format(E'Hello,\n\nYou have received %s free %s scan(s), level %s. They are used by themselves at your next scan of this kind, and stay valid for %s days.',
        p_count, case when of_skin then 'skin analysis' else 'product check' end, level, days)
        || case when p_page_id is null then '' else E'\n\nThey are for your Page: scan while you act as it.' end);
  end if;
  perform private.record_action('scans.give', case when p_page_id is null then 'account' else 'page' end,
    coalesce(p_account_id, p_page_id)::text,
    jsonb_build_object('action', p_action, 'quality', p_quality, 'count', p_count, 'channel', p_channel));
  return jsonb_build_object('expiresAt', good_until, 'emailQueued', is_queued);
end $$;
