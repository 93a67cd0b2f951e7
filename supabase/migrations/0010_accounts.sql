-- Accounts: one row per user of the authentication service, made with the user and following it.

create table accounts (
  id uuid primary key references auth.users on delete cascade,
  status text not null default 'ONBOARDING' check (status in (
    'ONBOARDING', 'ACTIVE', 'DELETION_REQUESTED', 'SUSPENDED', 'BANNED', 'DELETED',
    'EMAIL_UNVERIFIED_LOCKED', 'DEVICE_REVERIFICATION_REQUIRED')),
  status_changed_at timestamptz not null default now(),
  subscription_tier text not null default 'FREE' check (subscription_tier in ('FREE', 'PREMIUM')),

  -- Copied from the authentication service, never from the app. The phone only once it is confirmed.
  email text,
  email_confirmed boolean not null default false,
  phone text,
  has_password boolean not null default false,

  -- Where the photos lie that the person has scanned.
  photo_folder uuid not null unique default gen_random_uuid(),

  -- What the person declared.
  declared_phone text check (declared_phone ~ '^\+[1-9][0-9]{6,14}$'),
  gender text check (gender in ('MALE', 'FEMALE')),
  birth_year integer check (birth_year between 1900 and 2100),
  age_confirmed_at timestamptz,
  terms_accepted_at timestamptz,

  email_last_verified_at timestamptz,
  email_reverification_notified_at timestamptz,
  deletion_requested_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  deleted_at timestamptz,
  -- Since then nothing in the row tells who it was. Accounts that moderation deleted stay known.
  erased_at timestamptz
);
create index accounts_to_erase on accounts (deletion_requested_at) where erased_at is null;
create index accounts_premium on accounts (updated_at desc) where subscription_tier = 'PREMIUM';
create index accounts_sanctioned on accounts (updated_at desc) where status in ('SUSPENDED', 'BANNED');

create function private.touch_account() returns trigger
language plpgsql as $$
begin
  new.updated_at := now();
  if new.status <> old.status then
    new.status_changed_at := now();
  end if;
  return new;
end $$;
create trigger touch before update on accounts for each row execute function private.touch_account();

-- Do others still meet, find and write to an account in this status? Also where its person is locked out or about to
-- leave: that is theirs to tell.
create function private.is_around(status text) returns boolean
language sql immutable parallel safe as $$
  select status not in ('SUSPENDED', 'BANNED', 'DELETED')
$$;

alter table accounts enable row level security;
-- In every status: the app learns from this row that the account is locked or closed.
create policy "own account" on accounts for select to authenticated using (id = (select auth.uid()));
create policy "staff" on accounts for select to authenticated using ((select private.is_staff('PERM-PEOPLE')));
-- No screen of staff shows somebody's age.
revoke select on accounts from authenticated;
grant select (id, status, subscription_tier, email, phone, has_password, declared_phone, terms_accepted_at,
  email_last_verified_at, deletion_requested_at, created_at, updated_at, deleted_at) on accounts to authenticated;


create table account_settings (
  account_id uuid primary key references accounts on delete cascade,
  -- Null until chosen: a default would change the language of every device at sign-in.
  language text check (language in ('fr', 'en')),
  theme text check (theme in ('light', 'dark', 'system')),
  home_tour_seen_at timestamptz,
  email_announcements boolean not null default true,
  allow_messages_from text not null default 'EVERYONE' check (allow_messages_from in ('EVERYONE', 'FRIENDS_ONLY')),
  avatar_visibility text not null default 'MEMBERS' check (avatar_visibility in ('MEMBERS', 'FRIENDS')),
  cover_visibility text not null default 'MEMBERS' check (cover_visibility in ('MEMBERS', 'FRIENDS')),
  friends_list_visibility text not null default 'MEMBERS' check (friends_list_visibility in ('MEMBERS', 'FRIENDS'))
);
create index account_settings_unsubscribed on account_settings (account_id) where not email_announcements;
alter table account_settings enable row level security;
create policy "own settings" on account_settings for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.session_stands()));
grant insert, update on account_settings to authenticated;


-- Profiles: how a person appears to others. No row yet means that onboarding is not done. ---------------

