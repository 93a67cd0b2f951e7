-- How the platform is doing: where people use the app, how the network treats them, and who tries addresses
-- that are not theirs.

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

-- On how many accounts the app is used, on the website, in the app or on both.
create function admin_get_platform_presence_summary(p_days integer) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return (
    select jsonb_build_object(
      'total', count(*),
      'webOnly', count(*) filter (where web and not (android or ios)),
      'appOnly', count(*) filter (where not web),
      'both', count(*) filter (where web and (android or ios)),
      'web', count(*) filter (where web),
      'android', count(*) filter (where android),
      'ios', count(*) filter (where ios))
    from (
      select bool_or(platform = 'web') as web, bool_or(platform = 'android') as android, bool_or(platform = 'ios') as ios
      from public.platform_presence
      where last_seen_at > now() - make_interval(days => least(greatest(p_days, 1), 365))
      group by account_id) present);
end $$;


-- What staff hear of when it breaks, and again when it works.
create table private.alerts (
  subject text primary key,
  news_of_failure text not null,
  news_of_recovery text not null,
  is_down boolean not null default false,
  changed_at timestamptz
);
insert into private.alerts (subject, news_of_failure, news_of_recovery) values
  ('push', 'SYSTEM_PUSH_DOWN', 'SYSTEM_PUSH_RECOVERED'),
  ('mail', 'SYSTEM_MAIL_DOWN', 'SYSTEM_MAIL_RECOVERED'),
  ('network', 'SYSTEM_NETWORK_DEGRADED', 'SYSTEM_NETWORK_RECOVERED');

create function private.set_alert(subject text, is_down boolean, at timestamptz) returns void
language plpgsql security definer set search_path = '' as $$
declare
  news text;
begin
  update private.alerts a set is_down = set_alert.is_down, changed_at = at
  where a.subject = set_alert.subject and a.is_down <> set_alert.is_down
  returning case when a.is_down then a.news_of_failure else a.news_of_recovery end into news;
  if found then
    perform private.notify_staff('PERM-PLATFORM', news);
  end if;
end $$;
revoke execute on function private.set_alert from anon, authenticated;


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
  -- More than a device counts in a minute: one alone would drown what the others tell.
  elsif (select sum((bucket ->> 'req_total')::numeric) from jsonb_array_elements(p_buckets) bucket) > 5000 then
    perform private.refuse('ERR-RATE-001', 'trop de requêtes pour un rapport');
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

-- Down while more than 15 % of the requests of 15 minutes had to be sent again, as three devices tell. When
-- nobody tells anything, or fewer tell of trouble, nothing is known to have changed.
create function jobs.watch_network(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  recent record;
begin
  select sum(req_total) as total, sum(req_stalled) as stalled, count(distinct session_id) as devices into recent
  from public.network_reports where received_at > at - interval '15 minutes' and received_at <= at;
  if recent.stalled <= recent.total * 0.15 or recent.devices >= 3 then
    perform private.set_alert('network', recent.stalled > recent.total * 0.15, at);
  end if;
end $$;

create function admin_get_network_health(p_hours integer) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return (
    -- One walk through the reports; each row tells by which column it was summed up.
    with sums as materialized (
      select
        case when grouping(colo) = 0 then 'colo' when grouping(platform) = 0 then 'platform'
          when grouping(route) = 0 then 'route' when grouping(hour) = 0 then 'hour' else 'all' end as of,
        colo, platform, route, hour,
        coalesce(sum(req_total), 0) as total, coalesce(sum(req_stalled), 0) as stalled,
        coalesce(sum(req_slow), 0) as slow, coalesce(sum(req_failed), 0) as failed,
        coalesce(round(sum(sum_ms) / sum(req_total)), 0) as avg_ms, coalesce(max(max_ms), 0) as max_ms,
        count(distinct session_id) as reporters
      from (
        select *, date_trunc('hour', received_at) as hour from public.network_reports
        where received_at > now() - make_interval(hours => least(greatest(p_hours, 1), 168))) reports
      group by grouping sets ((), (colo), (platform), (route), (hour))
    )
    select jsonb_build_object(
      'totals', (select jsonb_build_object('total', total, 'stalled', stalled, 'slow', slow, 'failed', failed,
          'avg_ms', avg_ms, 'max_ms', max_ms, 'reporters', reporters) from sums where of = 'all'),
      'alert_state', (select jsonb_build_object('is_down', is_down, 'updated_at', changed_at)
        from private.alerts where subject = 'network'),
      'by_colo', (select coalesce(jsonb_agg(jsonb_build_object('colo', colo, 'total', total, 'stalled', stalled,
          'avg_ms', avg_ms, 'reporters', reporters) order by total desc, colo), '[]') from sums where of = 'colo'),
      'by_platform', (select coalesce(jsonb_agg(jsonb_build_object('platform', platform, 'total', total,
          'stalled', stalled) order by total desc, platform), '[]') from sums where of = 'platform'),
      'top_routes', (select coalesce(jsonb_agg(jsonb_build_object('route', route, 'total', total, 'stalled', stalled,
          'avg_ms', avg_ms, 'max_ms', max_ms) order by stalled desc, slow desc, route), '[]')
        from (select * from sums where of = 'route' order by stalled desc, slow desc, route limit 10) worst),
      'by_hour', (select coalesce(jsonb_agg(jsonb_build_object('hour', hour, 'total', total, 'stalled', stalled)
          order by hour), '[]') from sums where of = 'hour')));
end $$;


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
create index security_probe_flags_recent on security_probe_flags (created_at desc);
alter table security_probe_flags enable row level security;
create policy "staff" on security_probe_flags for select to authenticated using ((select private.is_staff('PERM-PLATFORM')));

-- Ten wrong addresses in ten minutes are no accident: staff hear of it, once per ten minutes.
create function record_security_probe(p_target_type text, p_target_ref text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  since constant timestamptz := now() - interval '10 minutes';
  recent record;
begin
  -- Staff open what was removed or isn't theirs: that is their work.
  if private.has_role(auth.uid()) then
    return;
  end if;
  -- Also keeps two calls at once from both raising the flag.
  perform from public.accounts where id = auth.uid() for no key update;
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
    perform private.notify_staff('PERM-PLATFORM', 'SECURITY_PROBE_DETECTED',
      target_type => 'account', target_id => auth.uid()::text);
  end if;
end $$;

create function jobs.forget_security_probes(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from public.security_probes where created_at < at - interval '30 days'
$$;
