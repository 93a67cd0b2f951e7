-- E-mails of the platform, codes apart, which the authentication service sends itself. They wait here until
-- they are sent, so that a day's limit delays them.

create table private.emails (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  subject text not null,
  -- Plain text.
  body text not null,
  created_at timestamptz not null default now(),
  sent_at timestamptz
);
create index emails_waiting on private.emails (created_at) where sent_at is null;

-- Writes to this person in their language; false when they have no confirmed address.
create function private.queue_email(account uuid, subject_fr text, body_fr text, subject_en text, body_en text)
returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.emails (account_id, subject, body)
  select u.id,
    case when s.language = 'en' then subject_en else subject_fr end,
    case when s.language = 'en' then body_en else body_fr end
  from auth.users u left join public.account_settings s on s.account_id = u.id
  where u.id = account and u.email <> '' and u.email_confirmed_at is not null;
  return found;
end $$;
revoke execute on function private.queue_email from anon, authenticated;