create table profiles (
  account_id uuid primary key references accounts on delete cascade,
  handle text not null unique,
  display_name text not null,
  bio text,
  city text,
  country text,
  is_verified boolean not null default false,
  created_at timestamptz not null default now(),
  name_search text generated always as (private.search_form(display_name)) stored
);
create index profiles_search on profiles using gin
  (name_search extensions.gin_trgm_ops, handle extensions.gin_trgm_ops);

create function private.check_profile() returns trigger
language plpgsql as $$
begin
  new.display_name := private.clean(new.display_name);
  new.bio := private.clean(new.bio);
  new.city := private.clean(new.city);
  new.country := private.clean(new.country);
  if new.handle !~ '^[a-z0-9_.]{3,30}$' then
    perform private.refuse('ERR-IDENTITY-010', 'identifiant invalide (3 à 30 caractères, minuscules/chiffres/._)');
  elsif not private.is_handle(new.handle) then
    perform private.refuse('ERR-IDENTITY-048', 'l’identifiant doit contenir au moins une lettre (pas uniquement des chiffres)');
  elsif coalesce(length(new.display_name), 0) < 2 then
    perform private.refuse('ERR-IDENTITY-011', 'nom d''affichage trop court');
  elsif length(new.display_name) > 50 then
    perform private.refuse('ERR-IDENTITY-012', 'nom d''affichage trop long');
  elsif not private.is_name(new.display_name) then
    perform private.refuse('ERR-IDENTITY-040', 'nom d''affichage invalide');
  elsif length(new.city) < 2 then
    perform private.refuse('ERR-IDENTITY-013', 'ville trop courte');
  elsif length(new.city) > 100 then
    perform private.refuse('ERR-IDENTITY-014', 'ville trop longue');
  elsif not private.is_name(new.city) or new.city ~ '[0-9’.,&()°!?:/]' then
    perform private.refuse('ERR-IDENTITY-015', 'ville invalide (lettres, espaces, apostrophes et tirets uniquement)');
  elsif length(new.bio) > 255 then
    perform private.refuse('ERR-IDENTITY-016', 'bio trop longue (255 caractères maximum)');
  elsif length(new.country) > 60 or not private.is_name(new.country) then
    perform private.refuse('ERR-IDENTITY-018', 'pays invalide');
  end if;
  return new;
end $$;
create trigger check_profile before insert or update on profiles
  for each row execute function private.check_profile();

alter table profiles enable row level security;
-- Suspended and deleted people stay readable: what they wrote still needs an author.
create policy "members read profiles" on profiles for select to authenticated using (true);
create policy "own profile" on profiles for update to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.in_good_standing()));
grant update (display_name, bio, city, country) on profiles to authenticated;
-- The names stand wherever people wrote something; the rest is not for those whom its owner blocked.
revoke select on profiles from authenticated;
grant select (account_id, handle, display_name, is_verified, created_at, name_search) on profiles to authenticated;


-- Photos: the current ones, and the album of those that once were. Others see them through procedures,
-- which honour the owner's visibility settings.

-- Profiles and Pages show only pictures that were uploaded for them: an outside address would learn who reads the
-- feed, and a path of another bucket would hand somebody's private photo on, or get around moderation.
create function private.check_pictures() returns trigger
language plpgsql as $$
declare
  field text;
  picture text;
begin
  foreach field in array tg_argv loop
    picture := to_jsonb(new) ->> field;
    if picture is distinct from to_jsonb(old) ->> field
      and not (private.is_media(picture) and picture like 'profile-media/%')
    then
      perform private.forbid('this picture was not uploaded here');
    end if;
  end loop;
  return new;
end $$;

create table profile_photos (
  account_id uuid primary key references accounts on delete cascade,
  avatar_url text check (private.is_media(avatar_url)),
  cover_url text check (private.is_media(cover_url))
);
create trigger check_pictures before insert or update of avatar_url, cover_url on profile_photos
  for each row execute function private.check_pictures('avatar_url', 'cover_url');
alter table profile_photos enable row level security;
create policy "own photos" on profile_photos for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.in_good_standing()));
grant insert, update on profile_photos to authenticated;

create table profile_photo_history (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  kind text not null check (kind in ('avatar', 'cover')),
  photo_url text not null check (private.is_media(photo_url)),
  created_at timestamptz not null default now(),
  deleted_at timestamptz,
  -- While moderation hides it.
  hidden_at timestamptz
);
create index profile_photo_history_of on profile_photo_history (account_id, kind, created_at desc);
alter table profile_photo_history enable row level security;
create policy "own album" on profile_photo_history for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.in_good_standing()));
grant update (deleted_at) on profile_photo_history to authenticated;

