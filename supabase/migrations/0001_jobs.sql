-- Timed work. Each job is a function of this schema that takes the time as its only argument, so
-- that a test can run it at any time; `jobs.run` calls them all, once a minute.

create schema jobs;

do $$ begin
  if exists (select from pg_available_extensions where name = 'pg_net') then
    create extension if not exists pg_net;
  end if;
end $$;

-- Shows that the scheduler works.
create table private.last_round (
  id boolean primary key default true check (id),
  ended_at timestamptz not null
);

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
  insert into private.last_round values (true, now()) on conflict (id) do update set ended_at = now();
end $$;

-- Calls a server function with the service key; its answer is not waited for. The project's address and
-- key are kept in the vault, under the names that stand here.
create function private.call_function(name text) returns void
language sql set search_path = '' as $$
  select net.http_post(
    url := project.decrypted_secret || '/functions/v1/' || call_function.name,
    headers := jsonb_build_object(
      'content-type', 'application/json', 'authorization', 'Bearer ' || key.decrypted_secret))
  from vault.decrypted_secrets project, vault.decrypted_secrets key
  where project.name = 'job_worker_url' and key.name = 'cron_secret'
$$;
revoke execute on function private.call_function from anon, authenticated;

create function jobs.forget_rate_counts(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from private.rate_counts where resets_at < at
$$;

do $$ begin
  if exists (select from pg_available_extensions where name = 'pg_cron') then
    create extension if not exists pg_cron;
  end if;
end $$;
select cron.schedule('jobs', '* * * * *', 'select jobs.run(now())');
