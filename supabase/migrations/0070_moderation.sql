-- Reports that members send; cases are opened from them.

create table reports (
  id uuid primary key default gen_random_uuid(),
  reporter_account_id uuid not null references accounts on delete cascade,
  target_type text not null check (target_type in ('post', 'comment', 'account', 'page', 'product', 'review')),
  target_id uuid not null,
  reason_code text not null
    check (reason_code in ('SPAM', 'DANGEROUS_PRODUCT', 'HARASSMENT', 'IMPERSONATION', 'SCAM', 'OTHER')),
  comment text check (char_length(comment) <= 1000),
  created_at timestamptz not null default now()
);
create index reports_about on reports (target_type, target_id, reporter_account_id);

-- Reporting the same thing again, for the same reason, changes nothing.
create function private.check_report() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_caller(new.reporter_account_id, null) and exists (
    select from public.reports r
    where r.reporter_account_id = new.reporter_account_id and r.target_type = new.target_type
      and r.target_id = new.target_id and r.reason_code = new.reason_code
      and r.created_at > now() - interval '1 day')
  then
    return null;
  end if;
  perform private.limit_rate('report', 30, '1 hour');
  return new;
end $$;
create trigger check_report before insert on reports for each row execute function private.check_report();

alter table reports enable row level security;
create policy "own reports" on reports for insert to authenticated
  with check (private.is_caller(reporter_account_id, null));
create policy "staff" on reports for select to authenticated using ((select private.is_staff()));
grant insert (reporter_account_id, target_type, target_id, reason_code) on reports to authenticated;
