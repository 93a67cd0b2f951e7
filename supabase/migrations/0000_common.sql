-- The words that every rule and procedure of the schema speaks.
--
-- What is closed, and what a new table or procedure has to open itself:
--   visitors      (anon)           nothing
--   signed-in     (authenticated)  may read tables, as far as their row rules go, and call procedures;
--                                  writes are granted table by table, column by column
-- `private` is not served by the REST gateway: its functions are for rules, triggers and procedures.

create schema private;
grant usage on schema private to anon, authenticated, service_role;

alter default privileges revoke execute on functions from public;
alter default privileges in schema private grant execute on functions to anon, authenticated, service_role;
alter default privileges in schema public revoke execute on functions from anon;
alter default privileges in schema public revoke all on tables from anon;
alter default privileges in schema public revoke all on tables from authenticated;
alter default privileges in schema public grant select on tables to authenticated;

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

-- A LIKE pattern for "contains this text", in which `%`, `_` and `\` stand for themselves.
create function private.containing(value text) returns text
language sql immutable parallel safe as $$
  select '%' || regexp_replace(value, '([\\%_])', '\\\1', 'g') || '%'
$$;

-- Whether a text can be a name: letters, marks and digits of any script, and common punctuation.
create function private.is_name(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '[[:alnum:]]' and value ~ '^[[:alnum:]\u0300-\u036F ''’.,&()°!?:/-]+$'
$$;

-- A handle stands in addresses, and must not be mistaken for a number.
create function private.is_handle(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '^[a-z0-9_.]{3,30}$' and value ~ '[a-z]'
$$;

-- A picture is stored as `bucket/path`; anything with a scheme or a way up could point elsewhere.
create function private.is_media(value text) returns boolean
language sql immutable parallel safe as $$
  select value ~ '^[a-z][a-z0-9-]*/[^\s\\]+$' and value !~ '(//|\.\.|://)' and length(value) <= 500
$$;


-- Who acts -------------------------------------------------------------------------------------------

-- A restricted, locked or unfinished account reads, but changes nothing.
create function private.in_good_standing(account uuid default auth.uid()) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.accounts where id = account and status in ('ACTIVE', 'DELETION_REQUESTED'))
$$;

create function private.require_good_standing() returns void
language plpgsql stable as $$
begin
  if not private.in_good_standing() then
    perform private.refuse('ERR-SUPPORT-001', 'ce compte n''est pas actif');
  end if;
end $$;

-- Is the caller of the Page's team, in one of these roles (in any, when none is named)? For reading.
create function private.is_member(page uuid, variadic roles text[] default '{}') returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.page_members
    where page_id = page and account_id = auth.uid() and accepted_at is not null
      and (roles = '{}' or role = any (roles)))
$$;

-- May the caller write in the Page's name? The Page, too, has to be in good standing.
create function private.may_act_as(page uuid, variadic roles text[] default '{}') returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_member(page, variadic roles)
    and private.in_good_standing()
    and exists (
      select from public.pages
      where id = page and deleted_at is null and verification_status <> 'SUSPENDED')
    and private.is_within_quota(page)
    and private.has_seat(page)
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

-- Staff act with a live role and a second factor. Without a permission, any role will do.
create function private.is_staff(permission text default null) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(auth.jwt() ->> 'aal', '') = 'aal2'
    and private.in_good_standing()
    and exists (
      select from public.admin_role_assignments a
      where a.account_id = auth.uid() and (a.expires_at is null or a.expires_at > now())
        and (permission is null or exists (
          select from public.role_permissions p
          where p.role_code = a.role_code and p.permission_code = permission)))
$$;


-- Who knows whom -------------------------------------------------------------------------------------

create function private.are_friends(one uuid, other uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.friendships
    where account_a_id = least(one, other) and account_b_id = greatest(one, other)
      and status = 'ACCEPTED')
$$;

-- Has either of the two, accounts or Pages, blocked the other?
create function private.is_blocked(one uuid, other uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.blocks where blocker_id = one and blocked_id = other)
      or exists (select from public.blocks where blocker_id = other and blocked_id = one)
$$;


-- Notifying ------------------------------------------------------------------------------------------

-- Tells an account or a Page that something happened; nobody hears of what they did themselves.
create function private.notify(
  type text,
  to_account uuid default null, to_page uuid default null,
  by_account uuid default null, by_page uuid default null,
  target_type text default null, target_id text default null,
  body jsonb default null
) returns void
language sql security definer set search_path = '' as $$
  insert into public.notifications
    (type, account_id, recipient_page_id, actor_account_id, actor_page_id, target_type, target_id, body_i18n)
  select type, to_account, to_page, by_account, by_page, target_type, target_id, body
  where coalesce(to_account, to_page) is distinct from coalesce(by_account, by_page)
$$;

reset check_function_bodies;


-- Triggers -------------------------------------------------------------------------------------------

create function private.touch() returns trigger
language plpgsql as $$
begin
  new.updated_at := now();
  return new;
end $$;
