-- From time to time people prove that they still read the e-mails of their account: who doesn't after a reminder
-- is locked out until they do. That shows the addresses that were made to last a day.

create index accounts_to_remind on accounts (coalesce(email_last_verified_at, created_at))
  where status = 'ACTIVE' and email is not null and email_reverification_notified_at is null;
create index accounts_reminded on accounts (email_reverification_notified_at)
  where status = 'ACTIVE' and email_reverification_notified_at is not null;
create index accounts_locked_by_email on accounts (email_reverification_notified_at)
  where status = 'EMAIL_UNVERIFIED_LOCKED';

create function jobs.ask_for_email_proofs(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  oldest_proof constant timestamptz := at - interval '1 day' * private.setting('EMAIL_REVERIFICATION_INTERVAL_DAYS');
  oldest_reminder constant timestamptz := at - interval '1 day' * private.setting('EMAIL_REVERIFICATION_GRACE_DAYS');
  -- No more are asked than can be reminded by e-mail in a day.
  room constant integer := private.setting('EMAIL_DAILY_SEND_CAP')
    - (select count(*) from private.emails where can_wait and sent_at is null);
  account uuid;
begin
  -- Once a day. It goes on through the hour, some at a time, since one day can have a million of them.
  if extract(hour from at at time zone 'Africa/Brazzaville') <> 4 then
    return;
  end if;
  -- Staff may have given more time since the reminder.
  update public.accounts set email_reverification_notified_at = null
  where status = 'ACTIVE' and email_reverification_notified_at is not null
    and coalesce(email_last_verified_at, created_at) > oldest_proof;
  -- The days count from when the reminder left. Who could not get in meanwhile has theirs from then on, and who is
  -- proving their address right now is left alone.
  for account in
    update public.accounts set status = 'EMAIL_UNVERIFIED_LOCKED'
    where id = any (array(
      select id from public.accounts a
      where status = 'ACTIVE' and email_reverification_notified_at <= oldest_reminder
        and status_changed_at <= oldest_reminder
        and not exists (
          select from private.emails where account_id = a.id and can_wait and sent_at is null)
      limit 5000 for no key update skip locked))
    returning id
  loop
    perform private.notify('EMAIL_VERIFICATION_LOCKED', to_account => account);
  end loop;
  for account in
    update public.accounts set email_reverification_notified_at = at
    where id = any (array(
      select id from public.accounts
      where status = 'ACTIVE' and email is not null and email_reverification_notified_at is null
        and coalesce(email_last_verified_at, created_at) <= oldest_proof
      limit greatest(least(room, 5000), 0) for no key update skip locked))
    returning id
  loop
    perform private.notify('EMAIL_REVERIFICATION_REQUIRED', to_account => account);
    -- Who hasn't opened the app for weeks learns of it, too.
    perform private.queue_email(account,
      'Confirme ton adresse e-mail',
      E'Bonjour,\n\nPour garder ton compte actif, confirme que tu lis toujours les e-mails de cette adresse : ouvre l''application, puis la notification qui te le demande. Sans réponse de ta part, ton compte sera verrouillé jusqu''à ce que tu le fasses.',
      'Confirm your email address',
      E'Hello,\n\nTo keep your account active, confirm that you still read the emails of this address: open the app, then the notification that asks for it. Without an answer, your account will be locked until you do.',
      can_wait => true);
  end loop;
end $$;


-- For staff: who was locked out, and whose time still runs.

create view private.unproved_emails as
select 'LOCKED' as state, a.* from accounts a where status = 'EMAIL_UNVERIFIED_LOCKED'
union all
select 'PENDING', a.* from accounts a where status = 'ACTIVE' and email_reverification_notified_at is not null;

create function admin_email_integrity_summary() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return (
    select jsonb_build_object(
      'locked', count(*) filter (where state = 'LOCKED'), 'pending', count(*) filter (where state = 'PENDING'))
    from private.unproved_emails);
end $$;

create function admin_search_email_integrity_accounts(p_status text, p_limit integer default 10, p_offset integer default 0)
returns table (
  id uuid, email text, handle text, display_name text, created_at timestamptz, email_last_verified_at timestamptz,
  email_reverification_notified_at timestamptz, status text
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return query
  select a.id, a.email, p.handle, p.display_name, a.created_at, a.email_last_verified_at,
    a.email_reverification_notified_at, a.status
  from private.unproved_emails a left join public.profiles p on p.account_id = a.id
  where a.state = p_status
  order by a.email_reverification_notified_at desc nulls last, a.id
  limit least(greatest(p_limit, 1), 100) offset greatest(p_offset, 0);
end $$;