-- A replaced photo enters the album, and one that is taken from there leaves it, in the same step as the
-- change: however a screen fails, no photo is lost. Told the album, its owner's column, and the changed row's.
create function private.sync_album() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  owner constant uuid := to_jsonb(new) ->> tg_argv[2];
  photo record;
begin
  for photo in
    select * from (values ('avatar', old.avatar_url, new.avatar_url), ('cover', old.cover_url, new.cover_url))
      as photos (kind, former, chosen)
    where former is distinct from chosen
  loop
    -- Each leaves a row in the album.
    perform private.limit_rate('photo', 60, '1 hour');
    execute format('update public.%I set deleted_at = now()
      where %I = $1 and kind = $2 and photo_url = $3 and deleted_at is null', tg_argv[0], tg_argv[1])
      using owner, photo.kind, photo.chosen;
    if photo.former is not null then
      execute format('insert into public.%I (%I, kind, photo_url) values ($1, $2, $3)', tg_argv[0], tg_argv[1])
        using owner, photo.kind, photo.former;
    end if;
  end loop;
  return null;
end $$;
create trigger sync_album after update of avatar_url, cover_url on profile_photos
  for each row execute function private.sync_album('profile_photo_history', 'account_id', 'account_id');


-- Devices that receive push messages, each for as long as the session lasts that registered it: a phone
-- whose person has signed out must not go on showing their messages.

create table devices (
  id uuid primary key,
  account_id uuid not null references accounts on delete cascade,
  session_id uuid not null default (auth.jwt() ->> 'session_id')::uuid references auth.sessions on delete cascade,
  platform text not null default 'ANDROID' check (platform in ('ANDROID', 'IOS', 'WEB')),
  model text check (length(model) <= 200),
  os_version text check (length(os_version) <= 200),
  app_version text check (length(app_version) <= 200),
  push_token text check (length(push_token) <= 500)
);
create index devices_of on devices (account_id);
create index devices_session on devices (session_id);
create unique index devices_push_token on devices (push_token);

-- A phone changes hands: whoever signs in on it takes its row. The old row has to be gone before the
-- upsert looks for it, since a rule may not update another's row. A session lives on one phone.
create function private.take_over_device() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.devices
  where id = new.id or push_token = new.push_token or session_id = new.session_id;
  return new;
end $$;
create trigger take_over before insert on devices for each row execute function private.take_over_device();

alter table devices enable row level security;
-- A session writes its own row alone: by that of another, a thief's pushes would outlive the thief's session.
create policy "own devices" on devices for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.session_stands())
    and session_id::text = (select auth.jwt()) ->> 'session_id');
grant insert (id, account_id, platform, model, os_version, app_version, push_token),
  update (id, account_id, platform, model, os_version, app_version, push_token) on devices to authenticated;


-- Following the authentication service. ------------------------------------------------------------------

create function private.copy_identity(account uuid) returns void
language sql security definer set search_path = '' as $$
  update public.accounts a
  set email = u.email, email_confirmed = u.email_confirmed_at is not null, phone = u.phone,
      has_password = u.has_password,
      -- A number confirmed later replaces the one that was only declared.
      declared_phone = coalesce(u.phone, a.declared_phone),
      -- A new address has just been proved.
      email_last_verified_at = case when a.email <> u.email and u.email_confirmed_at is not null then now()
        else coalesce(a.email_last_verified_at, u.email_confirmed_at) end,
      email_reverification_notified_at = case when a.email is not distinct from u.email then a.email_reverification_notified_at end
  from (
    select id, email, email_confirmed_at, coalesce(encrypted_password, '') <> '' as has_password,
           case when phone_confirmed_at is not null then '+' || ltrim(nullif(phone, ''), '+') end as phone
    from auth.users where id = account
  ) u
  where a.id = u.id
    and (a.email, a.phone, a.has_password, a.email_confirmed)
        is distinct from (u.email, u.phone, u.has_password, u.email_confirmed_at is not null)
$$;

