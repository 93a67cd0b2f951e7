-- Sharing a scan by code: its owner gives the code to somebody, whose Page opens the result with it.

create table scanner_share_codes (
  id uuid primary key default gen_random_uuid(),
  -- Without the letters and digits that are mistaken for each other.
  code text not null unique check (code ~ '^[A-HJKMNP-Z2-9]{10}$'),
  authenticity_scan_id uuid references product_authenticity_scans on delete cascade,
  skin_analysis_id uuid references skin_analyses on delete cascade,
  include_photos boolean not null,
  is_enabled boolean not null default true,
  allow_ai_chat boolean not null default false,
  expires_at timestamptz not null,
  revoked_at timestamptz,
  created_at timestamptz not null default now(),
  check (num_nonnulls(authenticity_scan_id, skin_analysis_id) = 1)
);
create unique index one_share_per_scan on scanner_share_codes (authenticity_scan_id) where revoked_at is null;
create unique index one_share_per_analysis on scanner_share_codes (skin_analysis_id) where revoked_at is null;
-- For the deletion of scans, which takes the revoked ones along, too.
create index scanner_share_codes_of_scan on scanner_share_codes (authenticity_scan_id);
create index scanner_share_codes_of_analysis on scanner_share_codes (skin_analysis_id);
alter table scanner_share_codes enable row level security;
-- Whoever reads the scan is its owner.
create policy "owner of the scan" on scanner_share_codes for select to authenticated
  using (revoked_at is null and (
    exists (select from product_authenticity_scans where id = authenticity_scan_id)
    or exists (select from skin_analyses where id = skin_analysis_id)));

create table scanner_share_views (
  id bigint generated always as identity primary key,
  share_id uuid not null references scanner_share_codes on delete cascade,
  page_id uuid references pages on delete set null,
  viewer_account_id uuid references accounts on delete set null,
  viewed_at timestamptz not null default now()
);
create index scanner_share_views_of on scanner_share_views (share_id, viewed_at desc);
create index scanner_share_views_by on scanner_share_views (page_id, viewed_at desc);
alter table scanner_share_views enable row level security;

create function private.is_scan_share_open(share scanner_share_codes) returns boolean
language sql stable as $$
  select share.is_enabled and share.revoked_at is null and share.expires_at > now()
$$;

-- Has this Page opened the result, and is it still shared?
create function private.may_see_scan_share(share_id uuid, page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.scanner_share_codes s
    where s.id = share_id and private.is_scan_share_open(s)
      and exists (select from public.scanner_share_views v where v.share_id = s.id and v.page_id = page))
$$;

create table private.scan_share_tries (
  account_id uuid not null references accounts on delete cascade,
  tried_at timestamptz not null default now()
);
create index scan_share_tries_recent on private.scan_share_tries (account_id, tried_at);

create function jobs.forget_scan_share_tries(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from private.scan_share_tries where tried_at < at - interval '1 hour'
$$;

create function private.new_scan_share_code() returns text
language sql volatile set search_path = '' as $$
  -- Bytes that would make the first letters more frequent are skipped.
  select string_agg(substr('ABCDEFGHJKMNPQRSTUVWXYZ23456789', value % 31 + 1, 1), '')
  from (
    select get_byte(bytes, place) as value
    from (select extensions.gen_random_bytes(64) as bytes) random, generate_series(0, 63) place
    where get_byte(bytes, place) < 248 limit 10) letters
$$;


-- The owner's side ------------------------------------------------------------------------------------

-- Whose result is shared.
create function private.owner_of_scan_share(share public.scanner_share_codes) returns table (account_id uuid, page_id uuid)
language sql stable security definer set search_path = '' as $$
  select account_id, page_id from public.product_authenticity_scans where id = share.authenticity_scan_id
  union all select account_id, page_id from public.skin_analyses where id = share.skin_analysis_id
$$;
revoke execute on function private.owner_of_scan_share from anon, authenticated;

-- Is the caller that account, or of that Page's team in one of these roles?
create function private.owns_scan_share(share public.scanner_share_codes, variadic roles text[] default '{}') returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from private.owner_of_scan_share(share)
    where account_id = auth.uid() or private.is_member(page_id, variadic roles))
$$;

