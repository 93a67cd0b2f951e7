-- Timed work. Each job is a function of this schema that takes the time as its only argument, so
-- that a test can run it at any time; `jobs.run` calls them all, once a minute.

create schema jobs;

do $$ begin
  if exists (select from pg_available_extensions where name = 'pg_net') then
    create extension if not exists pg_net;
  end if;
end $$;

create table private.job_rounds (
  job text primary key,
  started_at timestamptz not null,
  -- Of the last round that came to its end: it shows that the scheduler works.
  ended_at timestamptz
);

-- Each job has a transaction of its own: one that fails or is cut off undoes and stops no other. The one that
-- has waited longest begins, so that those behind a slow one have their turn in the next round. A procedure
-- with a `set` of its own could not commit.
create procedure jobs.run(at timestamptz)
language plpgsql as $$
declare
  due constant text[] := array(
    select p.proname::text from pg_catalog.pg_proc p left join private.job_rounds r on r.job = p.proname
    where p.pronamespace = 'jobs'::regnamespace and p.prokind = 'f'
      and p.proargtypes::text = 'timestamptz'::regtype::oid::text
    order by r.started_at nulls first, p.proname);
  name text;
begin
  foreach name in array due loop
    insert into private.job_rounds values (name, clock_timestamp())
    on conflict (job) do update set started_at = excluded.started_at;
    commit;
    -- What somebody else holds comes up again in a minute.
    perform pg_catalog.set_config('lock_timeout', '2s', true);
    begin
      execute pg_catalog.format('select jobs.%I($1)', name) using at;
      update private.job_rounds set ended_at = clock_timestamp() where job = name;
    exception when others then
      raise warning 'job %: %', name, sqlerrm;
    end;
    commit;
  end loop;
end $$;

-- What a job could not do with one account, subscription…
create table private.failed_items (
  work text,
  item uuid,
  tries integer not null,
  try_again_at timestamptz not null,
  primary key (work, item)
);

-- Does the work, a call that takes the item as `$1` and the time as `$2`, with each of these in their order. One that
-- fails undoes nothing of the others and waits, ever longer, so that it doesn't keep them from their turn.
create function private.do_each(work text, items uuid[], at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  -- A round is short, since it holds what it changed. The rest has its turn in the next one.
  ends_at constant timestamptz := clock_timestamp() + interval '5 seconds';
  id uuid;
begin
  for id in
    select due from unnest(items) with ordinality as listed (due, place)
    where not exists (
      select from private.failed_items f where f.work = do_each.work and f.item = due and f.try_again_at > at)
    order by place
  loop
    exit when clock_timestamp() > ends_at;
    begin
      execute 'select ' || work using id, at;
    exception when others then
      raise warning '% of %: %', work, id, sqlerrm;
      insert into private.failed_items as f values (work, id, 1, at + interval '5 minutes')
      on conflict on constraint failed_items_pkey do update
      set tries = f.tries + 1, try_again_at = at + least(f.tries * interval '1 hour', interval '1 day');
    end;
  end loop;
end $$;

create function jobs.forget_failed_items(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from private.failed_items where try_again_at < at - interval '2 days'
$$;

-- Calls a server function with the service key; its answer is not waited for. The project's address and
-- key are kept in the vault, under the names that stand here.
create function private.call_function(name text) returns void
language sql set search_path = '' as $$
  select net.http_post(
    url := project.decrypted_secret || '/functions/v1/' || call_function.name,
    headers := jsonb_build_object('content-type', 'application/json', 'apikey', key.decrypted_secret))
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
select cron.schedule('jobs', '* * * * *', 'call jobs.run(now())');

-- The scheduler notes every run and forgets none: a million rows a year.
create function jobs.forget_runs(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from cron.job_run_details where start_time < at - interval '7 days'
$$;
