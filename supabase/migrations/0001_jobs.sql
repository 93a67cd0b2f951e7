-- Timed work. Each job is a function of this schema that takes the time as its only argument, so
-- that a test can run it at any time; `jobs.run` calls them all, once a minute.

create schema jobs;

create function jobs.run(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  job text;
begin
  for job in
    select p.proname from pg_catalog.pg_proc p
    where p.pronamespace = 'jobs'::regnamespace and p.proname <> 'run'
      and p.proargtypes::text = 'timestamptz'::regtype::oid::text
    order by p.proname
  loop
    -- One job that fails must not keep the others from running.
    begin
      execute pg_catalog.format('select jobs.%I($1)', job) using at;
    exception when others then
      raise warning 'job %: %', job, sqlerrm;
    end;
  end loop;
end $$;

do $$ begin
  if exists (select from pg_available_extensions where name = 'pg_cron') then
    create extension if not exists pg_cron;
    perform cron.schedule('jobs', '* * * * *', 'select jobs.run(now())');
  end if;
end $$;
