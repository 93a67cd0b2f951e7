-- Ten wrong passwords in a row close an account to password sign-in for a quarter of an hour. Codes by
-- e-mail still work, so nobody can lock a person out for good.

create table private.sign_in_attempts (
  account_id uuid primary key references auth.users on delete cascade,
  wrong integer not null,
  last_at timestamptz not null
);

-- Whoever has come in, by a code or otherwise, may use the password again at once.
create function private.forget_wrong_passwords() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from private.sign_in_attempts where account_id = new.id;
  return null;
end $$;
-- The service writes the same time again when a session is renewed.
create trigger forget_wrong_passwords after update of last_sign_in_at on auth.users for each row
  when (new.last_sign_in_at is distinct from old.last_sign_in_at)
  execute function private.forget_wrong_passwords();

-- Asked by the authentication service at each password, right or wrong.
create function hook_password_verification_attempt(event jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  account uuid := (event ->> 'user_id')::uuid;
  before integer;
begin
  -- Takes the row, so that many guesses at once are counted one after the other.
  insert into private.sign_in_attempts values (account, 0, now()) on conflict do nothing;
  select case when last_at > now() - interval '15 minutes' then wrong else 0 end into before
  from private.sign_in_attempts where account_id = account for update;
  if before >= 10 then
    return jsonb_build_object('decision', 'reject', 'message', 'ERR-AUTH-020: too many attempts');
  end if;
  if (event ->> 'valid')::boolean then
    delete from private.sign_in_attempts where account_id = account;
  else
    update private.sign_in_attempts set wrong = before + 1, last_at = now() where account_id = account;
  end if;
  return '{"decision": "continue"}';
end $$;
revoke execute on function hook_password_verification_attempt from public, anon, authenticated;
grant execute on function hook_password_verification_attempt to supabase_auth_admin;

-- Asked at each code of an authenticator. An error, and no refusal: that would end the sessions of its owner, too.
create function hook_mfa_verification_attempt(event jsonb) returns jsonb
language sql security definer set search_path = '' as $$
  select case when private.count_use('authenticator', '1 hour', (event ->> 'user_id')::uuid) > 10
    then '{"error": {"http_code": 429, "message": "ERR-AUTH-020: too many attempts"}}'::jsonb
    else '{"decision": "continue"}' end
$$;
revoke execute on function hook_mfa_verification_attempt from public, anon, authenticated;
grant execute on function hook_mfa_verification_attempt to supabase_auth_admin;
