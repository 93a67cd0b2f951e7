-- What staff see first. Counted in one call, each figure from an index that holds no more than it needs.

create index accounts_kept on accounts (id) where status <> 'DELETED';
create index pages_by_verification on pages (verification_status) where deleted_at is null;
create index ai_appeals_waiting on ai_appeals (status) where status = 'PENDING';
create index ai_appeals_by_week on ai_appeals (created_at, status, outcome);
create index identity_verification_requests_waiting on identity_verification_requests (status)
  where status in ('PENDING', 'REVIEW');

create function get_admin_dashboard_counts()
returns table (
  accounts bigint, verified_pages bigint, pending_pages bigint, open_reports bigint,
  appeals_pending bigint, verification_pending bigint,
  -- Of the appeals that came since Monday.
  week_appeals bigint, week_appeals_pending bigint, week_appeals_accepted bigint, week_appeals_rejected bigint
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select
    (select count(*) from public.accounts where status <> 'DELETED'),
    (select count(*) from public.pages where verification_status = 'VERIFIED' and deleted_at is null),
    (select count(*) from public.pages where verification_status = 'PENDING' and deleted_at is null),
    (select count(*) from public.moderation_cases where status = 'OPEN'),
    (select count(*) from public.ai_appeals where status = 'PENDING'),
    (select count(*) from public.identity_verification_requests where status in ('PENDING', 'REVIEW')),
    count(*),
    count(*) filter (where status = 'PENDING'),
    count(*) filter (where status = 'RESOLVED' and outcome = 'ACCEPTED'),
    count(*) filter (where status = 'RESOLVED' and outcome = 'REJECTED')
  from public.ai_appeals where created_at >= date_trunc('week', now());
end $$;
