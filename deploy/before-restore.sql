-- Makes room for the data of a backup in a project that nobody uses yet: the migrations have filled some tables.
do $$ begin
  if exists (select from auth.users) then
    raise exception 'People have accounts in this project: nothing was changed.';
  end if;
end $$;
-- What triggers did and references checked is in the data already.
set session_replication_role = replica;
select format('truncate %s', string_agg(oid::regclass::text, ', ')) from pg_class
where relkind = 'r' and relnamespace::regnamespace::text in ('public', 'private') \gexec
