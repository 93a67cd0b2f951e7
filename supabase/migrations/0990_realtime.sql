-- Screens follow one person's or one Page's rows. When such a row is deleted, the realtime service
-- can only tell whose it was if the whole old row is kept for it, and not just its key.
do $$
declare
  published record;
begin
  for published in
    select format('%I.%I', schemaname, tablename) as name
    from pg_publication_tables where pubname = 'supabase_realtime'
  loop
    execute format('alter table %s replica identity full', published.name);
  end loop;
end
$$;