create function private.sync_auth_user() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  said jsonb := new.raw_user_meta_data;
begin
  if tg_op = 'INSERT' then
    insert into public.accounts (id, declared_phone, terms_accepted_at)
    values (
      new.id,
      substring(said ->> 'declared_phone' from '^\+[1-9][0-9]{6,14}$'),
      case when said ->> 'terms_accepted' = 'true' then now() end);
    insert into public.account_settings (account_id) values (new.id);
  -- A lock is opened by a code, which must not go to an address that a thief has just put in. And whom staff have
  -- closed out keeps theirs, or could sign up with it anew.
  elsif (new.email = nullif(old.email_change, '') or new.phone = nullif(old.phone_change, ''))
    and not exists (
      select from public.accounts where id = new.id and status in ('ONBOARDING', 'ACTIVE', 'DELETION_REQUESTED'))
  then
    perform private.refuse('ERR-SUPPORT-001', 'ce compte n''est pas actif');
  end if;
  perform private.copy_identity(new.id);
  if tg_op = 'UPDATE' then
    perform private.notify(change.type, to_account => new.id)
    from (values
      ('ACCOUNT_EMAIL_CHANGED', new.email is distinct from old.email),
      ('ACCOUNT_PHONE_CHANGED', nullif(new.phone, '') is distinct from nullif(old.phone, '')),
      ('ACCOUNT_PASSWORD_CHANGED', new.encrypted_password is distinct from old.encrypted_password)
    ) change (type, happened)
    where happened and exists (select from public.accounts where id = new.id and status not in ('ONBOARDING', 'DELETED'));
  end if;
  return new;
end $$;
create trigger sync_auth_user
  after insert or update of email, email_confirmed_at, phone, phone_confirmed_at, encrypted_password on auth.users
  for each row execute function private.sync_auth_user();

-- Whoever finds an open phone could move its account to an address of theirs. The app asks for the password
-- before; this holds whatever calls the authentication service.
create function private.require_recent_sign_in() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.last_sign_in_at is null or new.last_sign_in_at < now() - interval '20 minutes'
    -- The service doesn't say which session asks, and an old one must not profit by its person's new sign-in. The app
    -- ends the others first. For a number, too: its code would open a new session, and that one may do the rest.
    or exists (select from auth.sessions where user_id = new.id and created_at < now() - interval '20 minutes')
  then
    perform private.refuse('ERR-IDENTITY-049', 'confirme de nouveau ton identité');
  end if;
  return new;
end $$;
create trigger require_recent_sign_in before update of email_change, phone_change on auth.users for each row
  when (nullif(new.email_change, '') is distinct from nullif(old.email_change, '') and new.email_change <> ''
    or nullif(new.phone_change, '') is distinct from nullif(old.phone_change, '') and new.phone_change <> '')
  execute function private.require_recent_sign_in();
-- With a password of theirs they could sign in anew. The service clears this column with a new password, and leaves it
-- where it only stores the same one in another form.
create trigger require_recent_sign_in_for_password before update of recovery_sent_at on auth.users for each row
  when (new.encrypted_password is distinct from old.encrypted_password and new.encrypted_password <> ''
    and new.last_sign_in_at is not null)
  execute function private.require_recent_sign_in();

-- A password is enough to add a phone, so a code by text message proves a new number and signs nobody in: whoever
-- had the password once would come back by it for good.
create function private.refuse_sign_in_by_text() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.forbid('nobody signs in by text message');
  return null;
end $$;
create trigger refuse_sign_in_by_text before update of phone_confirmed_at on auth.users for each row
  when (new.phone_confirmed_at <> old.phone_confirmed_at and new.phone = old.phone)
  execute function private.refuse_sign_in_by_text();
-- The service would also take such a code for that of a link in an e-mail. To refuse it would undo the note of when it
-- was sent, and with that the pause before the next.
create function private.drop_code_by_text() returns trigger
language plpgsql as $$
begin
  return null;
end $$;
create trigger drop_code_by_text before insert on auth.one_time_tokens for each row
  when (new.token_type = 'confirmation_token' and new.relates_to not like '%@%')
  execute function private.drop_code_by_text();

-- The service lets whoever has an open session link any Google account to it, and come back by that for good.
create function private.check_new_identity() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (
    select from auth.users
    where id = new.user_id and private.mailbox(email) = private.mailbox(new.identity_data ->> 'email'))
  then
    perform private.forbid('this is another person''s account');
  end if;
  return new;
