-- Staff: roles, what each may do, and who holds them.

create table admin_roles (
  code text primary key,
  name text not null
);
create table role_permissions (
  role_code text references admin_roles on delete cascade,
  permission_code text,
  primary key (role_code, permission_code)
);
create table admin_role_assignments (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  role_code text not null references admin_roles,
  granted_by uuid,
  granted_at timestamptz not null default now(),
  expires_at timestamptz,
  unique (account_id, role_code)
);
alter table admin_roles enable row level security;
alter table role_permissions enable row level security;
alter table admin_role_assignments enable row level security;
create policy "staff" on admin_roles for select to authenticated using ((select private.is_staff()));
create policy "staff" on role_permissions for select to authenticated using ((select private.is_staff()));
-- One's own before the second factor: it decides whether the console asks for one.
create policy "own roles, and staff" on admin_role_assignments for select to authenticated
  using (account_id = (select auth.uid()) or (select private.is_staff()));

insert into admin_roles (code, name) values
  ('SUPER_ADMIN', 'Super admin'),
  ('MODERATION_LEAD', 'Responsable modération'),
  ('MODERATOR', 'Modérateur·rice'),
  ('SUPPORT', 'Support');

insert into role_permissions (role_code, permission_code)
select role, permission
from (values
  -- The roles themselves.
  ('PERM-299', '{}'::text[]),
  -- Finding accounts and Pages, and seeing what matters about them.
  ('PERM-PEOPLE', '{MODERATION_LEAD,MODERATOR,SUPPORT}'),
  -- Cases, and what follows from them: warnings, removals, suspensions.
  ('PERM-MODERATION', '{MODERATION_LEAD,MODERATOR}'),
  ('PERM-APPEALS', '{MODERATION_LEAD}'),
  ('PERM-IDENTITY', '{MODERATION_LEAD}'),
  ('PERM-INGREDIENTS', '{MODERATION_LEAD,MODERATOR}'),
  ('PERM-SUPPORT', '{MODERATION_LEAD,SUPPORT}'),
  -- Plans given by hand, gifts, prices, limits and what was paid.
  ('PERM-PRICING', '{}'),
  -- Messages to many.
  ('PERM-BROADCASTS', '{}'),
  -- Who gets in, the audit log, health, versions and settings.
  ('PERM-PLATFORM', '{}'),
  -- Models, prompts, the feed's order, image moderation and brands.
  ('PERM-AI', '{}')
) as permissions (permission, roles), unnest(array['SUPER_ADMIN'] || roles) as role;


-- Giving and taking roles ---------------------------------------------------------------------------------

grant insert (account_id, role_code, granted_by), delete on admin_role_assignments to authenticated;
create policy "give" on admin_role_assignments for insert to authenticated
  with check ((select private.is_staff('PERM-299')));
create policy "take" on admin_role_assignments for delete to authenticated
  using ((select private.is_staff('PERM-299')));

-- Could somebody still give and take roles without these? Who is leaving can't for long.
create function private.has_role_manager(besides uuid[]) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  -- Whoever asks waits for the others who do: two could otherwise remove the last two.
  perform pg_advisory_xact_lock(hashtext('admin_role_assignments'));
  return exists (
    select from public.admin_role_assignments a join public.role_permissions p using (role_code)
      join public.accounts c on c.id = a.account_id
    where p.permission_code = 'PERM-299' and a.id <> all (besides) and (a.expires_at is null or a.expires_at > now())
      and c.status = 'ACTIVE');
end $$;

create function private.guard_role_change() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- The platform's own work: the first role, and accounts that are erased.
  if auth.uid() is null then
    return coalesce(new, old);
  end if;
  if tg_op = 'INSERT' then
    if not exists (select from public.accounts where id = new.account_id and status = 'ACTIVE')
      or not exists (select from public.admin_roles where code = new.role_code)
    then
      perform private.refuse('ERR-MOD-031', 'compte ou rôle introuvable');
    end if;
    -- One that has run out would stand in the way.
    delete from public.admin_role_assignments
    where account_id = new.account_id and role_code = new.role_code and expires_at <= now();
    new.granted_by := auth.uid();
    perform private.record_action('role.assign', 'account', new.account_id::text,
      jsonb_build_object('role', new.role_code));
    return new;
  end if;
  if not private.has_role_manager(array[old.id]) then
    perform private.refuse('ERR-ADMIN-072', 'il faut que quelqu''un puisse encore gérer les rôles');
  end if;
  perform private.record_action('role.revoke', 'account', old.account_id::text,
    jsonb_build_object('role', old.role_code));
  return old;
end $$;
create trigger guard_role_change before insert or delete on admin_role_assignments
  for each row execute function private.guard_role_change();


-- The second factor ----------------------------------------------------------------------------------------

