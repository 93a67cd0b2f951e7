-- Proving who is behind a profile or a Page, level by level: 1 a confirmed phone, 2 an identity document,
-- 3 the business itself. One level earns the badge. Staff authorise every request first.

create table identity_verification_requests (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  level integer not null check (level between 1 and 3),
  status text not null default 'PENDING' check (status in (
    'PENDING', 'AUTHORIZED', 'IN_PROGRESS', 'REVIEW', 'APPROVED', 'REJECTED', 'REVOKED')),
  submitted_at timestamptz not null default now(),
  reviewed_at timestamptz,
  rejection_reason text check (length(rejection_reason) <= 500),
  revoked_at timestamptz,
  revocation_reason text check (length(revocation_reason) <= 500),
  check (num_nonnulls(account_id, page_id) = 1),
  check (page_id is not null or level < 3)
);
create index identity_verification_requests_of_account on identity_verification_requests (account_id, submitted_at desc);
create index identity_verification_requests_of_page on identity_verification_requests (page_id, submitted_at desc);
create unique index identity_verification_requests_one_open
  on identity_verification_requests (coalesce(account_id, page_id))
  where status not in ('APPROVED', 'REJECTED', 'REVOKED');

-- May the caller have this account or Page verified?
create function private.may_verify(account uuid, page uuid) returns boolean
language sql stable as $$
  select case
    when page is null then account = auth.uid() and private.in_good_standing()
    else private.may_act_as(page, 'OWNER', 'ADMIN')
  end
$$;

alter table identity_verification_requests enable row level security;
create policy "own requests, and those of managed Pages" on identity_verification_requests
  for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id, 'OWNER', 'ADMIN'));
create policy "staff" on identity_verification_requests for select to authenticated
  using ((select private.is_staff('PERM-IDENTITY')));
alter publication supabase_realtime add table identity_verification_requests;


-- The checks that the outside service ran for a request. Identity papers: only procedures for staff read them.
create table identity_verification_sessions (
  id text primary key,
  request_id uuid not null references identity_verification_requests on delete cascade,
  -- By which the team reaches the person about this check.
  phone text not null check (phone ~ '^\+[1-9][0-9]{6,14}$'),
  decision jsonb,
  created_at timestamptz not null default now()
);
create index identity_verification_sessions_of on identity_verification_sessions (request_id, created_at desc);
alter table identity_verification_sessions enable row level security;

create table identity_verification_evidence (
  id uuid primary key default gen_random_uuid(),
  request_id uuid not null references identity_verification_requests on delete cascade,
  slot_number integer not null check (slot_number between 1 and 3),
  storage_path text not null unique,
  created_at timestamptz not null default now(),
  unique (request_id, slot_number)
);
alter table identity_verification_evidence enable row level security;

-- Without a rule on it, so that nobody reads it but the server functions.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
  ('identity-media', 'identity-media', false, 10000000, '{image/jpeg,image/png}');


-- The badge ------------------------------------------------------------------------------------------------

create function private.badge_level(page uuid) returns integer
language sql stable security definer set search_path = '' as $$
  select case when exists (
    select from public.pages where id = page and category in ('BOUTIQUE', 'MARQUE')) then 3 else 2 end
$$;

create function private.is_level_verified(account uuid, page uuid, level integer) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.identity_verification_requests r
    where (r.account_id = account or r.page_id = page) and r.level = is_level_verified.level
      and r.status = 'APPROVED')
$$;

create function private.sync_verification() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  has_badge constant boolean :=
    private.is_level_verified(new.account_id, new.page_id, private.badge_level(new.page_id));
  page_status constant text := case
    when has_badge then 'VERIFIED'
    when new.status in ('APPROVED', 'REJECTED', 'REVOKED') then 'UNVERIFIED'
    else 'PENDING'
  end;