end $$;
create trigger check_new_identity before insert on auth.identities for each row
  when (new.provider not in ('email', 'phone')) execute function private.check_new_identity();

-- The service finds a code for a number by the first account that asked for one, even long ago.
create function private.drop_begun_changes_of_others() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update auth.users set phone_change = '' where phone_change = new.phone_change and id <> new.id;
  return null;
end $$;
create trigger drop_begun_changes_of_others after update of phone_change on auth.users for each row
  when (new.phone_change <> '' and new.phone_change is distinct from old.phone_change)
  execute function private.drop_begun_changes_of_others();

-- A new password ends the changes of address that were begun before it: their codes could be asked for again.
create function private.drop_begun_changes() returns trigger
language plpgsql as $$
begin
  if new.email_change = old.email_change then
    new.email_change := '';
  end if;
  if new.phone_change = old.phone_change then
    new.phone_change := '';
  end if;
  return new;
end $$;
create trigger drop_begun_changes before update of encrypted_password on auth.users for each row
  when (new.encrypted_password is distinct from old.encrypted_password)
  execute function private.drop_begun_changes();

-- Whoever had the password once could have moved the account to their own address and linked their Google account to
-- it. A new password or address leaves only those with the account's own: its person comes in by a code sent there.
create function private.drop_other_identities() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from auth.identities
  where user_id = new.id and provider not in ('email', 'phone')
    and private.mailbox(email) is distinct from private.mailbox(new.email);
  -- A sign-in that was begun before could still be ended afterwards.
  delete from auth.flow_state where user_id = new.id;
  return null;
end $$;
create trigger drop_other_identities after update on auth.users for each row
  when ((new.email is distinct from old.email or new.encrypted_password is distinct from old.encrypted_password)
    and new.email <> '' and new.email_confirmed_at is not null)
  execute function private.drop_other_identities();

-- Anybody can sign up with another's address, and what they chose would wait there for its owner: the
-- password, the phone, the accepted terms. It stands only if the first code, sent with the sign-up itself,
-- is what confirms the address, or an operator does without any. Otherwise the owner gives all of it anew.
create function private.drop_early_claims() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.recovery_sent_at is null
    and coalesce(new.confirmation_sent_at, new.created_at) < new.created_at + interval '30 seconds'
    and new.encrypted_password <> '' and new.encrypted_password = old.encrypted_password
  then
    return new;
  end if;
  if new.encrypted_password = old.encrypted_password then
    new.encrypted_password := '';
  end if;
  update public.accounts set declared_phone = null, terms_accepted_at = null where id = new.id;
  return new;
end $$;
create trigger drop_early_claims before update of email_confirmed_at on auth.users for each row
  when (old.email_confirmed_at is null and new.email_confirmed_at is not null)
  execute function private.drop_early_claims();

-- What the person typed at their latest sign-up, told once the address is confirmed: the authentication
-- service keeps only the first.
create function declare_at_sign_up(p_declared_phone text, p_terms_accepted boolean) returns void
language sql security definer set search_path = '' as $$
  update public.accounts
  set declared_phone = coalesce(phone, substring(p_declared_phone from '^\+[1-9][0-9]{6,14}$'), declared_phone),
    terms_accepted_at = coalesce(terms_accepted_at, case when p_terms_accepted then now() end)
  where id = auth.uid() and status = 'ONBOARDING' and private.session_stands()
$$;

create function sync_account_identity() returns void
language sql security definer set search_path = '' as $$
  select private.copy_identity(auth.uid())
$$;

create function mark_password_set() returns void
language sql security definer set search_path = '' as $$
  select private.copy_identity(auth.uid())
$$;


-- Who may sign up. ----------------------------------------------------------------------------------------

create table blocked_email_domains (
  domain text primary key check (
    length(domain) <= 253 and domain ~ '^([a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?\.)+([a-z]{2,63}|xn--[a-z0-9-]{1,59})$'),
  is_active boolean not null default true,
  reason text check (length(reason) <= 200),
  updated_at timestamptz not null default now()
);
alter table blocked_email_domains enable row level security;
insert into blocked_email_domains (domain, reason)
select unnest(array['10minutemail.com', 'guerrillamail.com', 'mailinator.com', 'temp-mail.org', 'trashmail.com', 'yopmail.com']),
  'Boîte de réception temporaire';

