-- Reports that members send, what staff decide on them, and what follows for those concerned.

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
create policy "moderators" on reports for select to authenticated
  using ((select private.is_staff('PERM-MODERATION')));
grant insert (reporter_account_id, target_type, target_id, reason_code) on reports to authenticated;
-- Who reported is for nobody to read: staff are members, too, and may be the ones who were reported.
revoke select on reports from authenticated;
grant select (id, target_type, target_id, reason_code, comment, created_at) on reports to authenticated;


-- Decisions ------------------------------------------------------------------------------------------------

-- What staff look into: one case per post, account or other thing, whoever reported it.
create table moderation_cases (
  id uuid primary key default gen_random_uuid(),
  target_type text not null
    check (target_type in ('post', 'comment', 'product', 'account', 'page', 'review', 'image_scan')),
  target_id uuid not null,
  -- Whom it concerns: the author of the content, or the account or Page itself. Authors who delete their
  -- content stay known by this.
  account_id uuid references accounts on delete set null,
  page_id uuid references pages on delete set null,
  report_count integer not null default 0,
  -- The urgent ones come first.
  priority integer not null default 0,
  status text not null default 'OPEN' check (status in ('OPEN', 'RESOLVED', 'DISMISSED')),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (target_type, target_id)
);
create index moderation_cases_open on moderation_cases (updated_at) where status = 'OPEN';
create trigger touch before update on moderation_cases for each row execute function private.touch();
alter table moderation_cases enable row level security;
create policy "staff" on moderation_cases for select to authenticated
  using ((select private.is_staff('PERM-MODERATION')));

-- When each of the staff last looked at the queue: what changed since is news to them.
create table admin_moderation_queue_views (
  account_id uuid primary key references accounts on delete cascade,
  last_seen_at timestamptz not null default now()
);
-- A device whose clock is fast would hide the cases to come.
create function private.clamp_queue_view() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.last_seen_at := least(new.last_seen_at, now());
  return new;
end $$;
create trigger clamp_queue_view before insert or update on admin_moderation_queue_views
  for each row execute function private.clamp_queue_view();
alter table admin_moderation_queue_views enable row level security;
create policy "own view, as staff" on admin_moderation_queue_views for all to authenticated
  using (account_id = (select auth.uid()) and (select private.is_staff('PERM-MODERATION')))
  with check (account_id = (select auth.uid()) and (select private.is_staff('PERM-MODERATION')));
grant insert, update on admin_moderation_queue_views to authenticated;

alter publication supabase_realtime add table moderation_cases, admin_moderation_queue_views;

-- Who answers for a thing that was reported: no row when it is not there (any more).
create function private.who_answers_for(target_type text, target_id uuid)
returns table (account_id uuid, page_id uuid)
language sql stable security definer set search_path = '' as $$
  select author_account_id, author_page_id from public.posts where target_type = 'post' and id = target_id
  union all
  select author_account_id, author_page_id from public.comments where target_type = 'comment' and id = target_id
  union all
  select null, page_id from public.products where target_type = 'product' and id = target_id
  union all
  select account_id, author_page_id from public.reviews where target_type = 'review' and id = target_id
  union all
  select id, null from public.accounts where target_type = 'account' and id = target_id
  union all
  select null, id from public.pages where target_type = 'page' and id = target_id
  union all
  -- Whoever sends a picture for a post or message doesn't say yet for whom: a Page answers for those that it was the
  -- first to show. For one that was sent for a Page whose row is gone since, nobody does.
  select case when sender.page_id is null then u.account_id end, page.id
  from public.image_moderation_scans s
    left join private.uploads u on u.url = s.url
    cross join lateral (select coalesce(u.page_id, (
      select shown.page_id from (
        select p.author_page_id as page_id, p.created_at
        from public.post_media m join public.posts p on p.id = m.post_id where m.url = s.url
        union all
        select sender_page_id, created_at from public.messages where attachment_url = s.url) shown
      order by shown.created_at limit 1)) as page_id) sender
    left join public.pages page on page.id = sender.page_id
  where target_type = 'image_scan' and s.id = target_id
