-- Who gets in, and who may do what: the rules by which staff close the door to abuse.

-- What only those may do who have proved an address or a number.
create table access_gate_requirements (
  action_key text primary key check (action_key in ('POST_CREATE', 'SELLER_CONTACT', 'FRIEND_REQUEST')),
  requires_email_verified boolean not null default false,
  requires_phone_verified boolean not null default false,
  updated_at timestamptz not null default now()
);
alter table access_gate_requirements enable row level security;
insert into access_gate_requirements (action_key) values ('POST_CREATE'), ('SELLER_CONTACT'), ('FRIEND_REQUEST');

-- Refuses the caller who has not proved what this needs, also where they act as a Page.
create function private.require_verified(action text) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if exists (
    select from public.access_gate_requirements r join auth.users u on u.id = auth.uid()
    where r.action_key = action
      and (r.requires_email_verified and u.email_confirmed_at is null
        or r.requires_phone_verified and u.phone_confirmed_at is null))
  then
    perform private.refuse('ERR-GATE-001', 'confirme ton e-mail ou ton numéro avant de continuer');
  end if;
end $$;

create function get_access_gate_requirements()
returns table (
  action_key text, requires_email_verified boolean, requires_phone_verified boolean, updated_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-002');
  return query select r.* from public.access_gate_requirements r order by r.action_key;
end $$;

create function admin_set_access_gate_requirement(
  p_action_key text, p_requires_email_verified boolean, p_requires_phone_verified boolean, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.access_gate_requirements;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-002');
  select * into stored from public.access_gate_requirements where action_key = p_action_key for update;
  if not found then
    perform private.refuse('ERR-GATE-003', 'action inconnue');
  end if;
  perform private.record_change('access_gate.set', 'access_gate_requirement', p_action_key, to_jsonb(stored),
    jsonb_build_object('requires_email_verified', p_requires_email_verified,
      'requires_phone_verified', p_requires_phone_verified), p_seen);
  update public.access_gate_requirements
  set requires_email_verified = p_requires_email_verified, requires_phone_verified = p_requires_phone_verified,
    updated_at = now()
  where action_key = p_action_key;
end $$;


-- Domains of e-mail addresses with which nobody signs up.

create function get_blocked_email_domains()
returns table (domain text, is_active boolean, reason text, updated_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-EMAILSEC-001');
  return query select d.domain, d.is_active, d.reason, d.updated_at from public.blocked_email_domains d order by d.domain;
end $$;

-- Adds a domain, or changes one that is listed.
create function admin_set_blocked_email_domain(p_domain text, p_is_active boolean, p_reason text default null)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  named constant text := lower(btrim(p_domain));
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-EMAILSEC-001');
  begin
    insert into public.blocked_email_domains (domain, is_active, reason)
    values (named, p_is_active, private.clean(p_reason))
    on conflict (domain) do update
      set is_active = excluded.is_active, reason = coalesce(excluded.reason, blocked_email_domains.reason), updated_at = now()
      where (blocked_email_domains.is_active, blocked_email_domains.reason)
        is distinct from (excluded.is_active, coalesce(excluded.reason, blocked_email_domains.reason));
  exception when check_violation or not_null_violation then
    perform private.refuse('ERR-EMAILSEC-002', 'domaine invalide');
  end;
  if found then
    perform private.record_action('email_domain.set', 'email_domain', named, jsonb_build_object('active', p_is_active));
  end if;
end $$;


-- Names of brands that nobody else may take.

create function get_reserved_name_terms(
  p_search text default null, p_limit integer default 10, p_offset integer default 0
) returns table (
  id uuid, term text, reason text, is_active boolean, created_at timestamptz, total_count bigint
)
language plpgsql stable security definer set search_path = '' as $$
declare
  pattern constant text := private.containing(private.sought(coalesce(p_search, '')));
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  return query
  select t.id, t.term, t.reason, t.is_active, t.created_at, count(*) over ()
  from public.reserved_name_terms t
  where private.search_form(t.term) like pattern
  order by private.search_form(t.term), t.id
  limit least(greatest(p_limit, 1), 100) offset greatest(p_offset, 0);
end $$;

-- What remains of a name when it is compared has to be long enough to mean somebody.
create function private.require_reservable(name text, reason text) returns void
language plpgsql immutable as $$
begin
  if name is null or length(name) > 60 or length(reason) > 200 then
    perform private.refuse('ERR-GATE-011', 'terme invalide');
  elsif length(private.bare_name(name)) < 3 then
    perform private.refuse('ERR-GATE-012', 'terme trop court');
  end if;
end $$;

create function admin_add_reserved_name_term(p_term text, p_reason text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  named constant text := private.clean(p_term);
  added uuid;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  perform private.require_reservable(named, p_reason);
  insert into public.reserved_name_terms (term, reason) values (named, private.clean(p_reason)) returning id into added;
  perform private.record_action('reserved_term.add', 'reserved_term', added::text, jsonb_build_object('term', named));
end $$;

create function admin_set_reserved_name_term_active(p_id uuid, p_active boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  update public.reserved_name_terms set is_active = p_active where id = p_id and is_active is distinct from p_active;
  if found then
    perform private.record_action('reserved_term.set', 'reserved_term', p_id::text, jsonb_build_object('active', p_active));
  elsif not exists (select from public.reserved_name_terms where id = p_id) then
    perform private.refuse('ERR-GATE-013', 'terme introuvable');
  end if;
end $$;

create function admin_remove_reserved_name_term(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  removed text;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  delete from public.reserved_name_terms where id = p_id returning term into removed;
  if removed is null then
    perform private.refuse('ERR-GATE-013', 'terme introuvable');
  end if;
  perform private.record_action('reserved_term.remove', 'reserved_term', p_id::text, jsonb_build_object('term', removed));
end $$;

create function get_reserved_name_exceptions()
returns table (id uuid, value text, reason text, created_at timestamptz)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  return query
  select e.id, e.value, e.reason, e.created_at from public.reserved_name_exceptions e
  order by private.search_form(e.value);
end $$;

create function admin_add_reserved_name_exception(p_value text, p_reason text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  named constant text := private.clean(p_value);
  added uuid;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  perform private.require_reservable(named, p_reason);
  insert into public.reserved_name_exceptions (value, reason) values (named, private.clean(p_reason))
  returning id into added;
  perform private.record_action('reserved_exception.add', 'reserved_exception', added::text,
    jsonb_build_object('value', named));
end $$;

create function admin_remove_reserved_name_exception(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  removed text;
begin
  perform private.require_staff('PERM-PLATFORM', 'ERR-GATE-010');
  delete from public.reserved_name_exceptions where id = p_id returning value into removed;
  if removed is null then
    perform private.refuse('ERR-GATE-013', 'exception introuvable');
  end if;
  perform private.record_action('reserved_exception.remove', 'reserved_exception', p_id::text,
    jsonb_build_object('value', removed));
end $$;
