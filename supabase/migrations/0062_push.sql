-- Push messages to phones. What happened is told in `notifications`; from there it goes to the devices of
-- whoever wants it, by way of a queue that the function `notification-push-dispatch` empties.

create table notification_preferences (
  account_id uuid not null references accounts on delete cascade,
  channel text not null check (channel = 'push'),
  -- The types of notifications that people turn on and off.
  category text not null check (category in (
    'MESSAGE', 'MESSAGE_REQUEST', 'MESSAGE_REQUEST_ACCEPTED', 'REACTION_MESSAGE', 'FRIEND_REQUEST', 'FRIEND_ACCEPTED',
    'COMMENT_POST', 'COMMENT_REPLY', 'PRODUCT_INTEREST', 'REVIEW', 'REVIEW_REPLY',
    'WARNING', 'SANCTION_LIFTED', 'CONTENT_REMOVED', 'APPEAL_ACCEPTED', 'APPEAL_REJECTED')),
  enabled boolean not null,
  primary key (account_id, channel, category)
);
alter table notification_preferences enable row level security;
create policy "own preferences" on notification_preferences for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.session_stands()));
grant insert, update on notification_preferences to authenticated;

-- Reactions to messages would be a stream of their own: only who asks for them gets them.
create function private.wants_push(account uuid, category text) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(
    (select p.enabled from public.notification_preferences p
      where p.account_id = account and p.channel = 'push' and p.category = wants_push.category),
    category <> 'REACTION_MESSAGE')
$$;

create table private.push_queue (
  id bigint generated always as identity primary key,
  device_id uuid not null references devices on delete cascade,
  type text not null,
  -- The Page that it is for; none when it is for the person.
  recipient_page_id uuid,
  actor_account_id uuid,
  actor_page_id uuid,
  target_type text,
  target_id text,
  body_i18n jsonb,
  tries integer not null default 0,
  next_try_at timestamptz not null default now(),
  created_at timestamptz not null default now(),
  -- Written to many by the team: nobody's own news waits for a million of these.
  to_many boolean not null generated always as (type ~ '^(ADMIN_INFO|ADMIN_REMINDER|PROSPECTION_.*)$') stored
);
create index push_queue_order on private.push_queue (to_many, id);
create index push_queue_of_device on private.push_queue (device_id);