-- Two addresses may lead to one mailbox: these providers ignore dots, and call one domain by two names.
create function private.mailbox(email text) returns text
language sql immutable parallel safe as $$
  select case
    when lower(email) ~ '@(gmail|googlemail)\.com$' then replace(split_part(lower(email), '@', 1), '.', '') || '@gmail.com'
    else lower(email)
  end
$$;
create unique index accounts_mailbox on accounts (private.mailbox(email)) where email_last_verified_at is not null;

-- The addresses and numbers of erased accounts, which no new account may have. Slow and salted, so that a
-- copy of the table does not give them away: phone numbers are few enough to try them all.
create table private.retired_identifiers (fingerprint text primary key);
create table private.fingerprint_salt as select extensions.gen_salt('bf', 8) as salt;

create function private.fingerprint(identifier text) returns text
language sql stable security definer set search_path = '' as $$
  select extensions.crypt(encode(sha256(convert_to(identifier, 'UTF8')), 'base64'), salt) from private.fingerprint_salt
$$;

create function private.is_retired(identifier text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.retired_identifiers where fingerprint = private.fingerprint(identifier))
$$;

-- Why this can't be an account's address; with its owner, where it is to take the place of another.
create function private.refusal_of(address text, owner uuid default null) returns text
language sql stable security definer set search_path = '' as $$
  select case
    when address like '%+%@%' then
      'ERR-SIGNUP-006: les adresses avec « + » ne sont pas acceptées'
    when exists (
      select from public.blocked_email_domains
      where is_active and (address like '%@' || domain or address like '%@%.' || domain)) then
      'ERR-SIGNUP-001: les boîtes de réception temporaires ne sont pas acceptées'
    when exists (
      select from public.accounts
      where private.mailbox(email) = private.mailbox(address) and email_last_verified_at is not null
        and id is distinct from owner) then
      'ERR-SIGNUP-007: cette boîte mail est déjà liée à un compte'
    when private.is_retired(private.mailbox(address)) then
      'ERR-SIGNUP-002: cet identifiant ne peut plus servir à un compte'
  end
$$;

-- Asked by the authentication service before it makes a user; only from here does a reason reach the app.
create function hook_before_user_created(event jsonb) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  refusal text := coalesce(
    -- By a phone number alone, the rules for addresses would be passed by, and anybody's phone would get texts.
    case when coalesce(event -> 'user' ->> 'email', '') = '' then
      'une adresse e-mail est requise' end,
    -- Anybody can name another audience, where the service would keep the address from its owner.
    case when event -> 'user' ->> 'aud' <> 'authenticated' then 'audience inconnue' end,
    private.refusal_of(lower(event -> 'user' ->> 'email')),
    case when private.is_retired(event -> 'user' -> 'user_metadata' ->> 'declared_phone') then
      'ERR-SIGNUP-002: cet identifiant ne peut plus servir à créer un compte' end);
begin
  if refusal is null then
    return '{}';
  end if;
  return jsonb_build_object('error', jsonb_build_object('http_code', 400, 'message', refusal));
end $$;
revoke execute on function hook_before_user_created from authenticated;
grant usage on schema public to supabase_auth_admin;
grant execute on function hook_before_user_created to supabase_auth_admin;

