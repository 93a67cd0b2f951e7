-- What a deployment still lacks, for the function `deployment-check`. `p_tried` is an account that has just
-- been tried with a wrong password.

create function list_missing_setup(p_tried uuid) returns setof text
language sql stable security definer set search_path = '' as $$
  select lack from (values
    (to_regproc('net.http_post') is null, 'the extension pg_net: the database calls no function'),
    (not exists (select from private.job_rounds where ended_at > now() - interval '5 minutes'),
      'the scheduler: jobs.run has not run for five minutes'),
    (not exists (select from vault.decrypted_secrets where name = 'job_worker_url' and decrypted_secret ~ '^http'),
      'job_worker_url in the vault: no pushes, no follow-up of payments, no deletion of photos'),
    (not exists (select from vault.decrypted_secrets where name = 'cron_secret' and decrypted_secret <> ''),
      'cron_secret in the vault: no pushes, no follow-up of payments, no deletion of photos'),
    (not exists (
      select from pg_catalog.pg_db_role_setting s join pg_catalog.pg_roles r on r.oid = s.setrole
      where r.rolname = 'authenticator' and 'pgrst.db_pre_request=private.require_session' = any (s.setconfig)),
      'pgrst.db_pre_request for the role authenticator: ended sessions last as long as their token'),
    (not exists (select from private.sign_in_attempts where account_id = p_tried),
      'the hook hook_password_verification_attempt: passwords can be guessed without end'),
    (not exists (
      select from public.admin_role_assignments join public.role_permissions using (role_code)
      where permission_code = 'PERM-299'),
      'the first member of staff: nobody enters the console'),
    (not exists (select from public.ingredients), 'the ingredients: no product is known to be dangerous'),
    (not exists (select from public.payment_network_rates), 'Mobile Money operators: the aggregator named none yet')
  ) as asked (is_missing, lack)
  where is_missing
$$;
revoke execute on function list_missing_setup from authenticated;
