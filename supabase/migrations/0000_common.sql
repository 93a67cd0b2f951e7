-- What the row rules and procedures of all areas share.
--
-- What is closed, and what a new table or procedure has to open itself:
--   visitors      (anon)           nothing
--   signed-in     (authenticated)  may read tables, as far as their row rules go, and call procedures;
--                                  writes are granted table by table, column by column
--   our servers   (service_role)   everything
-- `private` is not served by the REST gateway: its functions are for rules, triggers and procedures.

-- For searches that forgive spelling, and for codes that nobody guesses.
create extension if not exists pg_trgm with schema extensions;
create extension if not exists pgcrypto with schema extensions;

create schema private;
grant usage on schema private to anon, authenticated, service_role;

-- Projects of different age begin with everything granted to these roles, or with nothing: here they become alike.
alter default privileges revoke execute on functions from public;
alter default privileges in schema private grant execute on functions to anon, authenticated, service_role;
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public revoke all on functions from anon;
alter default privileges in schema public grant select on tables to authenticated;
alter default privileges in schema public grant execute on functions to authenticated;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on sequences to service_role;
alter default privileges in schema public grant execute on functions to service_role;

-- The helpers below name tables that later files create.
set check_function_bodies = off;


-- Errors ---------------------------------------------------------------------------------------------

-- The app finds its own text by the code; the French one is for logs and for whoever calls by hand.
create function private.refuse(code text, message text) returns void
language plpgsql as $$
begin
  raise exception '%: %', code, message;
end $$;

-- For who lacks the right, in the words and with the code that row rules and grants refuse with.
create function private.forbid(message text) returns void
language plpgsql as $$
begin
  raise insufficient_privilege using message = 'permission denied: ' || message;
end $$;


-- Texts ----------------------------------------------------------------------------------------------

-- What is stored of a typed text: no control characters but line breaks and tabs, no blanks around
-- it, and nothing rather than an empty text.
create function private.clean(typed text) returns text
language sql immutable parallel safe as $$
  select nullif(btrim(regexp_replace(typed, '[\u0001-\u0008\u000B-\u001F\u007F]', '', 'g'), E' \t\n'), '')
$$;

-- The form in which texts are searched: small letters without accents. The app brings its queries into
-- the same form.
create function private.search_form(value text) returns text
language sql immutable parallel safe as $$
  select regexp_replace(normalize(lower(value), nfd), '[\u0300-\u036F]', '', 'g')
$$;

-- The searched form of a typed query. Search fields take 100 characters; a megabyte would keep the database busy.
create function private.sought(query text) returns text
language sql immutable parallel safe as $$
  select private.search_form(left(btrim(query), 100))
$$;

-- A LIKE pattern for "contains this text", in which `%`, `_` and `\` stand for themselves.
create function private.containing(value text) returns text
language sql immutable parallel safe as $$
  select '%' || regexp_replace(value, '([\\%_])', '\\\1', 'g') || '%'
$$;

-- Whether a text can be a name, of any script. Postgres knows no classes for letters and marks of all
-- scripts, so this names what is refused: other ASCII signs, invisible characters, symbols and emoji.
create function private.is_name(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '[^ ''’.,&()°!?:/\u0300-\u036F-]'
    and value !~ ('[\u0001-\u001F"#$%*+;<=>@\[\\\]^_`{|}~\u007F-\u00A9\u00AB-\u00AF\u00B1\u00B4\u00B6-\u00B8\u00BB\u00BF×÷'
      || '\u2000-\u2018\u201A-\u206F\u20A0-\u20CF\u2190-\u245F\u249C-\u24E9\u2500-\u2775\u2794-\u2BFF'
      || '\u2E30-\u3004\u3008-\u3020\uE000-\uF8FF\uFE30-\uFE6B\uFEFF-\uFF0F\uFFE0-\uFFFF'
      || '\U0001F000-\U0001F0FF\U0001F10D-\U0001FBEF\U000E0000-\U000E00FF\U000F0000-\U0010FFFF]')
$$;