-- Tells the caller why their account can't move to this address. The trigger below holds whatever calls the
-- authentication service, but its words don't reach the app.
create function check_email_change(p_email text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  refusal text;
begin
  perform private.require_good_standing();
  perform private.limit_rate('email_change', 20, '1 hour');
  perform private.require_factor_of_staff(auth.uid());
  refusal := private.refusal_of(lower(p_email), auth.uid());
  if refusal is not null then
    raise exception '%', refusal;
  end if;
end $$;

-- Or whoever has an account could move it to an address with which nobody may sign up.
create function private.check_new_address() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  refusal constant text := private.refusal_of(lower(new.email_change), new.id);
begin
  if refusal is not null then
    raise exception '%', refusal;
  end if;
  perform private.require_factor_of_staff(new.id);
  return new;
end $$;
create trigger check_new_address before update of email_change on auth.users for each row
  when (new.email_change <> '' and new.email_change is distinct from old.email_change)
  execute function private.check_new_address();


-- Locks that a fresh one-time code opens. ----------------------------------------------------------------

-- A session's token names codes by text message and by e-mail alike, "otp". This table has those by text message.
create table private.phone_codes (
  account_id uuid not null references accounts on delete cascade,
  used_at timestamptz not null
);
create index phone_codes_of on private.phone_codes (account_id, used_at);

create function private.note_phone_code() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.phone_codes where account_id = new.id and used_at < new.phone_confirmed_at - interval '1 hour';
  insert into private.phone_codes values (new.id, new.phone_confirmed_at);
  return null;
end $$;
create trigger note_phone_code after update of phone_confirmed_at on auth.users for each row
  when (new.phone_confirmed_at is distinct from old.phone_confirmed_at and new.phone_confirmed_at is not null)
  execute function private.note_phone_code();

-- What the app opens for the caller depends on this. All that a locked account may read.
create function get_account_status() returns table (status text, has_profile boolean)
language sql stable security definer set search_path = '' as $$
  select a.status, exists (select from public.profiles where account_id = a.id)
  from public.accounts a where a.id = auth.uid()
$$;

-- Has this session proved since then that it reads the account's e-mails? The token says how and when it did.
-- A code by text message does not count: a password is enough to add a phone.
create function private.has_entered_email_code(since timestamptz) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from jsonb_array_elements(coalesce(auth.jwt() -> 'amr', '[]')) entry
    where entry ->> 'method' = 'otp'
      and to_timestamp((entry ->> 'timestamp')::bigint) >= date_trunc('second', since)
      and not exists (
        select from private.phone_codes
        where account_id = auth.uid()
          and abs(extract(epoch from used_at) - (entry ->> 'timestamp')::bigint) <= 15))
$$;

