-- Staff: roles, what each may do, and who holds them.

create table admin_roles (
  code text primary key,
  name text not null
);
create table role_permissions (
  role_code text references admin_roles on delete cascade,
  permission_code text,
  primary key (role_code, permission_code)
);
create table admin_role_assignments (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  role_code text not null references admin_roles,
  granted_by uuid,
  granted_at timestamptz not null default now(),
  expires_at timestamptz,
  unique (account_id, role_code)
);
alter table admin_roles enable row level security;
alter table role_permissions enable row level security;
alter table admin_role_assignments enable row level security;
create policy "staff" on admin_roles for select to authenticated using ((select private.is_staff()));
create policy "staff" on role_permissions for select to authenticated using ((select private.is_staff()));
-- One's own before the second factor: it decides whether the console asks for one.
create policy "own roles, and staff" on admin_role_assignments for select to authenticated
  using (account_id = (select auth.uid()) or (select private.is_staff()));

insert into admin_roles (code, name) values
  ('SUPER_ADMIN', 'Super admin'),
  ('MODERATION_LEAD', 'Responsable modération'),
  ('MODERATOR', 'Modérateur·rice'),
  ('SUPPORT', 'Support');
-- Managing the roles themselves. Each area adds the permissions that it asks for.
insert into role_permissions (role_code, permission_code) values ('SUPER_ADMIN', 'PERM-299');


-- Where people use the app, how the network treats them, and who tries addresses that are not theirs. --------

create table platform_presence (
  account_id uuid references accounts on delete cascade,
  platform text check (platform in ('android', 'ios', 'web')),
  first_seen_at timestamptz not null default now(),
  last_seen_at timestamptz not null default now(),
  primary key (account_id, platform)
);
create index platform_presence_recent on platform_presence (last_seen_at desc);
alter table platform_presence enable row level security;

create function record_platform_presence(p_platform text) returns void
language sql security definer set search_path = '' as $$
  insert into public.platform_presence (account_id, platform)
  select id, p_platform from public.accounts
  where id = auth.uid() and p_platform in ('android', 'ios', 'web')
  on conflict (account_id, platform) do update set last_seen_at = now()
$$;

create table network_reports (
  id bigint generated always as identity primary key,
  received_at timestamptz not null default now(),
  -- Tells devices apart without naming anybody.
  session_id text,
  platform text not null check (platform in ('android', 'ios', 'web')),
  colo text not null check (colo ~ '^[A-Z]{3}$'),
  route text not null check (route ~ '^((rpc|table|fn):[a-z0-9_]{1,50}|auth|storage|other)$'),
  req_total integer not null check (req_total between 1 and 4000),
  req_stalled integer not null check (req_stalled between 0 and req_total),
  req_slow integer not null check (req_slow between 0 and req_total),
  req_failed integer not null check (req_failed between 0 and req_total),
  max_ms integer not null check (max_ms between 0 and 120000),
  sum_ms bigint not null check (sum_ms between max_ms and req_total * 120000::bigint)
);
create index network_reports_received on network_reports (received_at);
alter table network_reports enable row level security;

-- All of a report or nothing: the app sends a refused one again.
create function record_network_health(p_platform text, p_colo text, p_buckets jsonb) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if jsonb_typeof(p_buckets) is distinct from 'array' or jsonb_array_length(p_buckets) > 40 then
    perform private.refuse('ERR-RATE-001', 'rapport trop long');
  end if;
  -- The app sends one a minute.
  perform private.limit_rate('network_health', 300, '1 hour');
  insert into public.network_reports
    (session_id, platform, colo, route, req_total, req_stalled, req_slow, req_failed, max_ms, sum_ms)
  select auth.jwt() ->> 'session_id', p_platform, p_colo, b.*
  from jsonb_to_recordset(p_buckets) as b (
    route text, req_total integer, req_stalled integer, req_slow integer, req_failed integer,
    max_ms integer, sum_ms bigint);
end $$;

-- Staff look back a week.
create function jobs.forget_network_reports(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from public.network_reports where received_at < at - interval '8 days'
$$;

create table security_probes (
  id bigint generated always as identity primary key,
  account_id uuid not null references accounts on delete cascade,
  target_type text not null,
  target_ref text not null,
  created_at timestamptz not null default now()
);
create index security_probes_of on security_probes (account_id, created_at desc);
alter table security_probes enable row level security;

create table security_probe_flags (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  event_count integer not null,
  window_minutes integer not null,
  first_event_at timestamptz not null,
  last_event_at timestamptz not null,
  created_at timestamptz not null default now()
);
create index security_probe_flags_of on security_probe_flags (account_id, created_at desc);
alter table security_probe_flags enable row level security;
create policy "staff" on security_probe_flags for select to authenticated using ((select private.is_staff()));

-- Ten wrong addresses in ten minutes are no accident: staff hear of it, once per ten minutes.
create function record_security_probe(p_target_type text, p_target_ref text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  since constant timestamptz := now() - interval '10 minutes';
  recent record;
begin
  -- Also keeps two calls at once from both raising the flag.
  perform from public.accounts where id = auth.uid() for update;
  if not found then
    return;
  end if;
  select count(*) as probes, min(created_at) as first, max(created_at) as last into recent
  from public.security_probes where account_id = auth.uid() and created_at > since;
  if recent.probes >= 100 then
    return;
  end if;
  insert into public.security_probes (account_id, target_type, target_ref)
  values (auth.uid(), left(coalesce(p_target_type, ''), 40), left(coalesce(p_target_ref, ''), 200));

  if recent.probes + 1 >= 10 and not exists (
    select from public.security_probe_flags where account_id = auth.uid() and created_at > since)
  then
    insert into public.security_probe_flags (account_id, event_count, window_minutes, first_event_at, last_event_at)
    values (auth.uid(), recent.probes + 1, 10, recent.first, now());
    perform private.notify('SECURITY_PROBE_DETECTED', to_account => staff.account_id,
      target_type => 'account', target_id => auth.uid()::text)
    from public.admin_role_assignments staff
    where staff.expires_at is null or staff.expires_at > now();
  end if;
end $$;