-- A handle stands in addresses, and must not be mistaken for a number.
create function private.is_handle(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '^[a-z0-9_.]{3,30}$' and value ~ '[a-z]'
$$;

-- A picture is stored as `bucket/path`, in the one form in which moderation knows it: no part may begin
-- with a dot, and nothing needs escaping.
create function private.is_media(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '^[a-z][a-z0-9-]*(/[A-Za-z0-9_][A-Za-z0-9_.-]*)+$' and length(value) <= 500
$$;


-- Edits of what several people change ----------------------------------------------------------------

-- A list as an editor leaves it, who knew only some of what is stored: what others added meanwhile follows at
-- the end, and what they took out stays out.
create function private.merge_edited(edited anyarray, known anyarray, stored anyarray) returns anyarray
language sql immutable as $$
  select array(
    select item from (
      select item, place from unnest(edited) with ordinality as given (item, place)
      where item <> all (known) or item = any (stored)
      union all
      select item, cardinality(edited) + place from unnest(stored) with ordinality as given (item, place)
      where item <> all (known)
    ) merged
    group by item order by min(place))
$$;

create function private.texts_of(list jsonb) returns text[]
language sql immutable as $$
  select array(select jsonb_array_elements_text(case when jsonb_typeof(list) = 'array' then list else '[]' end))
$$;

-- What an editor changes of a row, with what others changed of the same columns since: lists are merged, of an
-- object only the parts that differ from what the editor `known` are set. What isn't in `known` is taken as it is.
-- `most` says how many a list takes: the editor's own come first.
create function private.merge_change(stored jsonb, change jsonb, known jsonb, most jsonb default '{}') returns jsonb
language sql immutable as $$
  select coalesce(jsonb_object_agg(key, case
    when not known ? key then value
    when jsonb_typeof(value) = 'array' then to_jsonb((private.merge_edited(
      private.texts_of(value), private.texts_of(known -> key), private.texts_of(stored -> key)
    ))[:coalesce((most ->> key)::integer, 1000)])
    when jsonb_typeof(value) = 'object' then coalesce(nullif(stored -> key, 'null'), '{}') || (
      select coalesce(jsonb_object_agg(part.key, part.value), '{}') from jsonb_each(value) part
      where part.value is distinct from known -> entry.key -> part.key)
    else value
  end), '{}')
  from jsonb_each(change) entry
$$;

-- Makes such a change as the caller may: by the row rules and the grants of each column. False without such a row.
create function private.change_row(
  area regclass, row_id uuid, change jsonb, known jsonb, most jsonb default '{}', id_column text default 'id'
) returns boolean
language plpgsql set search_path = '' as $$
declare
  names text;
  -- Of the other columns, some are written by those who edit and read by nobody.
  merged text;
  stored jsonb;
begin
  select string_agg(format('%I', key), ', '),
    string_agg(format('%I', key), ', ') filter (where jsonb_typeof(value) in ('array', 'object'))
  into names, merged from jsonb_each(change);
  execute format('select to_jsonb(r) from (select %s from %s where %I = $1 for update) r',
    coalesce(merged, id_column), area, id_column) into stored using row_id;
  if stored is null then
    return false;
  elsif names is not null then
    execute format('update %1$s set (%2$s) = (select %2$s from jsonb_populate_record(null::%1$s, $2)) where %3$I = $1',
      area, names, id_column) using row_id, private.merge_change(stored, change, known, most);
  end if;
  return true;
end $$;


-- Limits ---------------------------------------------------------------------------------------------

create table private.rate_counts (
  actor_id uuid,
  action text,
  used integer not null,
  resets_at timestamptz not null,
  primary key (actor_id, action)
);

-- How often this was done `within` a span of time, now included.
create function private.count_use(action text, within interval, actor uuid default auth.uid()) returns integer
language sql security definer set search_path = '' as $$
  insert into private.rate_counts as c values (actor, action, 1, now() + within)
  on conflict on constraint rate_counts_pkey do update
    set used = case when c.resets_at > now() then c.used + 1 else 1 end,
      resets_at = case when c.resets_at > now() then c.resets_at else excluded.resets_at end
  returning c.used
$$;

-- Refuses the caller who does this more than `most` times `within` a span of time. Without a caller it is
-- the platform's own work, which has no limit.
create function private.limit_rate(
  action text, most integer, within interval, code text default 'ERR-RATE-001', actor uuid default auth.uid()
) returns void
language plpgsql as $$
begin
  if actor is not null and private.count_use(action, within, actor) > most then
    perform private.refuse(code, 'trop d''actions en peu de temps');
  end if;
end $$;


-- Who acts -------------------------------------------------------------------------------------------

-- A token outlives its session by up to an hour: after a changed password or a sign-out it is good for nothing.
-- In plpgsql, like all that every request or row is asked: it plans the query once per connection.
create function private.session_stands() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return auth.jwt() ->> 'session_id' is null
    or exists (select from auth.sessions where id = (auth.jwt() ->> 'session_id')::uuid);
end $$;

-- The status that keeps the caller from what other members read, or null.
create function private.closed_as() returns text
language plpgsql stable security definer set search_path = '' as $$
begin
  return (
    select status from public.accounts
    where id = auth.uid() and status in ('EMAIL_UNVERIFIED_LOCKED', 'DEVICE_REVERIFICATION_REQUIRED', 'DELETED'));
end $$;

create function private.require_session() returns void
language plpgsql stable as $$
declare
  path constant text := coalesce(current_setting('request.path', true), '');
  closed constant text := private.closed_as();
begin
  if not private.session_stands() then
    -- In the words by which the app knows a session that is over.
    raise insufficient_privilege using message = 'invalid claim: session_id does not exist';
  -- Why, and what is held about them, stays open to whom staff deleted. Row rules close the tables.
  elsif closed = 'DELETED' then
    if path ~ '/rpc/' and path !~ '/rpc/(get_account_status|get_removal_context_batch|export_personal_data)$' then
      perform private.forbid('this account was deleted');
    end if;
  -- Only the closed screens' own questions: a password alone opens no data.
  elsif closed is not null and path !~
    '/rpc/(get_account_status|request_device_reverification|confirm_device_reverification|confirm_email_liveness)$'
  then
    perform private.forbid('this account is locked');
  end if;
end $$;
-- The REST gateway asks this before each request.
alter role authenticator set pgrst.db_pre_request = 'private.require_session';
notify pgrst, 'reload config';

-- A restricted, locked or unfinished account reads, but changes nothing.
create function private.in_good_standing(account uuid default auth.uid()) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
      select from public.accounts where id = account and status in ('ACTIVE', 'DELETION_REQUESTED'))
    and private.session_stands()
$$;

create function private.require_good_standing() returns void
language plpgsql stable as $$
begin
  perform private.require_session();
  if not private.in_good_standing() then
    perform private.refuse('ERR-SUPPORT-001', 'ce compte n''est pas actif');
  end if;
end $$;

-- Is the caller of the Page's team, in one of these roles (in any, when none is named)? For reading.
create function private.is_member(page uuid, variadic roles text[] default '{}') returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select from public.page_members
    where page_id = page and account_id = auth.uid() and accepted_at is not null
      and (roles = '{}' or role = any (roles)));