$$;

-- The case about this thing, opened if there is none yet; none about what does not exist.
create function private.open_case(target_type text, target_id uuid, status text default 'OPEN') returns moderation_cases
language plpgsql security definer set search_path = '' as $$
declare
  found_case public.moderation_cases;
begin
  insert into public.moderation_cases as c (target_type, target_id, account_id, page_id, status)
  select open_case.target_type, open_case.target_id, w.account_id, w.page_id, open_case.status
  from private.who_answers_for(open_case.target_type, open_case.target_id) w
  on conflict on constraint moderation_cases_target_type_target_id_key do nothing;
  select * into found_case from public.moderation_cases c
  where c.target_type = open_case.target_type and c.target_id = open_case.target_id;
  if found_case.id is null then
    perform private.refuse('ERR-MOD-031', 'introuvable');
  end if;
  return found_case;
end $$;
revoke execute on function private.open_case from anon, authenticated;

create table moderation_decisions (
  id uuid primary key default gen_random_uuid(),
  case_id uuid not null references moderation_cases,
  -- Whom it concerns, as in the case. A dismissed report concerns nobody.
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  action text check (action in ('DISMISS', 'WARN', 'REMOVE_CONTENT', 'SUSPEND', 'DELETE')),
  policy_code text,
  rationale text check (char_length(rationale) <= 2000),
  severity text check (severity in ('LOW', 'MEDIUM', 'HIGH')),
  duration_days integer check (duration_days between 1 and 9999),
  created_at timestamptz not null default now(),
  -- When what it removed was shown again, after an appeal.
  restored_at timestamptz,
  check (num_nonnulls(account_id, page_id) = case action when 'DISMISS' then 0 else 1 end),
  check (severity is null or action = 'WARN'),
  check (restored_at is null or action = 'REMOVE_CONTENT'),
  check (duration_days is null or action = 'SUSPEND')
);
create index moderation_decisions_of_case on moderation_decisions (case_id, created_at desc);
create index moderation_decisions_of_account on moderation_decisions (account_id, created_at desc);
create index moderation_decisions_of_page on moderation_decisions (page_id, created_at desc);

-- A report opens the case, also one that was closed before, unless what it is about has been taken away. Its
-- priority is how many people have reported since the last decision, and one more where health or money is at risk.
create function private.follow_report() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  about constant uuid := (private.open_case(new.target_type, new.target_id)).id;
begin
  -- Two reports at once are counted one after the other.
  perform from public.moderation_cases where id = about for update;
  update public.moderation_cases c
  set (report_count, priority) = (
    select count(*),
      count(distinct r.reporter_account_id) filter (where r.created_at > last.decided_at)
        + coalesce(max(1) filter (where r.created_at > last.decided_at and r.reason_code in ('DANGEROUS_PRODUCT', 'SCAM')), 0)
    from public.reports r, (
      select coalesce(max(created_at), '-infinity') as decided_at from public.moderation_decisions where case_id = about) last
    where r.target_type = c.target_type and r.target_id = c.target_id)
  where id = about;
  update public.moderation_cases set status = 'OPEN', created_at = now()
  where id = about and status <> 'OPEN' and not exists (
    select from public.moderation_decisions where case_id = about and action in ('REMOVE_CONTENT', 'DELETE') and restored_at is null);
  return null;
end $$;
create trigger follow_report after insert on reports for each row execute function private.follow_report();

create function private.follow_image_scan() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  about constant uuid := (private.open_case('image_scan', new.id)).id;
begin
  update public.moderation_cases set priority = case new.signal when 'VIOLATION' then 3 else 2 end where id = about;
  return null;
end $$;
create trigger follow_image_scan after insert on image_moderation_scans
  for each row when (new.signal in ('SENSITIVE', 'VIOLATION')) execute function private.follow_image_scan();

