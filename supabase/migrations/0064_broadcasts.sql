-- What the platform's team writes to people and Pages: news and reminders, which each recipient's notification
-- opens here, and recommendations of a shop, a product or a post, which lead there.

create table admin_broadcasts (
  -- Chosen by who sends it: sent again, it is found here and goes to nobody twice.
  id uuid primary key default gen_random_uuid(),
  type text not null check (type in ('ADMIN_INFO', 'ADMIN_REMINDER', 'PROSPECTION')),
  message text not null check (char_length(message) between 1 and 1000),
  prospection_type text check (prospection_type in ('SHOP', 'PRODUCT', 'POST')),
  source_page_id uuid,
  source_product_id uuid,
  source_post_id uuid,
  target_tab text not null default 'PROFILES' check (target_tab in ('PAGES', 'PROFILES')),
  target_scope text not null default 'ALL_MATCHING' check (target_scope in ('SINGLE', 'ALL_MATCHING')),
  target_id uuid,
  reminder_criterion text,
  subscription_filter text not null default 'ALL' check (subscription_filter in ('ALL', 'FREE', 'PREMIUM')),
  channel text not null default 'APP' check (channel in ('APP', 'EMAIL', 'BOTH')),
  automation_id uuid,
  -- Who loses the right to write to many while it goes out ends it.
  sent_by uuid,
  created_at timestamptz not null default now(),

  -- How many there were when it was sent, and how many of them have it.
  recipient_count integer not null default 0,
  email_count integer not null default 0,
  sent_count integer not null default 0,
  -- It goes out in the order of the recipients' ids, and has come this far; null once all have it.
  reached uuid
);
create index admin_broadcasts_open on admin_broadcasts (created_at) where reached is not null;
alter table admin_broadcasts enable row level security;
create policy "staff" on admin_broadcasts for select to authenticated
  using ((select private.is_staff('PERM-BROADCASTS')));

create function get_admin_broadcast(p_broadcast_id uuid)
returns table (message text, created_at timestamptz, type text)
language sql stable security definer set search_path = '' as $$
  select b.message, b.created_at, b.type from public.admin_broadcasts b
  where b.id = p_broadcast_id and (private.is_staff('PERM-BROADCASTS')
    -- Asked of the reader's own notifications: those of the message may be a million.
    or exists (
      select from public.notifications n
      where n.account_id = auth.uid() and n.target_type = 'admin_broadcast' and n.target_id = b.id::text)
    or exists (
      select from public.page_members m join public.notifications n on n.recipient_page_id = m.page_id
      where m.account_id = auth.uid() and m.accepted_at is not null
        and n.target_type = 'admin_broadcast' and n.target_id = b.id::text))
$$;


-- Who hears of it ------------------------------------------------------------------------------------------

-- The Pages or people who are meant, and who reads the e-mails to them; `by_mail` leaves out whom no e-mail
-- reaches. Previews, sending and automations all ask here. It stays a plain query, which the planner can merge
-- into the asking one and cut down.
create function private.audience(
  tab text, scope text, criterion text, target uuid, subscription text, without uuid[] default '{}',
  by_mail boolean default false
) returns table (id uuid, reader uuid)
language sql stable as $$
  select p.id, p.owner_account_id
  from public.pages p left join public.accounts owner on owner.id = p.owner_account_id
  where tab = 'PAGES' and (scope = 'ALL_MATCHING' or p.id = target) and p.id <> all (without)
    and p.deleted_at is null and p.verification_status <> 'SUSPENDED'
    and (not by_mail or p.owner_account_id in (select r.id from private.announcement_readers r))
    and case subscription
      when 'FREE' then p.subscription_tier = 'FREE'
      when 'PREMIUM' then p.subscription_tier <> 'FREE'
      else true end
    and case criterion
      when 'PHONE_EMPTY' then p.phone is null
      when 'AVATAR_EMPTY' then p.avatar_url is null
      when 'COVER_EMPTY' then p.cover_url is null
      when 'DESCRIPTION_EMPTY' then p.description is null
      when 'ADDRESS_EMPTY' then p.address is null
      when 'UNVERIFIED' then p.verification_status = 'UNVERIFIED'
      when 'NO_PASSWORD' then not owner.has_password
      else true end
  union all
  select a.id, a.id
  from public.accounts a
    left join public.profiles profile on profile.account_id = a.id
    left join public.profile_photos photos on photos.account_id = a.id
  where tab = 'PROFILES' and (scope = 'ALL_MATCHING' or a.id = target) and a.id <> all (without)
    and a.status = 'ACTIVE'
    and (not by_mail or a.id in (select r.id from private.announcement_readers r))
    and case subscription when 'ALL' then true else a.subscription_tier = subscription end
    and case criterion
      when 'PHONE_EMPTY' then a.phone is null and a.declared_phone is null
      when 'EMAIL_EMPTY' then coalesce(a.email, '') = ''
      when 'EMAIL_UNVERIFIED' then a.email <> '' and not a.email_confirmed
      when 'AVATAR_EMPTY' then photos.avatar_url is null
      when 'COVER_EMPTY' then photos.cover_url is null
      when 'BIO_EMPTY' then profile.bio is null
      when 'UNVERIFIED' then not profile.is_verified
      when 'NO_PASSWORD' then not a.has_password
      else true end