create function create_scan_share(
  p_kind text, p_scan_id uuid, p_include_photos boolean, p_expires_in_days integer, p_consent boolean
) returns scanner_share_codes
language plpgsql security definer set search_path = '' as $$
declare
  is_skin constant boolean := p_kind = 'SKIN_ANALYSIS';
  share public.scanner_share_codes;
  outcome text;
begin
  perform private.require_good_standing();
  if coalesce(p_kind not in ('PRODUCT_AUTHENTICITY', 'SKIN_ANALYSIS') or p_expires_in_days not in (1, 7, 30)
    or p_include_photos is null, true)
  then
    perform private.refuse('ERR-SHARE-004', 'réglages de partage invalides');
  end if;
  if is_skin and p_consent is not true then
    perform private.refuse('ERR-SHARE-001', 'consentement nécessaire');
  end if;
  perform private.hold_scan(p_scan_id);
  select decision into outcome from (
    select account_id, page_id, decision from public.product_authenticity_scans where id = p_scan_id and not is_skin
    union all select account_id, page_id, decision from public.skin_analyses where id = p_scan_id and is_skin) scan
  where account_id = auth.uid() or private.may_act_as(page_id);
  if outcome is null then
    perform private.refuse('ERR-SHARE-002', 'résultat introuvable');
  elsif outcome = 'INSUFFICIENT' then
    perform private.refuse('ERR-SHARE-003', 'ce résultat ne peut pas être partagé');
  end if;
  insert into public.scanner_share_codes (code, authenticity_scan_id, skin_analysis_id, include_photos, expires_at)
  values (private.new_scan_share_code(), case when not is_skin then p_scan_id end, case when is_skin then p_scan_id end,
    p_include_photos, now() + make_interval(days => p_expires_in_days))
  on conflict do nothing returning * into share;
  if share.id is null then
    perform private.refuse('ERR-SHARE-005', 'un code existe déjà pour ce résultat');
  end if;
  return share;
end $$;

-- To change it. Whoever shared something can always take it back; to open it again takes good standing, also the Page's.
create function private.own_scan_share(share_id uuid) returns public.scanner_share_codes
language plpgsql stable security definer set search_path = '' as $$
declare
  share public.scanner_share_codes;
begin
  select * into share from public.scanner_share_codes where id = share_id and revoked_at is null;
  if share.id is null or not private.owns_scan_share(share, 'OWNER', 'ADMIN', 'EDITOR', 'MODERATOR') then
    perform private.refuse('ERR-SHARE-002', 'partage introuvable');
  end if;
  return share;
end $$;

create function private.require_sharer(share public.scanner_share_codes) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_good_standing();
  if not exists (select from private.owner_of_scan_share(share) where private.is_caller(account_id, page_id)) then
    perform private.forbid('this Page may not share now');
  end if;
end $$;
revoke execute on function private.require_sharer from anon, authenticated;

create function set_scan_share_enabled(p_share_id uuid, p_enabled boolean) returns scanner_share_codes
language plpgsql security definer set search_path = '' as $$
declare
  share public.scanner_share_codes := private.own_scan_share(p_share_id);
begin
  if p_enabled then
    perform private.require_sharer(share);
  end if;
  update public.scanner_share_codes set is_enabled = p_enabled where id = share.id returning * into share;
  return share;
end $$;

create function set_scan_share_ai_chat(p_share_id uuid, p_allowed boolean) returns scanner_share_codes
language plpgsql security definer set search_path = '' as $$
declare
  share public.scanner_share_codes := private.own_scan_share(p_share_id);
begin
  if p_allowed then
    perform private.require_sharer(share);
  end if;
  update public.scanner_share_codes set allow_ai_chat = p_allowed where id = share.id returning * into share;
  return share;
end $$;

