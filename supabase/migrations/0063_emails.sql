-- E-mails of the platform, codes apart, which the authentication service sends itself. They wait here until
-- the function `email-dispatch` takes them, as many in a day as staff allow and none after three days. Only warnings
-- and the reminder to prove one's address wait longer, until the mail service works again.

create table private.emails (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  -- Plain text.
  subject text,
  body text,
  -- In place of a text of its own: a broadcast's would stand here a million times.
  broadcast_id uuid,
  -- Warns of something that its reader must hear today, whatever the day's limit.
  urgent boolean not null default false,
  -- The reminder to prove one's address, which very many get: it leaves once nothing else waits.
  can_wait boolean not null default false,
  tries integer not null default 0,
  next_try_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  sent_at timestamptz,
  check (num_nonnulls(body, broadcast_id) = 1),
  unique (account_id, broadcast_id)
);
-- In the order in which they leave.
create index emails_waiting on private.emails (urgent desc, can_wait, (broadcast_id is not null), next_try_at)
  where sent_at is null;
create index emails_sent on private.emails (sent_at) where sent_at is not null;
create index emails_by_age on private.emails (created_at);

-- Writes to this person in their language; false when they have no confirmed address.
create function private.queue_email(
  account uuid, subject_fr text, body_fr text, subject_en text, body_en text, urgent boolean default false,
  can_wait boolean default false
) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.emails (account_id, subject, body, urgent, can_wait)
  select u.id,
    case when s.language = 'en' then subject_en else subject_fr end,
    case when s.language = 'en' then body_en else body_fr end,
    queue_email.urgent, queue_email.can_wait
  from auth.users u left join public.account_settings s on s.account_id = u.id
  where u.id = account and u.email <> '' and u.email_confirmed_at is not null;
  return found;
end $$;
revoke execute on function private.queue_email from anon, authenticated;

-- Who gets what is written to many: by a confirmed address, until they unsubscribe.
create view private.announcement_readers as
select a.id
from public.accounts a
where a.status = 'ACTIVE' and a.email <> '' and a.email_confirmed
  -- Few unsubscribe: they are found without reading everybody's settings.
  and not exists (select from public.account_settings s where s.account_id = a.id and not s.email_announcements);

-- Takes the next ones, which count as sent from here on: after a crash one may be missing, but none comes
-- twice. Those whose readers can't be written to any more are dropped.
create function take_emails(p_limit integer default 10)
returns table (
  id uuid, account_id uuid, address text, language text, subject text, body text, broadcast_type text
)
language plpgsql security definer set search_path = '' as $$
declare
  room integer;
begin
  -- Two at once would each fill the rest of the day.
  perform pg_advisory_xact_lock(hashtext('emails'));
  select private.setting('EMAIL_DAILY_SEND_CAP') - count(*) into room
  from private.emails e where e.sent_at > now() - interval '1 day' and not e.urgent;
  return query
  with taken as (
    update private.emails e set sent_at = now(), tries = e.tries + 1
    where e.id in (
      (select w.id from private.emails w
        where w.sent_at is null and w.urgent and w.next_try_at <= now()
        order by w.next_try_at limit p_limit)
      union all
      (select w.id from private.emails w
        where w.sent_at is null and not w.urgent and w.next_try_at <= now()
        order by w.can_wait, w.broadcast_id is not null, w.next_try_at limit greatest(least(p_limit, room), 0)))
    returning e.*
  )
  select t.id, t.account_id, u.email::text, coalesce(s.language, 'fr'), t.subject, coalesce(t.body, b.message), b.type
  from taken t
    join auth.users u on u.id = t.account_id and u.email <> '' and u.email_confirmed_at is not null
    left join public.account_settings s on s.account_id = t.account_id
    left join public.admin_broadcasts b on b.id = t.broadcast_id
  where t.broadcast_id is null or exists (select from private.announcement_readers r where r.id = t.account_id)
  order by not t.urgent, t.can_wait, t.broadcast_id is not null, t.next_try_at;
  -- From here on its reader has their days of grace.
  update public.accounts a set email_reverification_notified_at = now()
  from private.emails e
  where e.sent_at = now() and e.can_wait and a.id = e.account_id and a.email_reverification_notified_at is not null;
  -- What was dropped takes nobody else's place in the day.
  delete from private.emails e
  where e.sent_at = now() and e.broadcast_id is not null
    and not exists (select from private.announcement_readers r where r.id = e.account_id);
end $$;
revoke execute on function take_emails from authenticated;

-- Puts back what the mail service did not take, to be tried again ever later.
create function return_emails(p_ids uuid[]) returns void
language sql security definer set search_path = '' as $$
  update private.emails
  set sent_at = null, next_try_at = now() + interval '5 minutes' * 2 ^ least(tries - 1, 6)
  where id = any (p_ids)
$$;
revoke execute on function return_emails from authenticated;

-- Whether letters get out. One address may refuse its mail for ever: it takes those of three people, or a whole day in
-- which nobody got any, to say that nothing does. What was taken in the last two minutes may still come back.
create function jobs.watch_emails(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  last_sent constant timestamptz := (select max(sent_at) from private.emails where sent_at < at - interval '2 minutes');
  has_room constant boolean := private.setting('EMAIL_DAILY_SEND_CAP') > (
    select count(*) from private.emails where sent_at > at - interval '1 day' and not urgent);
  stuck record;
begin
  select count(distinct account_id) as people, min(created_at) as since into stuck
  from private.emails
  -- Beyond the day's limit they only wait for the next one.
  where sent_at is null and (urgent or tries > 0 or has_room) and created_at < at - interval '15 minutes';
  if last_sent > at - interval '15 minutes' then
    perform private.set_alert('mail', false, at);
  elsif stuck.people >= 3
    or stuck.since < at - interval '1 day' and (last_sent < at - interval '1 day') is not false
  then
    perform private.set_alert('mail', true, at);
  end if;
end $$;

create function jobs.send_emails(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from private.emails e
  where sent_at is null and case
    -- Twenty tries take as long, too. If others had got theirs by the last one, which was 320 minutes before the next,
    -- it is the address that takes no mail.
    when can_wait or urgent then tries >= 20 and exists (
      select from private.emails other
      where other.sent_at > at - interval '1 day' and other.sent_at < e.next_try_at - interval '320 minutes')
    else created_at < at - interval '3 days' end;
  -- Whoever has proved their address needs no reminder.
  delete from private.emails e using public.accounts a
  where e.sent_at is null and e.can_wait and a.id = e.account_id and a.email_reverification_notified_at is null;
  -- The last day's are counted.
  delete from private.emails where sent_at < at - interval '1 day';
  select private.call_function('email-dispatch')
  where exists (select from private.emails where sent_at is null and next_try_at <= at);
$$;
