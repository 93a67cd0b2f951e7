-- Skin analyses. They are data on people's health: only their owner reads them.

create table skin_analyses (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  zone text not null check (zone in ('FACE', 'BODY')),
  -- The first photo.
  storage_path text not null,
  decision text not null check (decision in ('ANALYZED', 'INSUFFICIENT')),
  confidence numeric not null check (confidence between 0 and 1),
  template_code text check (template_code ~ '^[A-Z0-9]+_T[123]$'),
  report jsonb check (jsonb_typeof(report) = 'object'),
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  content_hash text check (content_hash ~ '^[0-9a-f]{64}$'),
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index skin_analyses_of_account on skin_analyses (account_id, created_at desc);
create index skin_analyses_of_page on skin_analyses (page_id, created_at desc);
alter table skin_analyses enable row level security;
create policy "owner" on skin_analyses for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));

create table skin_analysis_media (
  analysis_id uuid references skin_analyses on delete cascade,
  position integer,
  storage_path text not null,
  primary key (analysis_id, position)
);
create index skin_analysis_media_path on skin_analysis_media (storage_path);
alter table skin_analysis_media enable row level security;
create policy "readers of the analysis" on skin_analysis_media for select to authenticated
  using (exists (select from skin_analyses where id = analysis_id));

-- Stores what a run found, and settles it in the same step.
create function save_skin_analysis(p_run_id uuid, p_analysis jsonb, p_charged boolean) returns uuid
language plpgsql set search_path = '' as $$
declare
  run public.scanner_runs;
  analysis uuid;
begin
  if not private.end_scan_run(p_run_id, p_charged) then
    perform private.refuse('ERR-SCANNER-050', 'cette analyse a été interrompue');
  end if;
  select * into run from public.scanner_runs where id = p_run_id;
  insert into public.skin_analyses
    (account_id, page_id, storage_path, quality, zone, decision, confidence, template_code, report, content_hash)
  select run.account_id, run.page_id, run.photos[1], run.quality, zone, decision, confidence, template_code,
    report, content_hash
  from jsonb_populate_record(null::public.skin_analyses, p_analysis)
  returning id into analysis;
  insert into public.skin_analysis_media (analysis_id, position, storage_path)
  select analysis, place - 1, path from unnest(run.photos) with ordinality as photo (path, place);
  return analysis;
end $$;
revoke execute on function save_skin_analysis from authenticated;

-- Keeps a result, of whichever kind, from being deleted until what refers to it is stored.
create function private.hold_scan(scan uuid) returns void
language sql security definer set search_path = '' as $$
  select from public.product_authenticity_scans where id = scan for key share;
  select from public.skin_analyses where id = scan for key share;
$$;
revoke execute on function private.hold_scan from anon, authenticated;

create function delete_skin_analysis(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.skin_analyses where id = p_id and (account_id = auth.uid() or private.may_act_as(page_id));
  -- Deleted twice is deleted: the first answer may have got lost.
  if not found and exists (select from public.skin_analyses where id = p_id) then
    perform private.forbid('not an analysis of yours');
  end if;
  perform private.call_function('scanner-photos-cleanup');
end $$;


-- The photos of both kinds of scans --------------------------------------------------------------------

-- A Page's team sees the photos of its scans, whoever of them took them.
create function private.is_photo_of_team(path text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
      select from public.product_authenticity_scan_media m join public.product_authenticity_scans s on s.id = m.scan_id
      where m.storage_path = path and private.is_member(s.page_id))
    or exists (
      select from public.skin_analysis_media m join public.skin_analyses s on s.id = m.analysis_id
      where m.storage_path = path and private.is_member(s.page_id))
$$;
create policy "scanner photos of one's Pages" on storage.objects for select to authenticated
  using (bucket_id = 'scanner-media' and private.is_photo_of_team(name));

-- Photos that no scan holds: of deleted scans, and of runs that came to nothing. An hour is left for
-- the run that they were sent for, unless it has given its result.
create function list_unused_scanner_photos(p_limit integer default 500) returns setof text
language sql stable set search_path = '' as $$
  select o.name from storage.objects o
  where o.bucket_id = 'scanner-media'
    and (o.created_at < now() - interval '1 hour' or o.name in (
      select unnest(photos) from public.scanner_runs
      where status = 'PAID' and started_at > now() - interval '1 hour'))
    and not exists (select from public.product_authenticity_scan_media where storage_path = o.name)
    and not exists (select from public.skin_analysis_media where storage_path = o.name)
    and not exists (select from public.scanner_runs where status = 'RUNNING' and o.name = any (photos))
  limit p_limit
$$;
revoke execute on function list_unused_scanner_photos from authenticated;

-- Every night.
create function jobs.remove_unused_scanner_photos(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.call_function('scanner-photos-cleanup')
  where date_trunc('minute', at at time zone 'UTC')::time = '02:07'
$$;
