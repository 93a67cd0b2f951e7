-- Who may read at all, whatever the rules of a table open. The realtime and storage services ask nothing else, and
-- whom staff deleted reads no more than why, and their own answer to it. Tables of later files need this rule, too.
do $$
declare
  tab text;
begin
  for tab in select tablename from pg_tables where schemaname = 'public' loop
    execute format('create policy "open accounts" on public.%I as restrictive to authenticated
      using ((select private.session_stands()) %s)', tab,
      case
        -- By this row the app hears of the lock itself.
        when tab = 'accounts' then ''
        when tab in ('sanctions', 'moderation_decisions', 'ai_appeals') then
          'and coalesce((select private.closed_as()), ''DELETED'') = ''DELETED'''
        else 'and (select private.closed_as()) is null'
      end);
  end loop;
end
$$;
create policy "open accounts" on storage.objects as restrictive to authenticated
  using ((select private.session_stands()) and (select private.closed_as()) is null);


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