$$;

-- How many hear of it in the app, or how many e-mails it makes: whoever has several of the Pages gets one. Staff wait
-- for it, and the platform for eight seconds: with a million people that takes the memory to compare them at once.
create function private.count_audience(
  tab text, scope text, criterion text, target uuid, subscription text, without uuid[] default '{}',
  by_mail boolean default false
) returns integer
language plpgsql stable set plan_cache_mode = force_custom_plan set work_mem = '64MB' as $$
begin
  if by_mail and tab = 'PAGES' then
    return (select count(distinct a.reader)
      from private.audience(tab, scope, criterion, target, subscription, without, by_mail) a);
  end if;
  return (select count(*) from private.audience(tab, scope, criterion, target, subscription, without, by_mail));
end $$;

create function private.require_audience(tab text, scope text, criterion text, target uuid, subscription text)
returns void
language plpgsql as $$
begin
  if (tab in ('PAGES', 'PROFILES') and scope in ('SINGLE', 'ALL_MATCHING') and (scope = 'SINGLE') = (target is not null)
    and subscription in ('ALL', 'FREE', 'PREMIUM')
    and (criterion is null or criterion = any (case tab
      when 'PAGES' then array['PHONE_EMPTY', 'AVATAR_EMPTY', 'COVER_EMPTY', 'DESCRIPTION_EMPTY', 'ADDRESS_EMPTY',
        'UNVERIFIED', 'NO_PASSWORD']
      else array['PHONE_EMPTY', 'EMAIL_EMPTY', 'EMAIL_UNVERIFIED', 'AVATAR_EMPTY', 'COVER_EMPTY', 'BIO_EMPTY',
        'UNVERIFIED', 'NO_PASSWORD'] end))) is not true
  then
    perform private.refuse('ERR-ADMIN-090', 'destinataires inconnus ou incomplets');
  end if;
end $$;

create function admin_preview_notification_recipients(
  p_target_tab text, p_target_scope text, p_reminder_criterion text default null, p_target_id uuid default null,
  p_subscription_filter text default 'ALL', p_source_page_id uuid default null
) returns integer
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-BROADCASTS');
  perform private.require_audience(p_target_tab, p_target_scope, p_reminder_criterion, p_target_id, p_subscription_filter);
  return private.count_audience(
    p_target_tab, p_target_scope, p_reminder_criterion, p_target_id, p_subscription_filter,
    private.deaf_to(p_source_page_id));
end $$;

