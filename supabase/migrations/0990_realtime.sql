-- The realtime and storage services ask the row rules alone whether a session still stands, and its account
-- is not locked.
do $$
declare
  followed text;
begin
  for followed in select tablename from pg_publication_tables where pubname = 'supabase_realtime' loop
    execute format('create policy "live sessions" on public.%I as restrictive for select to authenticated
      using ((select private.session_stands()) %s)', followed,
      -- By this row the app hears of the lock itself.
      case when followed <> 'accounts' then 'and not (select private.is_locked())' end);
  end loop;
end
$$;
create policy "live sessions" on storage.objects as restrictive to authenticated
  using ((select private.session_stands()) and not (select private.is_locked()));


-- Of a deleted row the realtime service cannot ask who may see it: it tells every subscriber the key, and
-- matches their filters with what the table keeps of the old row. All that is kept can thus be found out
-- by filtering for it. So a table keeps its key, and the one column by which screens follow deletions.
do $$
declare
  followed record;
begin
  for followed in
    select * from (values
      ('comments', 'post_id'), ('shares', 'post_id'), ('reactions', 'target_id'), ('messages', 'conversation_id'),
      ('page_members', 'account_id')
    ) as deletions (tab, col)
  loop
    execute format('create unique index %1$s_deletions on public.%1$I (%2$I, id)', followed.tab, followed.col);
    execute format('alter table public.%1$I replica identity using index %1$s_deletions', followed.tab);
  end loop;
end
$$;