end $$;

-- All Pages of which `is_member` is true: for rules, which would ask it for every row.
create function private.own_pages(variadic roles text[] default '{}') returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(
    select page_id from public.page_members
    where account_id = auth.uid() and accepted_at is not null and (roles = '{}' or role = any (roles)))
$$;

-- May the caller write in the Page's name? The Page, too, has to be in good standing. Whoever is of the
-- team reads; ANALYST and VIEWER do no more. Name the roles for what only some of the others may do.
create function private.may_act_as(
  page uuid, variadic roles text[] default '{OWNER,ADMIN,EDITOR,MODERATOR}'
) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_member(page, variadic roles)
    and private.in_good_standing()
    and exists (
      select from public.pages
      where id = page and deleted_at is null and verification_status <> 'SUSPENDED')
    and private.is_within_quota(page)
    and private.has_seat(page)
$$;

-- May the caller change the Page itself, what it sells and what it hands out?
create function private.may_manage(page uuid) returns boolean
language sql stable as $$
  select private.may_act_as(page, 'OWNER', 'ADMIN', 'EDITOR')
$$;

-- Rows that somebody wrote name an account or a Page. True when that one is the caller, who may write.
create function private.is_caller(account uuid, page uuid) returns boolean
language sql stable as $$
  select case
    when num_nonnulls(account, page) <> 1 then false
    when page is null then account = auth.uid() and private.in_good_standing()
    else private.may_act_as(page)
  end
$$;

-- Has this account a role in the console that has not expired, and one with this permission if any is named?
create function private.has_role(account uuid, permission text default null) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.admin_role_assignments a
    where a.account_id = account and (a.expires_at is null or a.expires_at > now())
      and (permission is null or exists (
        select from public.role_permissions p
        where p.role_code = a.role_code and p.permission_code = permission)))
$$;

-- Staff act with a live role and a second factor, one that was set up as the console asks. Without a
-- permission, any role will do.
create function private.is_staff(permission text default null) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(auth.jwt() ->> 'aal', '') = 'aal2'
    and private.has_role(auth.uid(), permission)
    and private.in_good_standing()
    and exists (
      select from private.staff_factors s join auth.mfa_factors f on f.id = s.factor_id
      where f.user_id = auth.uid() and f.status = 'verified')
$$;

-- The first line of every procedure that only staff call.
create function private.require_staff(permission text, code text default 'ERR-ADMIN-070') returns void
language plpgsql stable as $$
begin
  if not private.is_staff(permission) then
    perform private.refuse(code, 'réservé à l''équipe');
  end if;
end $$;


-- Who knows whom -------------------------------------------------------------------------------------

create function private.are_friends(one uuid, other uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.friendships
    where account_a_id = least(one, other) and account_b_id = greatest(one, other)
      and status = 'ACCEPTED')
