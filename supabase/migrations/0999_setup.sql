-- What a deployment still lacks, for the function `deployment-check`.

-- What we have outside our own schemas, and what visitors may use. No dump of our schemas holds the former.
create function private.found_setup() returns setof text
language sql stable set search_path = '' as $$
  select format('the trigger %s on %s', tgname, tgrelid::regclass)
  from pg_catalog.pg_trigger join pg_catalog.pg_proc p on p.oid = tgfoid
    join pg_catalog.pg_class c on c.oid = tgrelid
  where p.pronamespace::regnamespace::text in ('public', 'private')
    and c.relnamespace::regnamespace::text not in ('public', 'private') and tgenabled <> 'D'
  union all
  select format('the rule "%s" on %s', polname, polrelid::regclass)
  from pg_catalog.pg_policy where polrelid = 'storage.objects'::regclass
  union all
  select format('the %s bucket %s', case when public then 'public' else 'private' end, id) from storage.buckets
  union all
  select format('live updates of %s', tablename)
  from pg_catalog.pg_publication_tables where pubname = 'supabase_realtime'
  union all
  select format('the scheduler''s job %s (%s)', jobname, schedule) from cron.job where active
  union all
  select format('%s for the role %s: ended sessions last as long as their token', setting, setrole::regrole)
  from pg_catalog.pg_db_role_setting, unnest(setconfig) setting where setting like 'pgrst.db_pre_request=%'
  union all
  select format('the right of visitors to use %s', what) from (
    select oid::regclass::text from pg_catalog.pg_class
    where relnamespace = 'public'::regnamespace and relkind in ('r', 'p', 'v', 'm', 'f', 'S')
      and (case relkind when 'S' then has_sequence_privilege('anon', oid, 'usage, select, update')
        else has_any_column_privilege('anon', oid, 'select, insert, update, references')
          or has_table_privilege('anon', oid, 'delete, truncate, trigger') end)
    union all
    select oid::regprocedure::text from pg_catalog.pg_proc
    where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')
  ) used (what)
  union all
  select format('the right of every member to read all of %s, which has no row rules', oid::regclass)
  from pg_catalog.pg_class
  where relnamespace = 'public'::regnamespace and relkind in ('r', 'p') and not relrowsecurity
    and has_any_column_privilege('authenticated', oid, 'select')
$$;

-- All of it as it should be. A later migration that adds to it adds its rows here.
create table private.setup (
  item text primary key
);
insert into private.setup select * from private.found_setup();

-- `p_tried` is an account that has just been tried with a wrong password; the project's secret keys come as hashes.
create function list_missing_setup(p_tried uuid, p_url text, p_key_hashes text[]) returns setof text
language sql stable security definer set search_path = '' as $$
  select lack from (values
    (to_regproc('net.http_post') is null, 'the extension pg_net: the database calls no function'),
    -- A job that isn't there is named below.
    (exists (select from cron.job where jobname = 'jobs' and active)
      and not exists (select from private.job_rounds where ended_at > now() - interval '5 minutes'),
      'the scheduler: jobs.run has not run for five minutes'),
    (not exists (select from vault.decrypted_secrets where name = 'job_worker_url' and decrypted_secret = p_url),
      'job_worker_url in the vault, which has to be ' || p_url
        || ': no pushes, no follow-up of payments, no deletion of photos'),
    (not exists (
      select from vault.decrypted_secrets
      where name = 'cron_secret' and encode(sha256(convert_to(decrypted_secret, 'UTF8')), 'hex') = any (p_key_hashes)),
      'cron_secret in the vault, which has to be a secret key of this project: '
        'no pushes, no follow-up of payments, no deletion of photos'),
    (not exists (select from private.sign_in_attempts where account_id = p_tried),
      'the hook hook_password_verification_attempt: passwords can be guessed without end'),
    (exists (select from auth.audit_log_entries),
      'an end to the log of sign-ins in the database: it keeps the addresses of people who were erased'),
    (not exists (
      select from public.admin_role_assignments join public.role_permissions using (role_code)
      where permission_code = 'PERM-299'),
      'the first member of staff: nobody enters the console'),
    (not exists (select from public.ingredients), 'the ingredients: no product is known to be dangerous')
  ) as asked (is_missing, lack)
  where is_missing
  union all
  (select item from private.setup except select * from private.found_setup())
  union all
  (select 'an end to ' || item from (select * from private.found_setup() except select item from private.setup) added (item)
   where item like 'the right of %' or item like 'the public bucket%')
$$;
revoke execute on function list_missing_setup from authenticated;

-- Members may ask for the rows of all tables so far. One that a later migration adds is closed until it grants
-- something: without row rules they would read it whole.
alter default privileges in schema public revoke select on tables from authenticated;
