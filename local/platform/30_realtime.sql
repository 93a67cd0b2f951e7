-- The hosted realtime service reads row changes off the write-ahead log. Here triggers queue them,
-- for watched tables only, so that nobody pays for changes that nobody follows.

create table realtime.watched (entity oid primary key);

create table realtime.changes (
  id bigint generated always as identity primary key,
  entity oid not null,
  type text not null,
  record jsonb,
  old_record jsonb,
  committed_at timestamptz not null default now()
);

create function realtime.capture() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (select from realtime.watched where entity = tg_relid) then
    insert into realtime.changes (entity, type, record, old_record)
    values (tg_relid, tg_op, to_jsonb(new), to_jsonb(old));
    notify realtime_changes;
  end if;
  return null;
end
$$;

create function realtime.follow_publication() returns event_trigger
language plpgsql security definer set search_path = '' as $$
declare
  published record;
begin
  for published in
    select format('%I.%I', schemaname, tablename)::regclass as entity
    from pg_catalog.pg_publication_tables where pubname = 'supabase_realtime'
  loop
    if not exists (
      select from pg_catalog.pg_trigger where tgrelid = published.entity and tgname = 'zz_realtime'
    ) then
      execute format(
        'create trigger zz_realtime after insert or update or delete on %s
           for each row execute function realtime.capture()', published.entity);
    end if;
  end loop;
end
$$;
create event trigger realtime_publication on ddl_command_end
  when tag in ('ALTER PUBLICATION') execute function realtime.follow_publication();