$$;

-- Has either of the two, accounts or Pages, blocked the other? A person's blocks hold for the Pages that
-- they own, on both sides.
create function private.is_blocked(one uuid, other uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  a constant uuid[] := array[one, (select owner_account_id from public.pages where id = one)];
  b constant uuid[] := array[other, (select owner_account_id from public.pages where id = other)];
begin
  return exists (select from public.blocks where blocker_id = any (a) and blocked_id = any (b))
    or exists (select from public.blocks where blocker_id = any (b) and blocked_id = any (a));
end $$;

-- All whom `is_blocked` keeps from this account or Page: for lists, which would ask it for every row.
create function private.kept_from(viewer uuid default auth.uid()) returns uuid[]
language sql stable security definer set search_path = '' as $$
  with side as (
    select viewer as id union select owner_account_id from public.pages where id = viewer
  ), apart as (
    select blocked_id as id from public.blocks join side on side.id = blocker_id
    union select blocker_id from public.blocks join side on side.id = blocked_id
  )
  select array(select id from apart union select p.id from public.pages p join apart on apart.id = p.owner_account_id)
$$;

-- May the caller, acting as this Page if one is given, turn to this author? For triggers, which run before
-- the row rules: of a Page that is not the caller's it tells nothing.
create function private.may_address(author uuid, as_page uuid) returns boolean
language sql stable as $$
  select not private.is_blocked(author, auth.uid())
    and not (private.may_act_as(as_page) and private.is_blocked(author, as_page))
$$;


-- Notifying ------------------------------------------------------------------------------------------

-- Is this account the one who did it? As a Page that is whoever calls.
create function private.did_it(account uuid, by_account uuid, by_page uuid) returns boolean
language sql stable as $$
  select coalesce(account = case when by_page is null then by_account else auth.uid() end, false)
$$;

-- Tells an account or a Page that something happened; nobody hears of what they did themselves, or from
-- somebody whom a block keeps apart. With `once_in`, the same news again within that time is no news.
create function private.notify(
  type text,
  to_account uuid default null, to_page uuid default null,
  by_account uuid default null, by_page uuid default null,
  target_type text default null, target_id text default null,
  body jsonb default null,
  once_in interval default null
) returns void
language sql security definer set search_path = '' as $$
  insert into public.notifications
    (type, account_id, recipient_page_id, actor_account_id, actor_page_id, target_type, target_id, body_i18n)
  select type, to_account, to_page, by_account, by_page, target_type, target_id, body
  where not private.did_it(to_account, by_account, by_page) and (to_page = by_page) is not true
    and not private.is_blocked(coalesce(to_account, to_page), coalesce(by_account, by_page))
    and (once_in is null or not exists (
      select from public.notifications n
      where (n.account_id = to_account or n.recipient_page_id = to_page)
        and (n.actor_account_id = by_account or n.actor_page_id = by_page)
        and n.type = notify.type and n.target_id is not distinct from notify.target_id
        and n.created_at > now() - once_in))
$$;

-- Tells all staff with this permission that something waits for them, whomever they have blocked.
create function private.notify_staff(
  permission text, type text,
  by_account uuid default null, by_page uuid default null,
  target_type text default null, target_id text default null,
  body jsonb default null
) returns void
language sql security definer set search_path = '' as $$
  insert into public.notifications
    (type, account_id, actor_account_id, actor_page_id, target_type, target_id, body_i18n)
  select notify_staff.type, a.id, by_account, by_page, notify_staff.target_type, notify_staff.target_id, body
  from public.accounts a
  where a.id in (select account_id from public.admin_role_assignments) and private.has_role(a.id, permission)
    and a.status in ('ACTIVE', 'DELETION_REQUESTED') and not private.did_it(a.id, by_account, by_page)
$$;


-- What was done ----------------------------------------------------------------------------------------

-- Writes into the audit log what the caller did, or the system where nobody calls. Every procedure by
-- which staff change something ends with it. `details` has no secrets and no texts that people wrote.
create function private.record_action(
  action text, target_type text default null, target_id text default null, details jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- The log is read by its times, so no two entries may share one.
  perform pg_advisory_xact_lock(hashtext('audit_log'));
  insert into private.audit_log (occurred_at, actor_account_id, action, target_type, target_id, details)
  select greatest(clock_timestamp(), max(occurred_at) + interval '1 microsecond'),
    auth.uid(), record_action.action, record_action.target_type, record_action.target_id, record_action.details
  from private.audit_log;
end $$;

reset check_function_bodies;


-- Triggers -------------------------------------------------------------------------------------------

create function private.touch() returns trigger
language plpgsql as $$
begin
  new.updated_at := now();
  return new;
end $$;