-- Each to its account, or to those who act for its Page and may open what it is about; never to who did it. Whoever
-- is suspended or locked out hears of their own account alone. Takes them all together, since a message to everybody
-- is a million.
create function private.queue_pushes(news notifications[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.push_queue
    (device_id, type, recipient_page_id, actor_account_id, actor_page_id, target_type, target_id, body_i18n)
  select d.id, n.type, n.recipient_page_id, n.actor_account_id, n.actor_page_id, n.target_type, n.target_id, n.body_i18n
  from unnest(news) n
    cross join lateral (
      select n.account_id as id
      union all
      select m.account_id from public.page_members m
      where m.page_id = n.recipient_page_id and m.accepted_at is not null
        and m.role = any (coalesce(nullif(private.who_hears(n.type), '{}'), '{OWNER,ADMIN,EDITOR,MODERATOR}'))) reader
    join public.accounts a on a.id = reader.id
      and (a.status in ('ACTIVE', 'DELETION_REQUESTED')
        or n.account_id is not null and num_nonnulls(n.actor_account_id, n.actor_page_id) = 0)
    join public.devices d on d.account_id = reader.id
  where d.push_token is not null and not private.did_it(d.account_id, n.actor_account_id, n.actor_page_id)
    and (n.recipient_page_id = n.actor_page_id) is not true
    and private.wants_push(d.account_id, n.type)
  -- A phone that is signing out, or being registered anew, gets none: nobody's message waits for it, or fails with it.
  for key share of d skip locked;
  -- Once per transaction, however many it tells.
  if found and coalesce(current_setting('push.called', true), '') = '' then
    perform set_config('push.called', 'yes', true), private.call_function('notification-push-dispatch');
  end if;
end $$;

create function private.push_notifications() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.queue_pushes(array_agg(row(n.*)::public.notifications)) from told n;
  return null;
end $$;
create trigger push after insert on notifications referencing new table as told
  for each statement execute function private.push_notifications();

-- Whether pushes get out, as the function shows by what it does: staff see it, and are warned.
create table private.push_runs (
  started_at timestamptz primary key,
  -- Null until the function is heard of.
  succeeded boolean
);

-- Null says that it runs, and had nothing to try.
create function private.note_push_run(worked boolean) returns void
language sql security definer set search_path = '' as $$
  delete from private.push_runs where succeeded is null and worked is null;
  update private.push_runs set succeeded = worked
  where started_at = (select max(started_at) from private.push_runs)
    and (succeeded is null or worked and not succeeded);
$$;
revoke execute on function private.note_push_run from anon, authenticated;

-- Takes what is due. It comes up again, ever later, until it is reported as sent. Here and wherever rows are taken,
-- they are chosen in an array: `in` may be planned to choose anew for each row, and would take them all.
create function take_pushes(p_limit integer default 100)
returns table (
  id bigint, push_token text, language text, type text, page_id uuid, actor_name text, target_type text,
  target_id text, body_i18n jsonb, removed_kind text)
language plpgsql security definer set search_path = '' as $$
#variable_conflict use_column
begin
  return query
  with taken as (
    update private.push_queue
    set tries = tries + 1, next_try_at = now() + interval '1 minute' * 2 ^ tries
    where id = any (array(
      select q.id from private.push_queue q where q.next_try_at <= now()
      order by q.to_many, q.id limit p_limit for update skip locked))
    returning *
  )
  select t.id, d.push_token, coalesce(s.language, 'fr'), t.type, t.recipient_page_id, coalesce(person.display_name, page.name),
    t.target_type, t.target_id, t.body_i18n,
    case t.type when 'CONTENT_REMOVED' then (
      select nullif(c.target_type, 'image_scan') from public.moderation_decisions d join public.moderation_cases c on c.id = d.case_id
      where d.id = t.target_id::uuid) end
  from taken t
    join public.devices d on d.id = t.device_id
    left join public.account_settings s on s.account_id = d.account_id
    left join public.profiles person on person.account_id = t.actor_account_id
    left join public.pages page on page.id = t.actor_page_id
  order by t.id;
  if not found then
    perform private.note_push_run(case when not exists (select from private.push_queue) then true end);
  end if;
end $$;
revoke execute on function take_pushes from authenticated;

-- Forgets what was sent or may have been, and the devices from which the app was removed.
create function settle_pushes(p_sent bigint[], p_gone text[], p_unclear bigint[] default '{}') returns void
language sql security definer set search_path = '' as $$
  -- One after the other: a device takes along news that others are just done with, and they would wait for each other.
  select pg_advisory_xact_lock(hashtext('settle_pushes'));
  delete from public.devices where push_token = any (p_gone);
  delete from private.push_queue where id = any (p_sent || p_unclear);
  select private.note_push_run(cardinality(p_sent) + cardinality(p_gone) > 0);
$$;
revoke execute on function settle_pushes from authenticated;

-- Sends again what could not be sent, and gives up on old news. Without any the function is called, too: staff
-- learn that it can't be reached before a message is lost.
create function private.dispatch_pushes(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  failures integer;
begin
  delete from private.push_queue where created_at < at - interval '6 hours';
  -- Called a minute ago and not heard of since.
  update private.push_runs set succeeded = false where succeeded is null;
  delete from private.push_runs where started_at < (select max(started_at) from private.push_runs where succeeded);
  select count(*) into failures from private.push_runs where not succeeded;
  if failures = 0 or failures >= 5 then
    perform private.set_alert('push', failures > 0, at);
  end if;
  insert into private.push_runs (started_at) values (at) on conflict do nothing;
  perform private.call_function('notification-push-dispatch');
end $$;
revoke execute on function private.dispatch_pushes from anon, authenticated;

select cron.schedule('notification-push-dispatch', '* * * * *', 'select private.dispatch_pushes(now())');

create function get_push_dispatch_health()
returns table (
  job_exists boolean, consecutive_failures integer, last_status text, last_run_at timestamptz, last_success_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return query
  with known as (
    select started_at, succeeded, max(started_at) filter (where succeeded) over () as success
    from private.push_runs where succeeded is not null
  )
  select
    exists (select from cron.job where jobname = 'notification-push-dispatch' and active),
    (select count(*)::integer from known where started_at > coalesce(success, '-infinity')),
    (select case when succeeded then 'succeeded' else 'failed' end from known order by started_at desc limit 1),
    (select max(started_at) from known),
    (select max(success) from known);
end $$;