begin
  if new.page_id is null then
    update public.profiles set is_verified = has_badge where account_id = new.account_id;
  else
    update public.pages set verification_status = page_status
    where id = new.page_id and verification_status <> 'SUSPENDED';
    -- A suspended Page returns to this.
    update public.sanctions set status_before = page_status
    where page_id = new.page_id and type = 'SUSPEND' and lifted_at is null;
  end if;
  return null;
end $$;
create trigger sync_verification after insert or update of status on identity_verification_requests
  for each row execute function private.sync_verification();


-- The owner's steps ----------------------------------------------------------------------------------------

create function private.has_paid_plan(account uuid, page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select case
    when page is null then (select subscription_tier from public.accounts where id = account)
    else (select subscription_tier from public.pages where id = page)
  end <> 'FREE'
$$;

-- Tells the staff who look into verifications.
create function private.notify_verifiers(type text, request public.identity_verification_requests) returns void
language sql security definer set search_path = '' as $$
  select private.notify_staff('PERM-IDENTITY', notify_verifiers.type,
    by_account => (request).account_id, by_page => (request).page_id,
    target_type => 'identity_verification', target_id => (request).id::text,
    body => jsonb_build_object('kind', case when (request).page_id is null then 'PROFILE' else 'PAGE' end,
      'level', (request).level))
$$;

create function request_identity_verification(p_level integer, p_actor_page_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  account constant uuid := case when p_actor_page_id is null then auth.uid() end;
  request public.identity_verification_requests;
begin
  perform private.require_good_standing();
  if not private.may_verify(account, p_actor_page_id) then
    perform private.forbid('only the owner and admins have a Page verified');
  elsif p_level is null or p_level not between 1 and (case when account is null then 3 else 2 end) then
    perform private.forbid('there is no such level');
  elsif not private.has_paid_plan(account, p_actor_page_id) then
    perform private.refuse('ERR-VERIF-031', 'un abonnement payant est requis');
  elsif private.is_level_verified(account, p_actor_page_id, p_level) then
    perform private.refuse('ERR-VERIF-005', 'ce niveau est déjà vérifié');
  elsif p_level > 1 and not private.is_level_verified(account, p_actor_page_id, p_level - 1) then
    perform private.refuse('ERR-VERIF-032', 'le niveau précédent doit être validé');
  end if;
  insert into public.identity_verification_requests (account_id, page_id, level)
  values (account, p_actor_page_id, p_level)
  on conflict do nothing returning * into request;
  if request.id is null then
    perform private.refuse('ERR-VERIF-004', 'une demande est déjà en cours');
  end if;
  perform private.limit_rate('verification', 10, '1 day', 'ERR-VERIF-006');
  perform private.notify_verifiers('IDENTITY_VERIFICATION_REQUESTED', request);
  return request.id;
end $$;

-- The caller's request, locked, if staff have authorised it and its plan still runs.
create function private.authorized_request(request uuid) returns public.identity_verification_requests
language plpgsql security definer set search_path = '' as $$
declare
  mine public.identity_verification_requests;
begin
  perform private.require_good_standing();
  select * into mine from public.identity_verification_requests where id = request for update;
  if mine.id is null or not private.may_verify(mine.account_id, mine.page_id) then
    perform private.forbid('not a request of the caller');
  elsif mine.status <> 'AUTHORIZED' then
    perform private.refuse('ERR-VERIF-046', 'la demande n''est pas autorisée');
  elsif not private.has_paid_plan(mine.account_id, mine.page_id) then
    perform private.refuse('ERR-VERIF-050', 'l''abonnement a expiré depuis la demande');
  end if;
  return mine;
end $$;

-- The open request of an account or Page, if it is of this level.
create function private.open_request(account uuid, page uuid, level integer) returns uuid
language sql stable security definer set search_path = '' as $$
  select id from public.identity_verification_requests r
  where (r.account_id = account or r.page_id = page) and r.level = open_request.level
    and r.status not in ('APPROVED', 'REJECTED', 'REVOKED')
$$;

create function confirm_declared_phone_verification(p_actor_page_id uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  account constant uuid := case when p_actor_page_id is null then auth.uid() end;
  waiting constant uuid := private.open_request(account, p_actor_page_id, 1);
begin
  if waiting is null then
    perform private.refuse('ERR-VERIF-046', 'aucune demande autorisée');
  end if;
  perform private.authorized_request(waiting);
  -- The account has a phone only once its code was entered.
  if not exists (select from public.accounts where id = auth.uid() and phone is not null) then
    perform private.refuse('ERR-VERIF-035', 'le numéro de téléphone n''est pas confirmé');
  end if;
  update public.identity_verification_requests set status = 'APPROVED', reviewed_at = now() where id = waiting;
end $$;

-- Asked before the outside service, which charges for every check.
create function check_identity_verification_start(p_request_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (private.authorized_request(p_request_id)).level <> 2 then
    perform private.refuse('ERR-VERIF-110', 'ce niveau ne se vérifie pas avec un fournisseur');
  end if;
  perform private.limit_rate('verification-check', 10, '1 day', 'ERR-VERIF-006');
end $$;

-- The person has been through the whole check. Its result comes by itself, and nobody pays for a second one meanwhile.
create function await_identity_decision(p_session_id text) returns void
language sql security definer set search_path = '' as $$
  update public.identity_verification_requests r set status = 'IN_PROGRESS'
  from public.identity_verification_sessions s
  where s.id = p_session_id and s.decision is null and s.created_at > now() - interval '1 day'
    and r.id = s.request_id and r.status = 'AUTHORIZED' and private.may_verify(r.account_id, r.page_id)
$$;

-- A result that has not come after a day got lost: the check may be begun again.
create function jobs.give_up_identity_decisions(at timestamptz) returns void
language sql set search_path = '' as $$
  update public.identity_verification_requests r set status = 'AUTHORIZED'
  where r.status = 'IN_PROGRESS' and (
    select max(created_at) from public.identity_verification_sessions where request_id = r.id) < at - interval '1 day'
$$;

-- What the outside service found is for staff to judge. A check that was broken off can be begun again.
-- Returns the request; null for an unknown check.
create function save_identity_decision(p_session_id text, p_decision jsonb) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  request uuid;
begin
  update public.identity_verification_sessions set decision = p_decision
  where id = p_session_id returning request_id into request;
  update public.identity_verification_requests set status = 'REVIEW'
  where id = request and status in ('AUTHORIZED', 'IN_PROGRESS');
  return request;
end $$;
revoke execute on function save_identity_decision from authenticated;


-- Evidence of a Page's business ----------------------------------------------------------------------------

create function private.require_evidence_wanted(request uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (private.authorized_request(request)).level <> 3 then
    perform private.refuse('ERR-VERIF-111', 'aucune demande n''attend de preuves');
  elsif (select count(*) from public.identity_verification_evidence e where e.request_id = request) >= 3 then
    perform private.refuse('ERR-VERIF-113', 'trois preuves sont déjà déposées');
  end if;
end $$;

-- Asked before a photo is stored.
create function check_identity_evidence(p_request_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_evidence_wanted(p_request_id);
  perform private.limit_rate('verification-evidence', 30, '1 day', 'ERR-VERIF-006');
end $$;

-- Called as the owner by the server function that has stored the photo: the path has to lie in the
-- request's own folder, and to be there.
create function add_identity_evidence(p_request_id uuid, p_path text) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  slot integer;
begin
  perform private.require_evidence_wanted(p_request_id);
  if not starts_with(p_path, p_request_id || '/')
    or not exists (select from storage.objects where bucket_id = 'identity-media' and name = p_path)
  then
    perform private.forbid('no photo of this request');
  end if;
  insert into public.identity_verification_evidence (request_id, slot_number, storage_path)
  select p_request_id, min(free), p_path from generate_series(1, 3) free
  where free not in (
    select slot_number from public.identity_verification_evidence where request_id = p_request_id)
  returning slot_number into slot;
  return slot;
end $$;

create function list_identity_verification_evidence_progress(p_request_id uuid) returns table (slot_number integer)
language sql stable security definer set search_path = '' as $$
  select e.slot_number
  from public.identity_verification_evidence e join public.identity_verification_requests r on r.id = e.request_id
  where r.id = p_request_id and private.may_verify(r.account_id, r.page_id)
  order by e.slot_number
$$;

create function submit_identity_verification_evidence(p_actor_page_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  request public.identity_verification_requests;
  waiting constant uuid := private.open_request(null, p_actor_page_id, 3);
begin
  if waiting is null then
    perform private.refuse('ERR-VERIF-111', 'aucune demande n''attend de preuves');
  end if;
  request := private.authorized_request(waiting);
  if not exists (select from public.identity_verification_evidence where request_id = waiting) then
    perform private.refuse('ERR-VERIF-112', 'ajoute au moins une preuve');
  end if;
  update public.identity_verification_requests set status = 'REVIEW' where id = waiting;
  perform private.notify_verifiers('IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED', request);
end $$;


-- What staff decide ------------------------------------------------------------------------------------------

-- Moves a request on, if it is where this step begins, and tells its owner.
create function private.decide_verification(request uuid, from_statuses text[], decided text, reason text default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  r public.identity_verification_requests;
begin
  perform private.require_staff('PERM-IDENTITY');
  if length(reason) > 500 then
    perform private.refuse('ERR-VERIF-022', 'motif trop long (500 caractères maximum)');
  end if;
  update public.identity_verification_requests
  set status = decided,
    reviewed_at = case when decided in ('APPROVED', 'REJECTED') then now() else reviewed_at end,
    rejection_reason = case when decided = 'REJECTED' then reason end,
    revoked_at = case when decided = 'REVOKED' then now() end,
    revocation_reason = case when decided = 'REVOKED' then reason end
  where id = request and status = any (from_statuses)
  returning * into r;
  if r.id is null then
    perform private.refuse('ERR-VERIF-115', 'cette demande a changé entre-temps');
  end if;
  perform private.require_impartial(r.account_id, r.page_id);
  perform private.notify('IDENTITY_VERIFICATION_' || decided, to_account => r.account_id, to_page => r.page_id,
    target_type => 'identity_verification', target_id => r.id::text,
    body => jsonb_build_object('kind', case when r.page_id is null then 'PROFILE' else 'PAGE' end,
      'level', r.level, 'requiredLevel', private.badge_level(r.page_id),
      'badge', r.level = private.badge_level(r.page_id)));
  perform private.record_action('identity.' || lower(decided), 'identity_verification', r.id::text);
end $$;

create function admin_authorize_identity_verification(p_request_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.decide_verification(p_request_id, '{PENDING}', 'AUTHORIZED');
  if not (
    select private.has_paid_plan(account_id, page_id) from public.identity_verification_requests
    where id = p_request_id)
  then
    perform private.refuse('ERR-VERIF-036', 'l''abonnement a expiré');
  end if;
end $$;

create function admin_review_identity_verification(p_request_id uuid, p_decision text, p_reason text default null)
returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-IDENTITY');
  if p_decision is null or p_decision not in ('APPROVED', 'REJECTED') then
    perform private.forbid('no such decision');
  end if;
  perform private.decide_verification(
    p_request_id, '{PENDING,AUTHORIZED,IN_PROGRESS,REVIEW}', p_decision, private.clean(p_reason));
  if p_decision = 'APPROVED' and exists (
    select from public.identity_verification_requests r
    where r.id = p_request_id and r.level = 3
      and not exists (select from public.identity_verification_evidence e where e.request_id = r.id))
  then
    perform private.refuse('ERR-VERIF-114', 'la Page n''a envoyé aucune preuve');
  end if;
end $$;

create function admin_revoke_identity_verification(p_request_id uuid, p_reason text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-IDENTITY');
  if private.clean(p_reason) is null then
    perform private.refuse('ERR-VERIF-019', 'un motif est requis');
  end if;
  perform private.decide_verification(p_request_id, '{APPROVED}', 'REVOKED', private.clean(p_reason));
end $$;


-- What staff see ---------------------------------------------------------------------------------------------

create function private.verification_group(status text) returns text
language sql immutable as $$
  select case when status in ('PENDING', 'REVIEW') then 'PENDING'
    -- Its owner has the next step.
    when status in ('AUTHORIZED', 'IN_PROGRESS') then 'UNDERWAY'
    when status = 'APPROVED' then 'VERIFIED' else 'REJECTED' end
$$;

create function admin_search_identity_verification_requests(
  p_status_group text, p_query text default null, p_limit integer default 10, p_offset integer default 0
)
returns table (
  id uuid, page_id uuid, account_id uuid, name text, avatar_url text, level integer, status text,
  submitted_at timestamptz, total_count integer
)
language plpgsql stable security definer set search_path = '' as $$
declare
  pattern constant text := private.containing(private.sought(ltrim(p_query, ' @')));
begin
  perform private.require_staff('PERM-IDENTITY');
  return query
  select r.id, r.page_id, r.account_id, coalesce(g.name, p.display_name), coalesce(g.avatar_url, a.avatar_url),
    r.level, r.status, r.submitted_at, count(*) over ()::integer
  from public.identity_verification_requests r
    left join public.pages g on g.id = r.page_id
    left join public.profiles p on p.account_id = r.account_id
    left join public.profile_photos a on a.account_id = r.account_id
  where private.verification_group(r.status) = p_status_group
    and (p_query is null or coalesce(g.name_normalized, p.name_search) like pattern
      or coalesce(g.handle, p.handle) like pattern or r.id::text = p_query)
  -- Who has waited longest comes first; of what is decided, the latest.
  order by case when p_status_group = 'PENDING' then r.submitted_at end,
    coalesce(r.reviewed_at, r.submitted_at) desc, r.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

-- Levels are counted for Pages alone.
create function admin_verification_queue_summary(p_status_group text)
returns table (total integer, profiles integer, level_1 integer, level_2 integer, level_3 integer)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-IDENTITY');
  return query
  select count(*)::integer, count(r.account_id)::integer,
    count(r.page_id) filter (where r.level = 1)::integer, count(r.page_id) filter (where r.level = 2)::integer,
    count(r.page_id) filter (where r.level = 3)::integer
  from public.identity_verification_requests r
  where private.verification_group(r.status) = p_status_group;
end $$;

-- Writes down that the caller looked at somebody's papers: once for a look that was asked for several times,
-- by a bad network or a screen that follows changes.
create function private.record_look(action text, request uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- As `record_action` does, so that two requests at once don't miss each other.
  perform pg_advisory_xact_lock(hashtext('audit_log'));
  if not exists (
    select from private.audit_log l
    where l.occurred_at > clock_timestamp() - interval '5 minutes' and l.actor_account_id = auth.uid()
      and l.action = record_look.action and l.target_id = request::text)
  then
    perform private.record_action(action, 'identity_verification', request::text);
  end if;
end $$;

create function private.verified_subject(r public.identity_verification_requests) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'id', g.id, 'name', g.name, 'handle', g.handle, 'avatarUrl', g.avatar_url, 'description', g.description,
    'category', g.category, 'city', g.address ->> 'city', 'country', g.address ->> 'country',
    'subscriptionTier', g.subscription_tier, 'verificationStatus', g.verification_status, 'accountStatus', null,
    'createdAt', g.created_at,
    'followersCount', (select count(*) from public.follows where target_page_id = g.id),
    'postsCount', (select count(*) from public.posts where author_page_id = g.id and status = 'PUBLISHED'),
    'productsCount', (select count(*) from public.products where page_id = g.id and deleted_at is null))
  from public.pages g where g.id = r.page_id
  union all
  select jsonb_build_object(
    'id', a.id, 'name', p.display_name, 'handle', p.handle, 'avatarUrl', f.avatar_url, 'description', p.bio,
    'category', null, 'city', p.city, 'country', p.country,
    'subscriptionTier', a.subscription_tier,
    'verificationStatus', case when p.is_verified then 'VERIFIED' else 'UNVERIFIED' end, 'accountStatus', a.status,
    'createdAt', a.created_at,
    -- A person's followers are their friends.
    'followersCount', (select count(*) from public.friendships
      where a.id in (account_a_id, account_b_id) and status = 'ACCEPTED'),
    'postsCount', (select count(*) from public.posts where author_account_id = a.id and status = 'PUBLISHED'),
    'productsCount', null)
  from public.accounts a
    left join public.profiles p on p.account_id = a.id left join public.profile_photos f on f.account_id = a.id
  where a.id = r.account_id
$$;

-- A request with all that staff judge it by; null if there is none. It holds what identity papers say.
create function admin_get_identity_verification_request(p_request_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  r public.identity_verification_requests;
  owner uuid;
begin
  perform private.require_staff('PERM-IDENTITY');
  select * into r from public.identity_verification_requests where id = p_request_id;
  if r.id is null then
    return null;
  end if;
  owner := coalesce(r.account_id, (select owner_account_id from public.pages where id = r.page_id));
  perform private.record_look('identity.view', r.id);
  return jsonb_build_object(
    'kind', case when r.page_id is null then 'ACCOUNT' else 'PAGE' end,
    'request', jsonb_build_object(
      'status', r.status, 'level', r.level, 'submittedAt', r.submitted_at, 'reviewedAt', r.reviewed_at,
      'rejectionReason', r.rejection_reason, 'revokedAt', r.revoked_at, 'revocationReason', r.revocation_reason,
      'declaredPhone', (select phone from public.identity_verification_sessions
        where request_id = r.id order by created_at desc limit 1),
      'providerDecision', (select decision from public.identity_verification_sessions
        where request_id = r.id and decision is not null order by created_at desc limit 1)),
    'subject', private.verified_subject(r),
    'owner', (
      select jsonb_build_object('accountId', a.id, 'displayName', p.display_name, 'handle', p.handle,
        'avatarUrl', f.avatar_url, 'phone', a.phone, 'declaredPhoneAtSignup', a.declared_phone)
      from public.accounts a
        left join public.profiles p on p.account_id = a.id left join public.profile_photos f on f.account_id = a.id
      where a.id = owner),
    'history', (
      select jsonb_agg(jsonb_build_object('level', h.level, 'status', h.status) order by h.submitted_at desc, h.id)
      from public.identity_verification_requests h where h.account_id = r.account_id or h.page_id = r.page_id),
    'requiredLevel', private.badge_level(r.page_id));
end $$;

-- Where a Page's evidence lies, for the server function that signs the addresses.
create function admin_open_identity_evidence(p_request_id uuid)
returns table (id uuid, slot_number integer, storage_path text)
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-IDENTITY');
  perform private.record_action('identity.open_evidence', 'identity_verification', p_request_id::text);
  return query
  select e.id, e.slot_number, e.storage_path from public.identity_verification_evidence e
  where e.request_id = p_request_id order by e.slot_number;
end $$;

-- The same for the photos of a check, which are kept under `documents/` and their kind.
create function admin_open_identity_documents(p_request_id uuid) returns table (doc_type text)
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-IDENTITY');
  perform private.record_action('identity.open_documents', 'identity_verification', p_request_id::text);
  return query
  select split_part(o.name, '/', 3) from storage.objects o
  where o.bucket_id = 'identity-media' and starts_with(o.name, p_request_id || '/documents/')
  order by o.name;
end $$;