-- An open session is enough to set up an authenticator, so one counts for staff only once it stands here.
create table private.staff_factors (
  factor_id uuid primary key,
  recorded_at timestamptz not null default now()
);

-- From an authenticator on, only who has it changes the password: whoever stole one could so keep the account for good.
-- Only the console has anybody set one up, under a name that it gets here once the address has been proved.
create table private.factor_names (
  account_id uuid primary key references accounts on delete cascade,
  name text not null,
  given_at timestamptz not null default now()
);

create function begin_admin_mfa_enrollment() returns text
language plpgsql security definer set search_path = '' as $$
declare
  given text := 'Dedevav admin ' || gen_random_uuid();
begin
  if not private.has_role(auth.uid()) or not private.in_good_standing() then
    perform private.refuse('ERR-ADMIN-070', 'réservé à l''équipe');
  elsif not private.has_entered_email_code(now() - interval '15 minutes') then
    perform private.refuse('ERR-ADMIN-073', 'recommence par le code envoyé par e-mail');
  end if;
  insert into private.factor_names (account_id, name) values (auth.uid(), given)
  on conflict (account_id) do update set name = excluded.name, given_at = now();
  return given;
end $$;

create function private.check_new_factor() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not private.has_role(new.user_id) then
    perform private.refuse('ERR-ADMIN-070', 'réservé à l''équipe');
  end if;
  delete from private.factor_names
  where account_id = new.user_id and name = new.friendly_name and given_at > now() - interval '15 minutes';
  if not found then
    perform private.refuse('ERR-ADMIN-073', 'recommence par le code envoyé par e-mail');
  end if;
  return new;
end $$;
-- The authentication service adds each as unverified.
create trigger check_new_factor before insert on auth.mfa_factors for each row
  when (new.status = 'unverified') execute function private.check_new_factor();

-- That proof is worth nothing at an address to which a thief has moved the account: staff first set up their
-- authenticator, and from then on the authentication service asks for it.
create function private.require_factor_of_staff(account uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if private.has_role(account)
    and not exists (select from auth.mfa_factors where user_id = account and status = 'verified')
  then
    perform private.refuse('ERR-ADMIN-074', 'configure d''abord ton application d''authentification dans la console');
  end if;
end $$;

-- Nor does a change that was begun before the role end after it.
create function private.drop_begun_changes_of_staff() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update auth.users set email_change = '', phone_change = '' where id = new.account_id;
  delete from auth.one_time_tokens where user_id = new.account_id;
  return null;
end $$;
create trigger drop_begun_changes_of_staff after insert on admin_role_assignments
  for each row execute function private.drop_begun_changes_of_staff();

-- Accepts the caller's new authenticator, if this session began with a code sent by e-mail just before.
create function record_admin_mfa_enrollment(p_factor_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.has_role(auth.uid()) or not private.in_good_standing() or not exists (
    select from auth.mfa_factors
    where id = p_factor_id and user_id = auth.uid() and factor_type = 'totp' and status = 'verified')
  then
    perform private.refuse('ERR-ADMIN-070', 'réservé à l''équipe');
  end if;
  if exists (select from private.staff_factors where factor_id = p_factor_id) then
    return;
  end if;
  if not private.has_entered_email_code(now() - interval '15 minutes') then
    perform private.refuse('ERR-ADMIN-073', 'recommence par le code envoyé par e-mail');
  end if;
  insert into private.staff_factors (factor_id) values (p_factor_id);
  perform private.notify('ADMIN_MFA_ENROLLED', to_account => auth.uid());
  -- Whoever took the account over reads the app's notifications, too.
  perform private.queue_email(auth.uid(),
    'Nouvelle application d''authentification',
    E'Bonjour,\n\nUne application d''authentification vient d''être acceptée pour ton accès à la console d''administration. Si ce n''est pas toi, contacte immédiatement l''équipe.',
    'New authenticator app',
    E'Hello,\n\nAn authenticator app has just been accepted for your access to the admin console. If this wasn''t you, contact the team immediately.',
    urgent => true);
  perform private.record_action('staff_factor.accept', 'account', auth.uid()::text);
end $$;


-- The audit log --------------------------------------------------------------------------------------------

create table private.audit_log (
  id uuid primary key default gen_random_uuid(),
  occurred_at timestamptz not null unique,
  actor_account_id uuid,
  action text not null,
  target_type text,
  target_id text,
  details jsonb
);

create function get_audit_logs(p_limit integer default 50, p_before timestamptz default null)
returns table (
  id uuid, action text, actor_account_id uuid, target_type text, target_id text, occurred_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PLATFORM');
  return query
  select l.id, l.action, l.actor_account_id, l.target_type, l.target_id, l.occurred_at from private.audit_log l
  where p_before is null or l.occurred_at < p_before
  order by l.occurred_at desc limit least(greatest(p_limit, 1), 100);
end $$;