-- Open to suspended people, and to the whole team of a Page: they have to know why, and may appeal. A deleted
-- Page has no team any more, but still its owner.
create function private.concerns_caller(account uuid, page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select account = auth.uid() or private.is_member(page)
    or exists (select from public.pages where id = page and owner_account_id = auth.uid())
$$;

alter table moderation_decisions enable row level security;
create policy "those concerned, and staff" on moderation_decisions for select to authenticated
  using ((select private.is_staff('PERM-MODERATION')) or private.concerns_caller(account_id, page_id));

create function private.tell_decision() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify(
    case new.action when 'WARN' then 'WARNING' else 'CONTENT_REMOVED' end,
    -- Nobody acts as a deleted Page: its owner hears of it.
    to_account => case new.action
      when 'DELETE' then (select owner_account_id from public.pages where id = new.page_id)
      else new.account_id end,
    to_page => case when new.action <> 'DELETE' then new.page_id end,
    target_type => 'moderation_decision', target_id => new.id::text);
  return null;
end $$;
-- Whoever is suspended, or deleted themselves, sees nothing but the screen that says so.
create trigger tell_decision after insert on moderation_decisions
  for each row when (new.action in ('WARN', 'REMOVE_CONTENT') or (new.action = 'DELETE' and new.page_id is not null)) execute function private.tell_decision();

-- Removed content is hidden from its author, too: this is where they see what it was.
create function get_removal_context_batch(p_decision_ids uuid[])
returns table (decision_id uuid, content_type text, body_preview text, content_created_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select d.id, c.target_type, left(coalesce(post.body, comment.body, review.body, product.name, page.name), 500),
    coalesce(post.created_at, comment.created_at, review.created_at, product.created_at, page.created_at)
  from public.moderation_decisions d
    join public.moderation_cases c on c.id = d.case_id
    left join public.posts post on c.target_type = 'post' and post.id = c.target_id
    left join public.comments comment on c.target_type = 'comment' and comment.id = c.target_id
    left join public.reviews review on c.target_type = 'review' and review.id = c.target_id
    left join public.products product on c.target_type = 'product' and product.id = c.target_id
    left join public.pages page on c.target_type = 'page' and page.id = c.target_id
  where d.id = any (p_decision_ids) and d.action in ('REMOVE_CONTENT', 'DELETE')
    and c.target_type in ('post', 'comment', 'review', 'product', 'page')
    and private.concerns_caller(d.account_id, d.page_id)
$$;


-- Sanctions ------------------------------------------------------------------------------------------------

create table sanctions (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  type text not null,
  points integer not null default 0,
  starts_at timestamptz not null default now(),
  -- Null for one without end.
  ends_at timestamptz,
  -- In force until then.
  lifted_at timestamptz,
  decision_id uuid references moderation_decisions on delete set null,
  created_at timestamptz not null default now(),
  -- What the account or Page returns to after a suspension.
  status_before text,
  check (num_nonnulls(account_id, page_id) = 1)
);
create index sanctions_of_account on sanctions (account_id, created_at desc);
create index sanctions_of_page on sanctions (page_id, created_at desc);
create unique index sanctions_one_suspension on sanctions (coalesce(account_id, page_id))
  where type = 'SUSPEND' and lifted_at is null;

alter table sanctions enable row level security;
create policy "those concerned, and staff" on sanctions for select to authenticated
  using ((select private.is_staff('PERM-PEOPLE')) or private.concerns_caller(account_id, page_id));

create function private.begin_suspension() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select status into new.status_before from public.accounts
  where id = new.account_id and private.is_around(status) for no key update;
  if found then
    update public.accounts set status = 'SUSPENDED' where id = new.account_id;
  end if;
  if new.page_id is not null then
    select verification_status into new.status_before from public.pages
    where id = new.page_id and verification_status <> 'SUSPENDED' for no key update;
    update public.pages set verification_status = 'SUSPENDED' where id = new.page_id;
  end if;
  return new;
end $$;
create trigger begin_suspension before insert on sanctions
  for each row when (new.type = 'SUSPEND' and new.lifted_at is null) execute function private.begin_suspension();

create function private.end_suspension() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Whoever was banned or deleted in the meantime stays so.
  update public.accounts set status = coalesce(new.status_before, 'ACTIVE')
  where id = new.account_id and status = 'SUSPENDED';
  update public.pages set verification_status = coalesce(new.status_before, 'UNVERIFIED')
  where id = new.page_id and verification_status = 'SUSPENDED';
  -- A deletion ends a suspension, too; that is no news to anybody.
  if exists (select from public.accounts where id = new.account_id and status <> 'DELETED')
    or exists (select from public.pages where id = new.page_id and deleted_at is null)
  then
    perform private.notify('SANCTION_LIFTED', to_account => new.account_id, to_page => new.page_id,
      target_type => 'sanction', target_id => new.id::text);
  end if;
  return null;
end $$;
create trigger end_suspension after update of lifted_at on sanctions
  for each row when (new.type = 'SUSPEND' and old.lifted_at is null and new.lifted_at is not null)
  execute function private.end_suspension();

-- What changes the standing of a person or Page, or of what they published, begins with this: one at a time.
create function private.hold_standing(account uuid, page uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.accounts where id = account for no key update;
  perform from public.pages where id = page for no key update;
end $$;
revoke execute on function private.hold_standing from anon, authenticated;

create function private.lift_ended(sanction uuid) returns void
language sql set search_path = '' as $$
  select private.hold_standing(account_id, page_id) from public.sanctions where id = sanction;
  update public.sanctions set lifted_at = ends_at where id = sanction and lifted_at is null;
$$;

create function jobs.end_suspensions(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.do_each('private.lift_ended($1)', array(
    select id from public.sanctions where type = 'SUSPEND' and lifted_at is null and ends_at <= at
    order by ends_at limit 10000), at)
$$;


-- Appeals --------------------------------------------------------------------------------------------------

create table ai_appeals (
  id uuid primary key default gen_random_uuid(),
  decision_id uuid not null references moderation_decisions on delete cascade,
  account_id uuid not null references accounts on delete cascade,
  argument text not null check (private.typed_length(argument) between 10 and 2000),
  evidence jsonb not null default '[]' check (jsonb_typeof(evidence) = 'array'),
  status text not null default 'PENDING' check (status in ('PENDING', 'RESOLVED')),
  outcome text check (outcome in ('ACCEPTED', 'REJECTED')),
  reviewed_by uuid references accounts on delete set null,
  reviewed_at timestamptz,
  created_at timestamptz not null default now(),
  unique (decision_id, account_id)
);

create function private.check_appeal() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.argument := private.clean(new.argument);
  -- The same appeal again was sent twice by a bad network; another one is refused as a duplicate.
  if new.account_id = auth.uid() and exists (
    select from public.ai_appeals
    where decision_id = new.decision_id and account_id = new.account_id and argument = new.argument)
  then
    return null;
  end if;
  return new;
end $$;
create trigger check_appeal before insert on ai_appeals for each row execute function private.check_appeal();

alter table ai_appeals enable row level security;
create policy "own appeals, and staff" on ai_appeals for select to authenticated
  using (account_id = (select auth.uid()) or (select private.is_staff('PERM-MODERATION')));
-- Open to suspended accounts: it is their way back.
create policy "those concerned appeal" on ai_appeals for insert to authenticated
  with check (
    account_id = auth.uid() and private.session_stands() and status = 'PENDING' and evidence = '[]'
    and exists (
      select from moderation_decisions d
      where d.id = decision_id and private.concerns_caller(d.account_id, d.page_id)));
grant insert (decision_id, account_id, argument, evidence, status) on ai_appeals to authenticated;
-- Who of the staff answered stays among them: not everybody takes a refusal well.
revoke select on ai_appeals from authenticated;
grant select (id, decision_id, account_id, argument, evidence, status, outcome, reviewed_at, created_at)
  on ai_appeals to authenticated;

alter publication supabase_realtime add table ai_appeals;