-- A code from before the lock opens nothing.
create function private.unlock(lock text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked_at timestamptz := (
    select status_changed_at from public.accounts where id = auth.uid() and status = lock);
begin
  if not private.has_entered_email_code(greatest(locked_at, now() - interval '15 minutes')) then
    perform private.refuse('ERR-IDENTITY-049', 'entre d''abord le code reçu par e-mail');
  end if;
  update public.accounts a
  set status = case
    when deletion_requested_at is not null then 'DELETION_REQUESTED'
    when exists (select from public.profiles where account_id = a.id) then 'ACTIVE'
    else 'ONBOARDING' end
  where id = auth.uid() and status = lock;
end $$;

-- Before a sign-out that forgets the device: the next sign-in then has to prove the address, too.
create function request_device_reverification() returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- A second call after a lost response finds the lock set.
  if not exists (select from public.accounts where id = auth.uid() and status = 'DEVICE_REVERIFICATION_REQUIRED') then
    perform private.require_good_standing();
    update public.accounts set status = 'DEVICE_REVERIFICATION_REQUIRED' where id = auth.uid();
  end if;
end $$;

create function confirm_device_reverification() returns void
language sql security definer set search_path = '' as $$
  select private.unlock('DEVICE_REVERIFICATION_REQUIRED')
$$;

create function confirm_email_liveness() returns void
language sql security definer set search_path = '' as $$
  select private.unlock('EMAIL_UNVERIFIED_LOCKED');
  update public.accounts
  set email_last_verified_at = now(), email_reverification_notified_at = null
  where id = auth.uid();
$$;


-- Onboarding. --------------------------------------------------------------------------------------------

-- A second call after a lost response finds the profile made and succeeds. The only unique violation that
-- may leave here is that of the handle: the app reads every other one as "handle taken", too.
create function complete_onboarding_profile(
  p_handle text,
  p_display_name text,
  p_gender text,
  p_follow_code text default null,
  p_age_confirmed boolean default false,
  p_terms_accepted boolean default false,
  p_declared_phone text default null,
  p_language text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  account public.accounts;
begin
  select * into account from public.accounts where id = auth.uid() for no key update;
  if account.id is null then
    perform private.refuse('ERR-IDENTITY-049', 'connecte-toi d''abord');
  end if;
  if exists (select from public.profiles where account_id = account.id) then
    return;
  end if;
  if account.status <> 'ONBOARDING' then
    perform private.refuse('ERR-SUPPORT-001', 'ce compte n''est pas actif');
  elsif p_age_confirmed is not true then
    perform private.refuse('ERR-IDENTITY-043', 'confirme que tu as 18 ans ou plus');
  elsif account.terms_accepted_at is null and p_terms_accepted is not true then
    perform private.refuse('ERR-IDENTITY-042', 'accepte la politique de confidentialité');
  elsif account.declared_phone is null and coalesce(p_declared_phone, '') !~ '^\+[1-9][0-9]{6,14}$' then
    perform private.refuse('ERR-SIGNUP-003', 'un numéro de téléphone valide est requis');
  elsif private.is_retired(coalesce(account.declared_phone, p_declared_phone)) then
    perform private.refuse('ERR-SIGNUP-002', 'ce numéro ne peut plus servir à créer un compte');
  elsif coalesce(p_gender, '') not in ('MALE', 'FEMALE') then
    perform private.refuse('ERR-IDENTITY-017', 'choisis ton genre pour continuer');
  end if;

  insert into public.profiles (account_id, handle, display_name)
  values (account.id, coalesce(lower(p_handle), ''), p_display_name);
  update public.accounts
  set status = 'ACTIVE',
      gender = p_gender,
      age_confirmed_at = now(),
      terms_accepted_at = coalesce(terms_accepted_at, now()),
      declared_phone = coalesce(declared_phone, p_declared_phone)
  where id = account.id;
  update public.account_settings set language = p_language
  where account_id = account.id and language is null and p_language in ('fr', 'en');
  if p_follow_code is not null then
    perform private.follow_by_code(account.id, p_follow_code);
  end if;
end $$;


-- What others may know of an account. --------------------------------------------------------------------

create function get_accounts_author_info_batch(p_account_ids uuid[])
returns table (id uuid, status text, subscription_tier text)
-- As many as a screen shows: taken for a thousand, they would be joined by reading all profiles.
language sql stable security definer rows 20 set search_path = '' as $$
  select id, case when private.is_around(status) then 'ACTIVE' else status end, subscription_tier
  from public.accounts where id = any (p_account_ids)
$$;

create function is_profile_premium(p_account_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.accounts
    where id = p_account_id and subscription_tier = 'PREMIUM' and private.is_around(status))
$$;

create function private.is_deleted(account uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.accounts where id = account and status = 'DELETED')
$$;

create function get_profile_details(p_account_id uuid) returns table (bio text, city text, country text)
language sql stable security definer set search_path = '' as $$
  select p.bio, p.city, p.country from public.profiles p
  where p.account_id = p_account_id
    and not private.is_blocked(p_account_id, auth.uid()) and not private.is_deleted(p_account_id)
$$;

-- May the caller see a photo that its owner shows to `visibility`? Nobody sees those of who blocked them,
-- or of who has deleted their account.
create function private.sees_photos_of(account uuid, visibility text) returns boolean
language sql stable as $$
  select account = auth.uid()
    or (not private.is_blocked(account, auth.uid()) and not private.is_deleted(account)
        and (coalesce(visibility, 'MEMBERS') = 'MEMBERS' or private.are_friends(account, auth.uid())))
    or private.is_staff('PERM-MODERATION')
$$;

create function get_account_photos(p_account_id uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'avatar_url', case when private.sees_photos_of(p.account_id, s.avatar_visibility) then p.avatar_url end,
    'cover_url', case when private.sees_photos_of(p.account_id, s.cover_visibility) then p.cover_url end)
  from public.profile_photos p left join public.account_settings s using (account_id)
  where p.account_id = p_account_id
$$;

create function get_account_photos_batch(p_account_ids uuid[]) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_object_agg(p.account_id, jsonb_build_object(
    'avatar_url', case when private.sees_photos_of(p.account_id, s.avatar_visibility) then p.avatar_url end)), '{}')
  from public.profile_photos p left join public.account_settings s using (account_id)
  where p.account_id = any (p_account_ids)
$$;

-- Whoever may not see the current photo of a kind sees none of the former ones either.
create function get_account_photo_history(p_account_id uuid)
returns table (id uuid, kind text, photo_url text, created_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select h.id, h.kind, h.photo_url, h.created_at
  from public.profile_photo_history h left join public.account_settings s using (account_id)
  where h.account_id = p_account_id and h.deleted_at is null and h.hidden_at is null
    and private.sees_photos_of(p_account_id, case h.kind when 'avatar' then s.avatar_visibility else s.cover_visibility end)
  order by h.created_at desc, h.id
$$;


alter publication supabase_realtime add table accounts, profile_photos;