create function revoke_scan_share(p_share_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  share constant public.scanner_share_codes := private.own_scan_share(p_share_id);
begin
  update public.scanner_share_codes set revoked_at = now() where id = share.id;
end $$;

create function list_scan_share_views(p_share_id uuid, p_limit integer default 10, p_offset integer default 0)
returns table (page_name text, viewed_at timestamptz, total_count bigint)
language sql stable security definer set search_path = '' as $$
  select p.name, v.viewed_at, count(*) over ()
  from public.scanner_share_views v
    join public.scanner_share_codes s on s.id = v.share_id
    left join public.pages p on p.id = v.page_id and p.deleted_at is null
  where v.share_id = p_share_id and private.owns_scan_share(s)
  order by v.viewed_at desc, v.id desc limit least(p_limit, 100) offset p_offset
$$;


-- The side of whoever was given the code ----------------------------------------------------------------

-- The share that this Page may open now, with its outcome. Each try counts, so that codes can't be guessed.
create function private.open_scan_share(p_code text, p_page_id uuid, out status text, out share public.scanner_share_codes)
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act_as(p_page_id) then
    status := 'FORBIDDEN';
    return;
  end if;
  -- Keeps several tries at once from all passing below the limit.
  perform from public.accounts where id = auth.uid() for no key update;
  if (select count(*) >= 10 from private.scan_share_tries
      where account_id = auth.uid() and tried_at > now() - interval '1 minute')
  then
    status := 'RATE_LIMITED';
    return;
  end if;
  insert into private.scan_share_tries (account_id) values (auth.uid());
  select * into share from public.scanner_share_codes s
  where s.code = upper(replace(p_code, '-', '')) and private.is_scan_share_open(s) for key share;
  status := case when share.id is null then 'UNAVAILABLE' else 'OK' end;
end $$;

create function consult_scan_share(p_code text, p_page_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  opened record;
  share public.scanner_share_codes;
  result jsonb;
begin
  select * into opened from private.open_scan_share(p_code, p_page_id);
  if opened.status <> 'OK' then
    return jsonb_build_object('status', opened.status);
  end if;
  share := opened.share;
  insert into public.scanner_share_views (share_id, page_id, viewer_account_id) values (share.id, p_page_id, auth.uid());
  select jsonb_build_object(
    'kind', 'PRODUCT_AUTHENTICITY', 'scannedAt', created_at, 'decision', decision, 'confidence', confidence,
    'templateCode', template_code, 'verificationTier', verification_tier, 'report', verification_report)
  into result from public.product_authenticity_scans where id = share.authenticity_scan_id;
  if result is null then
    select jsonb_build_object(
      'kind', 'SKIN_ANALYSIS', 'scannedAt', created_at, 'decision', decision, 'confidence', confidence,
      'zone', zone, 'templateCode', template_code, 'report', report)
    into result from public.skin_analyses where id = share.skin_analysis_id;
  end if;
  return result || jsonb_build_object(
    'status', 'OK', 'shareId', share.id, 'photosIncluded', share.include_photos,
    'aiChatAllowed', share.allow_ai_chat, 'expiresAt', share.expires_at);
end $$;

-- The photos of a share, for the function that signs their addresses; none when they are not part of it.
create function open_scan_share_photos(p_code text, p_page_id uuid) returns text[]
language sql security definer set search_path = '' as $$
  select coalesce((
    select array_agg(storage_path order by position) from (
      select m.position, m.storage_path from public.product_authenticity_scan_media m
      where m.scan_id = (opened.share).authenticity_scan_id
      union all select m.position, m.storage_path from public.skin_analysis_media m
      where m.analysis_id = (opened.share).skin_analysis_id) photos
  ), '{}')
  from private.open_scan_share(p_code, p_page_id) opened
  where opened.status = 'OK' and (opened.share).include_photos
$$;

create function list_page_scan_share_history(p_page_id uuid, p_limit integer default 10, p_offset integer default 0)
returns table (share_id uuid, code text, scan_kind text, last_viewed_at timestamptz, available boolean, total_count bigint)
language sql stable security definer set search_path = '' as $$
  select s.id, case when s.revoked_at is null then s.code end,
    case when s.skin_analysis_id is null then 'PRODUCT_AUTHENTICITY' else 'SKIN_ANALYSIS' end,
    max(v.viewed_at), private.is_scan_share_open(s), count(*) over ()
  from public.scanner_share_views v join public.scanner_share_codes s on s.id = v.share_id
  where v.page_id = p_page_id and private.is_member(p_page_id)
  group by s.id order by max(v.viewed_at) desc, s.id limit least(p_limit, 100) offset p_offset
$$;