create function admin_preview_broadcast_email_reach(
  p_target_tab text, p_target_scope text, p_reminder_criterion text default null, p_target_id uuid default null,
  p_subscription_filter text default 'ALL'
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-BROADCASTS');
  perform private.require_audience(p_target_tab, p_target_scope, p_reminder_criterion, p_target_id, p_subscription_filter);
  return jsonb_build_object(
    'count', private.count_audience(
      p_target_tab, p_target_scope, p_reminder_criterion, p_target_id, p_subscription_filter, by_mail => true),
    'dailyCap', private.setting('EMAIL_DAILY_SEND_CAP'),
    'pending', (select count(*) from private.emails where sent_at is null and not can_wait),
    'expiryDays', 3);
end $$;


-- Sending --------------------------------------------------------------------------------------------------

-- What is recommended but not there for others to see, as the reason for which an automation stops.
create function private.missing_source(b admin_broadcasts) returns text
language sql stable security definer set search_path = '' as $$
  select case
    when b.type <> 'PROSPECTION' then null
    when not private.is_run(b.source_page_id) then 'MISSING_SOURCE_PAGE'
    when b.prospection_type = 'PRODUCT' and not exists (
      select from public.products p
      where p.id = b.source_product_id and p.page_id = b.source_page_id and p.deleted_at is null)
    then 'MISSING_SOURCE_PRODUCT'
    when b.prospection_type = 'POST' and not exists (
      select from public.posts p
      where p.id = b.source_post_id and p.author_page_id = b.source_page_id and p.status = 'PUBLISHED')
    then 'MISSING_SOURCE_POST'
  end
$$;

-- The same for a message that is sent and for one that an automation is to repeat.
create function private.require_broadcast(b admin_broadcasts) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_audience(b.target_tab, b.target_scope, b.reminder_criterion, b.target_id, b.subscription_filter);
  if (b.type in ('ADMIN_INFO', 'ADMIN_REMINDER', 'PROSPECTION') and b.channel in ('APP', 'EMAIL', 'BOTH')
    and private.typed_length(b.message) between 1 and 1000
    and (b.type = 'ADMIN_REMINDER') = (b.reminder_criterion is not null)
    and (b.type = 'PROSPECTION') = (b.prospection_type is not null)
    and (b.type = 'PROSPECTION') = (b.source_page_id is not null)
    and coalesce(b.prospection_type = 'PRODUCT', false) = (b.source_product_id is not null)
    and coalesce(b.prospection_type = 'POST', false) = (b.source_post_id is not null)
    and coalesce(b.prospection_type in ('SHOP', 'PRODUCT', 'POST'), true)
    and b.source_page_id is distinct from coalesce(b.target_id, b.id)
    and private.missing_source(b) is null
    -- Only these have a shop.
    and (coalesce(b.prospection_type, 'POST') = 'POST' or exists (
      select from public.pages p where p.id = b.source_page_id and p.category in ('BOUTIQUE', 'MARQUE')))) is not true
  then
    perform private.refuse('ERR-ADMIN-090', 'message inconnu ou incomplet');
  end if;
  if b.target_scope = 'SINGLE' and not exists (
    select from private.audience(b.target_tab, 'SINGLE', null, b.target_id, 'ALL'))
  then
    perform private.refuse('ERR-ADMIN-083', 'cette cible est suspendue ou inactive');
  end if;
end $$;

create function private.may_broadcast(account uuid) returns boolean
language sql stable as $$
  select account is not null and private.has_role(account, 'PERM-BROADCASTS') and private.in_good_standing(account)
$$;

-- Who is not to hear a Page recommended: itself, and all whom a block keeps from it.
create function private.deaf_to(page uuid) returns uuid[]
language sql stable as $$
  select case when page is null then '{}' else private.kept_from(page) || page end
$$;

-- Brings a broadcast to its next recipients. What they got and how far it came are stored together: broken off at
-- any moment, it goes on where it was.
create function private.deliver(broadcast uuid, most integer) returns void
language plpgsql security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  b public.admin_broadcasts;
  without uuid[];
  -- What was taken away meanwhile is not recommended to the others.
  ended boolean;
  last uuid;
  told integer;
begin
  select * into b from public.admin_broadcasts where id = broadcast and reached is not null for update skip locked;
  if not found then
    return;
  end if;
  without := private.deaf_to(b.source_page_id);
  ended := private.missing_source(b) is not null or not private.may_broadcast(b.sent_by);
  with slice as materialized (
    select a.id, a.reader
    from private.audience(b.target_tab, b.target_scope, b.reminder_criterion, b.target_id, b.subscription_filter, without) a
    where a.id > b.reached and not ended order by a.id limit most
  ), notified as (
    insert into public.notifications (type, account_id, recipient_page_id, target_type, target_id, body_i18n)
    select
      case b.type when 'PROSPECTION' then 'PROSPECTION_' || b.prospection_type else b.type end,
      case b.target_tab when 'PROFILES' then s.id end, case b.target_tab when 'PAGES' then s.id end,
      case b.prospection_type when 'SHOP' then 'page_shop' when 'PRODUCT' then 'product' when 'POST' then 'post'
        else 'admin_broadcast' end,
      coalesce(b.source_product_id, b.source_post_id, b.source_page_id, b.id),
      case b.type when 'PROSPECTION' then jsonb_build_object('text', b.message) end
    from slice s where b.channel <> 'EMAIL'
  ), mailed as (
    -- Whoever has several of the Pages gets one.
    insert into private.emails (account_id, broadcast_id)
    select r.id, b.id from private.announcement_readers r
    where b.channel <> 'APP' and r.id in (select s.reader from slice s)
    on conflict do nothing
  )
  select count(*), (array_agg(s.id order by s.id desc))[1] into told, last from slice s;

  update public.admin_broadcasts
  set sent_count = sent_count + told, reached = case when told = most then last end
  where id = b.id;
  if told = most then
    update public.admin_notification_automations set run_sent_count = b.sent_count + told where id = b.automation_id;
  else
    update public.admin_notification_automations
    set last_run_at = b.created_at, last_recipient_count = b.sent_count + told,
      run_cursor_created_at = null, run_sent_count = 0
    where id = b.automation_id;
  end if;
end $$;
revoke execute on function private.deliver from anon, authenticated;

-- The first recipients have it at once, all others in the minutes that follow.
create function private.send_broadcast(b admin_broadcasts) returns admin_broadcasts
language plpgsql security definer set search_path = '' as $$
declare
  without uuid[];
begin
  b.reached := '00000000-0000-0000-0000-000000000000';
  b.recipient_count := 0;
  b.email_count := 0;
  b.sent_count := 0;
  insert into public.admin_broadcasts select b.* on conflict (id) do nothing;
  if found then
    without := private.deaf_to(b.source_page_id);
    if b.channel <> 'EMAIL' then
      b.recipient_count := private.count_audience(
        b.target_tab, b.target_scope, b.reminder_criterion, b.target_id, b.subscription_filter, without);
    end if;
    if b.channel <> 'APP' then
      b.email_count := private.count_audience(
        b.target_tab, b.target_scope, b.reminder_criterion, b.target_id, b.subscription_filter, without, by_mail => true);
    end if;
    update public.admin_broadcasts set recipient_count = b.recipient_count, email_count = b.email_count
    where id = b.id;
    perform private.deliver(b.id, 500);
    if b.automation_id is null then
      -- To whom and how, not the text.
      perform private.record_action('broadcast.send', 'admin_broadcast', b.id::text, jsonb_strip_nulls(jsonb_build_object(
        'type', b.type, 'tab', b.target_tab, 'scope', b.target_scope, 'target', b.target_id,
        'criterion', b.reminder_criterion, 'subscription', b.subscription_filter, 'channel', b.channel,
        'page', b.source_page_id, 'recipients', b.recipient_count, 'emails', b.email_count)));
    end if;
  end if;
  select * into b from public.admin_broadcasts where id = b.id;
  return b;
end $$;
revoke execute on function private.send_broadcast from anon, authenticated;

create function jobs.deliver_broadcasts(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  broadcast uuid;
begin
  for broadcast in
    select id from public.admin_broadcasts where reached is not null order by created_at
  loop
    -- One that fails must not keep the others.
    begin
      perform private.deliver(broadcast, 20000);
    exception when others then
      raise warning 'broadcast %: %', broadcast, sqlerrm;
    end;
  end loop;
end $$;

create function admin_send_notification(
  p_target_tab text, p_notification_type text, p_target_scope text, p_message text,
  p_reminder_criterion text default null, p_target_id uuid default null, p_subscription_filter text default 'ALL',
  p_channel text default 'APP', p_id uuid default gen_random_uuid()
) returns table (broadcast_id uuid, recipient_count integer, email_count integer)
language plpgsql security definer set search_path = '' as $$
declare
  b public.admin_broadcasts;
begin
  perform private.require_staff('PERM-BROADCASTS');
  b.id := coalesce(p_id, gen_random_uuid());
  b.type := p_notification_type;
  b.message := private.clean(p_message);
  b.target_tab := p_target_tab;
  b.target_scope := p_target_scope;
  b.target_id := p_target_id;
  b.reminder_criterion := p_reminder_criterion;
  b.subscription_filter := p_subscription_filter;
  b.channel := p_channel;
  b.sent_by := auth.uid();
  b.created_at := now();
  if b.type = 'PROSPECTION' then
    perform private.refuse('ERR-ADMIN-090', 'type inconnu');
  end if;
  perform private.require_broadcast(b);
  b := private.send_broadcast(b);
  return query select b.id, b.recipient_count, b.email_count;
end $$;

create function admin_send_prospection_notification(
  p_prospection_type text, p_source_page_id uuid, p_target_tab text, p_target_scope text,
  p_source_product_id uuid default null, p_source_post_id uuid default null, p_target_id uuid default null,
  p_subscription_filter text default 'ALL', p_message text default null, p_id uuid default gen_random_uuid()
) returns table (recipient_count integer)
language plpgsql security definer set search_path = '' as $$
declare
  b public.admin_broadcasts;
begin
  perform private.require_staff('PERM-BROADCASTS');
  b.id := coalesce(p_id, gen_random_uuid());
  b.type := 'PROSPECTION';
  b.message := private.clean(p_message);
  b.prospection_type := p_prospection_type;
  b.source_page_id := p_source_page_id;
  b.source_product_id := p_source_product_id;
  b.source_post_id := p_source_post_id;
  b.target_tab := p_target_tab;
  b.target_scope := p_target_scope;
  b.target_id := p_target_id;
  b.subscription_filter := p_subscription_filter;
  b.channel := 'APP';
  b.sent_by := auth.uid();
  b.created_at := now();
  perform private.require_broadcast(b);
  b := private.send_broadcast(b);
  return query select b.recipient_count;
end $$;


-- Choosing what to send, and to whom -----------------------------------------------------------------------

create function admin_get_notification_target_details(p_target_tab text, p_target_id uuid)
returns table (
  name text, handle text, phone text, country text, subscription_tier text, category text, status text,
  last_post_at timestamptz, last_interaction_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-BROADCASTS');
  return query
  select target.*,
    (select max(p.created_at) from public.posts p where p.author_id = p_target_id),
    greatest(
      (select max(r.created_at) from public.reactions r where p_target_id in (r.account_id, r.actor_page_id)),
      (select max(c.created_at) from public.comments c where p_target_id in (c.author_account_id, c.author_page_id)))
  from (
    select p.name, p.handle, p.phone, p.address ->> 'country', p.subscription_tier, p.category, p.verification_status
    from public.pages p where p_target_tab = 'PAGES' and p.id = p_target_id and p.deleted_at is null
    union all
    select p.display_name, p.handle, coalesce(a.phone, a.declared_phone), p.country, a.subscription_tier, null, a.status
    from public.accounts a join public.profiles p on p.account_id = a.id
    where p_target_tab = 'PROFILES' and a.id = p_target_id) target;
end $$;

create function admin_search_page_products(p_page_id uuid, p_query text default null, p_limit integer default 50)
returns table (id uuid, name text, price_amount integer, price_currency text, photo_url text)
language plpgsql stable security definer set search_path = '' as $$
declare
  pattern constant text := private.containing(private.sought(coalesce(p_query, '')));
begin
  perform private.require_staff('PERM-BROADCASTS');
  return query
  select p.id, p.name, p.price_amount, p.price_currency,
    (select m.url from public.product_media m where m.product_id = p.id order by m.position limit 1)
  from public.products p
  where p.page_id = p_page_id and p.deleted_at is null and p.name_normalized like pattern
  order by p.created_at desc, p.id limit least(greatest(p_limit, 1), 50);
end $$;

create function admin_search_page_posts(p_page_id uuid, p_query text default null, p_limit integer default 50)
returns table (id uuid, body text, created_at timestamptz, photo_url text)
language plpgsql stable security definer set search_path = '' as $$
declare
  pattern constant text := private.containing(private.sought(coalesce(p_query, '')));
begin
  perform private.require_staff('PERM-BROADCASTS');
  return query
  select p.id, p.body, p.created_at,
    (select m.url from public.post_media m where m.post_id = p.id order by m.position limit 1)
  from public.posts p
  where p.author_id = p_page_id and p.status = 'PUBLISHED' and coalesce(p.body_normalized, '') like pattern
  order by p.created_at desc, p.id limit least(greatest(p_limit, 1), 50);
end $$;


-- Automations: a message that goes out again and again -----------------------------------------------------

create table admin_notification_automations (
  id uuid primary key default gen_random_uuid(),
  name text not null check (char_length(name) between 2 and 60),
  notification_kind text not null check (notification_kind in ('ADMIN_INFO', 'ADMIN_REMINDER', 'PROSPECTION')),
  message text not null,
  prospection_type text check (prospection_type in ('SHOP', 'PRODUCT', 'POST')),
  -- With their names, which stay when the things are gone.
  source_page_id uuid,
  source_page_name text,
  source_product_id uuid,
  source_product_name text,
  source_post_id uuid,
  source_post_excerpt text,
  target_tab text not null check (target_tab in ('PAGES', 'PROFILES')),
  target_scope text not null check (target_scope in ('SINGLE', 'ALL_MATCHING')),
  target_id uuid,
  target_label text,
  reminder_criterion text,
  subscription_filter text not null check (subscription_filter in ('ALL', 'FREE', 'PREMIUM')),
  cycle_minutes integer not null check (cycle_minutes between 15 and 129600),

  status text not null default 'ACTIVE' check (status in ('ACTIVE', 'PAUSED', 'DISABLED')),
  pause_reason text check (pause_reason in ('MISSING_SOURCE_PAGE', 'MISSING_SOURCE_PRODUCT', 'MISSING_SOURCE_POST',
    'MISSING_TARGET_PAGE', 'MISSING_TARGET_ACCOUNT', 'CREATOR_LOST_PERMISSION', 'UNEXPECTED_ERROR')),
  next_run_at timestamptz,
  last_run_at timestamptz,
  last_recipient_count integer,
  -- While a run is under way: since when, and how many have it.
  run_cursor_created_at timestamptz,
  run_sent_count integer not null default 0,

  -- Whose right to send is asked at each run: who made it, or switched it on last.
  created_by uuid references accounts on delete set null,
  created_at timestamptz not null default now(),
  deleted_at timestamptz
);
create index admin_notification_automations_due on admin_notification_automations (next_run_at)
  where status = 'ACTIVE' and deleted_at is null;
alter table admin_notification_automations enable row level security;
create policy "staff" on admin_notification_automations for select to authenticated
  using ((select private.is_staff('PERM-BROADCASTS')));

-- The message that its next run sends.
create function private.next_message(a admin_notification_automations) returns admin_broadcasts
language sql volatile as $$
  select jsonb_populate_record(null::public.admin_broadcasts, to_jsonb(a) || jsonb_build_object(
    'id', gen_random_uuid(), 'type', a.notification_kind, 'automation_id', a.id, 'sent_by', a.created_by, 'channel', 'APP'))
$$;

create function admin_create_notification_automation(
  p_name text, p_target_tab text, p_target_scope text, p_message text, p_cycle_minutes integer,
  p_notification_kind text, p_prospection_type text default null, p_source_page_id uuid default null,
  p_source_product_id uuid default null, p_source_post_id uuid default null, p_target_id uuid default null,
  p_subscription_filter text default 'ALL', p_reminder_criterion text default null,
  p_id uuid default gen_random_uuid()
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  a public.admin_notification_automations;
begin
  perform private.require_staff('PERM-BROADCASTS');
  a.id := coalesce(p_id, gen_random_uuid());
  a.name := private.clean(p_name);
  a.notification_kind := p_notification_kind;
  a.message := private.clean(p_message);
  a.prospection_type := p_prospection_type;
  a.source_page_id := p_source_page_id;
  a.source_product_id := p_source_product_id;
  a.source_post_id := p_source_post_id;
  a.target_tab := p_target_tab;
  a.target_scope := p_target_scope;
  a.target_id := p_target_id;
  a.reminder_criterion := p_reminder_criterion;
  a.subscription_filter := p_subscription_filter;
  a.cycle_minutes := p_cycle_minutes;
  if (private.typed_length(a.name) between 2 and 60 and a.cycle_minutes between 15 and 129600) is not true then
    perform private.refuse('ERR-ADMIN-090', 'nom ou cycle invalide');
  end if;
  perform private.require_broadcast(private.next_message(a));

  a.source_page_name := (select name from public.pages where id = a.source_page_id);
  a.source_product_name := (select name from public.products where id = a.source_product_id);
  a.source_post_excerpt := (select left(body, 120) from public.posts where id = a.source_post_id);
  a.target_label := case a.target_tab
    when 'PAGES' then (select name from public.pages where id = a.target_id)
    else (select display_name from public.profiles where account_id = a.target_id) end;
  a.status := 'ACTIVE';
  a.next_run_at := now() + make_interval(mins => a.cycle_minutes);
  a.run_sent_count := 0;
  a.created_by := auth.uid();
  a.created_at := now();
  insert into public.admin_notification_automations select a.* on conflict (id) do nothing;
  if found then
    perform private.record_action('automation.create', 'notification_automation', a.id::text,
      jsonb_build_object('type', a.notification_kind, 'cycle_minutes', a.cycle_minutes));
  end if;
  return a.id;
end $$;

-- What a run still has to bring to people stays with it.
create function private.stop_run(automation uuid) returns void
language sql security definer set search_path = '' as $$
  update public.admin_broadcasts set reached = null where automation_id = automation and reached is not null;
  update public.admin_notification_automations
  set last_run_at = coalesce(run_cursor_created_at, last_run_at),
    last_recipient_count = case when run_cursor_created_at is null then last_recipient_count else run_sent_count end,
    run_cursor_created_at = null, run_sent_count = 0
  where id = automation;
$$;
revoke execute on function private.stop_run from anon, authenticated;

create function admin_set_notification_automation_enabled(p_id uuid, p_enabled boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  wanted constant text := case when p_enabled then 'ACTIVE' when not p_enabled then 'DISABLED' end;
begin
  perform private.require_staff('PERM-BROADCASTS');
  -- What is on already keeps its next run.
  update public.admin_notification_automations
  set status = wanted, pause_reason = null,
    next_run_at = case when p_enabled then now() + make_interval(mins => cycle_minutes) end,
    created_by = case when p_enabled then auth.uid() else created_by end
  where id = p_id and deleted_at is null and status <> wanted;
  if found then
    if not p_enabled then
      perform private.stop_run(p_id);
    end if;
    perform private.record_action(case when p_enabled then 'automation.enable' else 'automation.disable' end,
      'notification_automation', p_id::text);
  elsif wanted is null
    or not exists (select from public.admin_notification_automations where id = p_id and deleted_at is null)
  then
    perform private.refuse('ERR-ADMIN-090', 'automatisation introuvable');
  end if;
end $$;

create function admin_delete_notification_automation(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-BROADCASTS');
  update public.admin_notification_automations set deleted_at = now() where id = p_id and deleted_at is null;
  -- Deleted twice is deleted.
  if found then
    perform private.stop_run(p_id);
    perform private.record_action('automation.delete', 'notification_automation', p_id::text);
  end if;
end $$;

-- Tells its author, or those who can still switch it on where the author can't.
create function private.pause_automation(automation uuid, reason text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  author uuid;
  news jsonb;
begin
  update public.admin_notification_automations
  set status = 'PAUSED', pause_reason = reason, next_run_at = null
  where id = automation
  returning created_by, jsonb_build_object('automationName', name, 'reason', reason) into author, news;
  if private.may_broadcast(author) then
    perform private.notify('AUTOMATION_PAUSED', to_account => author, body => news);
  else
    perform private.notify_staff('PERM-BROADCASTS', 'AUTOMATION_PAUSED', body => news);
  end if;
end $$;
revoke execute on function private.pause_automation from anon, authenticated;

create function jobs.run_automations(at timestamptz) returns void
language plpgsql set search_path = '' as $$
declare
  a public.admin_notification_automations;
  b public.admin_broadcasts;
  reason text;
begin
  for a in
    select * from public.admin_notification_automations
    where status = 'ACTIVE' and deleted_at is null and next_run_at <= at and run_cursor_created_at is null
    order by next_run_at for update skip locked
  loop
    begin
      b := private.next_message(a);
      b.created_at := at;
      reason := case
        -- Who has left the team sends nothing any more.
        when not private.may_broadcast(a.created_by) then 'CREATOR_LOST_PERMISSION'
        when a.target_tab = 'PAGES' and a.target_id is not null and not exists (
          select from public.pages where id = a.target_id and deleted_at is null) then 'MISSING_TARGET_PAGE'
        when a.target_tab = 'PROFILES' and a.target_id is not null and not exists (
          select from public.accounts where id = a.target_id and status <> 'DELETED') then 'MISSING_TARGET_ACCOUNT'
        else private.missing_source(b) end;
      if reason is null then
        -- A time at which nothing ran is not made up for: whoever hears of it late has a cycle's rest, too.
        update public.admin_notification_automations
        set run_cursor_created_at = at,
          next_run_at = make_interval(mins => cycle_minutes)
            + case when at < next_run_at + make_interval(mins => cycle_minutes) / 2 then next_run_at else at end
        where id = a.id;
        perform private.send_broadcast(b);
      else
        perform private.pause_automation(a.id, reason);
      end if;
    exception when others then
      raise warning 'automation %: %', a.id, sqlerrm;
      perform private.pause_automation(a.id, 'UNEXPECTED_ERROR');
    end;
  end loop;
end $$;
