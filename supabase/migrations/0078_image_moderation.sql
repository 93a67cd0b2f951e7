-- The automatic look at new pictures: an AI agent gives each a signal, and what follows from a signal is set by
-- staff. The function `image-moderation` asks the agent; the queue here tells it what is new.

create table image_moderation_agents (
  id uuid primary key default gen_random_uuid(),
  code text not null unique,
  name text not null,
  is_active boolean not null default true
);
create table image_moderation_signal_rules (
  agent_id uuid references image_moderation_agents on delete cascade,
  signal text check (signal in ('NORMAL', 'ACCEPTABLE', 'SENSITIVE', 'VIOLATION')),
  actions text[] not null default '{}' check (actions <@ array['BLUR', 'MASK'] and cardinality(actions) <= 2),
  primary key (agent_id, signal)
);
-- Who hears of sensitive pictures beside the staff that decide on them.
create table image_moderation_alert_recipients (
  id uuid primary key default gen_random_uuid(),
  agent_id uuid not null references image_moderation_agents on delete cascade,
  account_id uuid not null references accounts on delete cascade,
  created_at timestamptz not null default now(),
  unique (agent_id, account_id)
);
create index image_moderation_alert_recipients_of on image_moderation_alert_recipients (account_id);

insert into image_moderation_agents (code, name) values ('IMAGE_MOD_1', 'Agent Mod IMAGE #1');
insert into image_moderation_signal_rules (agent_id, signal, actions)
select id, signal, actions::text[] from image_moderation_agents, (values
  ('NORMAL', '{}'), ('ACCEPTABLE', '{}'), ('SENSITIVE', '{BLUR}'), ('VIOLATION', '{MASK}')) as rule (signal, actions);

alter table image_moderation_agents enable row level security;
alter table image_moderation_signal_rules enable row level security;
alter table image_moderation_alert_recipients enable row level security;
create policy "staff" on image_moderation_agents for all to authenticated using ((select private.is_staff('PERM-AI')));
create policy "staff" on image_moderation_signal_rules for all to authenticated using ((select private.is_staff('PERM-AI')));
create policy "staff" on image_moderation_alert_recipients for all to authenticated
  using ((select private.is_staff('PERM-AI')));
grant update (is_active) on image_moderation_agents to authenticated;
grant update (actions) on image_moderation_signal_rules to authenticated;
grant insert (agent_id, account_id), delete on image_moderation_alert_recipients to authenticated;

create function private.check_alert_recipient() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (select from public.image_moderation_agents where id = new.agent_id)
    or not exists (select from public.accounts where id = new.account_id and status = 'ACTIVE')
  then
    perform private.refuse('ERR-MOD-031', 'compte ou agent introuvable');
  end if;
  return new;
end $$;
create trigger check_alert_recipient before insert on image_moderation_alert_recipients
  for each row execute function private.check_alert_recipient();

create function private.log_image_moderation() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.record_action(tg_argv[0], 'image_agent', 'IMAGE_MOD_1', to_jsonb(coalesce(new, old)) - '{id,agent_id,name,code}'::text[])
  where auth.uid() is not null;
  return null;
end $$;
create trigger log_change after update on image_moderation_agents
  for each row execute function private.log_image_moderation('image_moderation.switch');
create trigger log_change after update on image_moderation_signal_rules
  for each row execute function private.log_image_moderation('image_moderation.configure');
create trigger log_addition after insert on image_moderation_alert_recipients
  for each row execute function private.log_image_moderation('image_moderation.add_recipient');
create trigger log_removal after delete on image_moderation_alert_recipients
  for each row execute function private.log_image_moderation('image_moderation.remove_recipient');


-- What is new ----------------------------------------------------------------------------------------------

create table private.picture_queue (
  url text primary key,
  tries integer not null default 0,
  next_try_at timestamptz not null default now(),
  created_at timestamptz not null default now()
);
create index picture_queue_due on private.picture_queue (next_try_at);

-- Queues the pictures in these columns of a row. One that moderation knows is treated as before.
create function private.look_at_pictures() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  field text;
  picture text;
  known text[];
begin
  foreach field in array tg_argv loop
    picture := to_jsonb(new) ->> field;
    continue when picture is null or (tg_op = 'UPDATE' and picture = to_jsonb(old) ->> field);
    known := private.moderation_of(picture);
    if known is not null then
      perform private.moderate_picture(picture, known);
      perform private.tell_withheld(picture, (coalesce(
        to_jsonb(new) ->> 'account_id', to_jsonb(new) ->> 'page_id', to_jsonb(new) ->> 'id'))::uuid);
    elsif exists (select from public.image_moderation_agents where code = 'IMAGE_MOD_1' and is_active)
      and not exists (select from public.image_moderation_scans where url = picture)
    then
      insert into private.picture_queue (url) values (picture) on conflict do nothing;
      -- Once per transaction, however many there are.
      if found and coalesce(current_setting('pictures.called', true), '') = '' then
        perform set_config('pictures.called', 'yes', true), private.call_function('image-moderation');
      end if;
    end if;
  end loop;
  return null;
end $$;
create trigger look_at_pictures after insert on post_media
  for each row execute function private.look_at_pictures('url');
create trigger look_at_pictures after insert on product_media
  for each row execute function private.look_at_pictures('url');
create trigger look_at_pictures after insert on product_range_media
  for each row execute function private.look_at_pictures('url');
create trigger look_at_pictures after insert on messages for each row when (new.attachment_url is not null)
  execute function private.look_at_pictures('attachment_url');
-- By their names, these come after `sync_album`: what is taken off again is then in the album already.
create trigger watch_pictures after insert or update of avatar_url, cover_url on profile_photos
  for each row execute function private.look_at_pictures('avatar_url', 'cover_url');
create trigger watch_pictures after insert or update of avatar_url, cover_url on pages
  for each row execute function private.look_at_pictures('avatar_url', 'cover_url');
create trigger watch_pictures after insert or update of boutique_cover_url on page_settings
  for each row execute function private.look_at_pictures('boutique_cover_url');

-- Takes what is due, unless staff have switched the look off. It comes up again, ever later, until its result is saved.
create function take_new_pictures(p_limit integer default 5) returns setof text
language sql security definer set search_path = '' as $$
  update private.picture_queue
  set tries = tries + 1, next_try_at = now() + interval '2 minutes' * 2 ^ least(tries, 8)
  where exists (select from public.image_moderation_agents where code = 'IMAGE_MOD_1' and is_active) and url = any (array(
    select q.url from private.picture_queue q where q.next_try_at <= now()
    order by q.created_at, q.url limit p_limit for update skip locked))
  returning url
$$;
revoke execute on function take_new_pictures from authenticated;

-- What the agent saw, or null when there is no such picture (any more). The case follows by itself.
create function save_image_scan(p_url text, p_signal text default null, p_confidence numeric default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  actions text[];
  scan uuid;
begin
  delete from private.picture_queue where url = p_url;
  -- A late second answer changes nothing.
  if not found or p_signal is null then
    return;
  end if;
  insert into public.image_moderation_scans (url, signal, confidence) values (p_url, p_signal, p_confidence)
  returning id into scan;
  select r.actions into actions
  from public.image_moderation_signal_rules r join public.image_moderation_agents a on a.id = r.agent_id
  where a.code = 'IMAGE_MOD_1' and a.is_active and r.signal = p_signal;
  -- What is known of the same file by now stands, such as a decision of staff.
  actions := coalesce(private.moderation_of(p_url), actions);
  if actions <> '{}' then
    perform private.moderate_picture(p_url, actions);
    perform private.tell_withheld(p_url);
    -- Whatever a machine hides, people can show again.
    perform private.open_case('image_scan', scan);
  end if;
end $$;
revoke execute on function save_image_scan from authenticated;

-- Looks again at what nobody answered for, and gives up after three days. Where others were answered for
-- meanwhile, it is the picture that no model can read: people look at it.
create function jobs.look_at_pictures_again(at timestamptz) returns void
language sql set search_path = '' as $$
  select public.save_image_scan(url, 'SENSITIVE', 0) from private.picture_queue
  where created_at < at - interval '3 days'
    and exists (select from public.image_moderation_scans where created_at > at - interval '1 day');
  delete from private.picture_queue where created_at < at - interval '3 days';
  select private.call_function('image-moderation')
  where exists (select from private.picture_queue where next_try_at <= at);
$$;

-- A picture stays hidden, also one that was restored meanwhile, or with another of the same file: as its signal asks,
-- or else masked.
create function private.keep_hidden(scan uuid) returns void
language sql security definer set search_path = '' as $$
  with hidden as (
    update public.image_moderation_scans set restored_at = null
    where id = scan and coalesce(private.moderation_of(url), '{}') = '{}'
    returning url, signal
  )
  select private.moderate_picture(h.url, coalesce(
    (select r.actions from public.image_moderation_signal_rules r where r.signal = h.signal and r.actions <> '{}' limit 1),
    '{MASK}'))
  from hidden h
$$;
revoke execute on function private.keep_hidden from anon, authenticated;

-- Staff are led to the case; the others, who may not see it, to where the picture is, unless that is private.
create function private.tell_image_scan() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  type constant text := 'IMAGE_MODERATION_' || new.signal;
  about constant uuid := (private.open_case('image_scan', new.id)).id;
begin
  perform private.notify_staff('PERM-MODERATION', type, target_type => 'moderation_case', target_id => about::text);
  perform private.notify(type, to_account => r.account_id,
    target_type => place.target_type, target_id => place.target_id::text)
  from public.image_moderation_alert_recipients r
    left join private.place_of_picture(new.url) place on place.target_type <> 'conversation'
  where not private.has_role(r.account_id, 'PERM-MODERATION');
  return null;
end $$;
create trigger tell_image_scan after insert on image_moderation_scans
  for each row when (new.signal in ('SENSITIVE', 'VIOLATION')) execute function private.tell_image_scan();


-- Pictures of profiles and Pages ---------------------------------------------------------------------------

-- They are shown small, everywhere, and without a way to reveal them: a hidden one is taken off, and put back
-- when staff restore it, unless another was chosen since.
create table private.withheld_pictures (
  url text,
  place text,
  field text,
  owner_id uuid,
  -- With its owner goes what would keep the picture.
  account_id uuid generated always as (case when place = 'profile_photos' then owner_id end) stored
    references accounts on delete cascade,
  page_id uuid generated always as (case when place <> 'profile_photos' then owner_id end) stored
    references pages on delete cascade,
  primary key (url, place, field, owner_id)
);

-- Those from whom a picture was taken off or out of the album.
create function private.owners_of_withheld(picture text) returns table (owner_id uuid, is_person boolean)
language sql stable security definer set search_path = '' as $$
  select owner_id, place = 'profile_photos' from private.withheld_pictures where url = picture
  union
  select account_id, true from public.profile_photo_history where photo_url = picture and deleted_at is null
  union
  select page_id, false from public.page_photo_history where photo_url = picture and deleted_at is null
$$;
revoke execute on function private.owners_of_withheld from anon, authenticated;

create function private.withhold_picture(picture text, is_hidden boolean) returns void
language plpgsql security definer set search_path = '' as $$
declare
  spot record;
begin
  if picture not like 'profile-media/%' then
    return;
  end if;
  for spot in select * from (values
    ('profile_photos', 'account_id', 'avatar_url'), ('profile_photos', 'account_id', 'cover_url'),
    ('pages', 'id', 'avatar_url'), ('pages', 'id', 'cover_url'), ('page_settings', 'page_id', 'boutique_cover_url')
  ) as spots (place, key, field) loop
    if is_hidden then
      execute format('with taken as (update public.%1$I set %3$I = null where %3$I = $1 returning %2$I)
        insert into private.withheld_pictures select $1, %1$L, %3$L, %2$I from taken on conflict do nothing',
        spot.place, spot.key, spot.field) using picture;
    else
      execute format('update public.%1$I set %3$I = $1 where %3$I is null and %2$I in (
        select owner_id from private.withheld_pictures where url = $1 and place = %1$L and field = %3$L)',
        spot.place, spot.key, spot.field) using picture;
    end if;
  end loop;
  if is_hidden then
    -- Taken off, it entered the album.
    update public.profile_photo_history set hidden_at = now() where photo_url = picture and hidden_at is null;
    update public.page_photo_history set hidden_at = now() where photo_url = picture and hidden_at is null;
  else
    -- Nobody goes on reading that it was removed.
    delete from public.notifications n using private.owners_of_withheld(picture) o
    where o.owner_id in (n.account_id, n.recipient_page_id)
      and n.type = 'PICTURE_REMOVED' and n.body_i18n ->> 'picture' = picture;
    update public.profile_photo_history set hidden_at = null where photo_url = picture and hidden_at is not null;
    update public.page_photo_history set hidden_at = null where photo_url = picture and hidden_at is not null;
    delete from private.withheld_pictures where url = picture;
  end if;
end $$;
revoke execute on function private.withhold_picture from anon, authenticated;

-- Tells them, or only this one.
create function private.tell_withheld(picture text, owner uuid default null) returns void
language sql security definer set search_path = '' as $$
  select private.notify('PICTURE_REMOVED',
    to_account => case when is_person then owner_id end, to_page => case when not is_person then owner_id end,
    target_type => case when is_person then 'account' else 'page' end, target_id => owner_id::text,
    body => jsonb_build_object('picture', picture))
  from private.owners_of_withheld(picture)
  where owner is null or owner_id = owner
$$;
revoke execute on function private.tell_withheld from anon, authenticated;

-- What shows which picture, or did until moderation took it off.
create view private.shown_pictures (url, target_type, target_id) as
select url, 'post', post_id from post_media
union all
select url, 'product', product_id from product_media
union all
select m.url, 'page', r.page_id from product_range_media m join product_ranges r on r.id = m.range_id
union all
select avatar_url, 'account', account_id from profile_photos
union all
select cover_url, 'account', account_id from profile_photos
union all
select avatar_url, 'page', id from pages
union all
select cover_url, 'page', id from pages
union all
select boutique_cover_url, 'page', page_id from page_settings
union all
select url, case place when 'profile_photos' then 'account' else 'page' end, owner_id from private.withheld_pictures
union all
select photo_url, 'account', account_id from profile_photo_history where deleted_at is null
union all
select photo_url, 'page', page_id from page_photo_history where deleted_at is null
union all
select attachment_url, 'conversation', conversation_id from messages where attachment_url is not null;
create index profile_photos_avatar on profile_photos (avatar_url);
create index profile_photos_cover on profile_photos (cover_url);
create index profile_photo_history_url on profile_photo_history (photo_url);
create index pages_avatar on pages (avatar_url);
create index pages_cover on pages (cover_url);
create index page_settings_cover on page_settings (boutique_cover_url);
create index page_photo_history_url on page_photo_history (photo_url);

create function private.place_of_picture(picture text) returns table (target_type text, target_id uuid)
language sql stable security definer set search_path = '' as $$
  select target_type, target_id from private.shown_pictures where url = picture limit 1
$$;
revoke execute on function private.place_of_picture from anon, authenticated;


-- Pictures that nothing shows any more ---------------------------------------------------------------------

-- For the tables that show pictures, told their columns: what a row showed may be shown by nothing else. A post that is
-- being sent again is deleted before, so that its photos are given a day.
create function private.let_go_of_pictures() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update private.uploads set kept_until = clock_timestamp() + interval '1 day'
  where url = any (array(select to_jsonb(old) ->> field from unnest(tg_argv) field));
  return null;
end $$;
create trigger let_go after delete on post_media for each row execute function private.let_go_of_pictures('url');
create trigger let_go after delete on product_media for each row execute function private.let_go_of_pictures('url');
create trigger let_go after delete on product_range_media
  for each row execute function private.let_go_of_pictures('url');
create trigger let_go after delete on messages for each row when (old.attachment_url is not null)
  execute function private.let_go_of_pictures('attachment_url');
create trigger let_go after delete or update of avatar_url, cover_url on profile_photos
  for each row execute function private.let_go_of_pictures('avatar_url', 'cover_url');
create trigger let_go after delete or update of avatar_url, cover_url on pages
  for each row execute function private.let_go_of_pictures('avatar_url', 'cover_url');
create trigger let_go after delete or update of boutique_cover_url on page_settings
  for each row execute function private.let_go_of_pictures('boutique_cover_url');
create trigger let_go after delete or update of deleted_at on profile_photo_history
  for each row execute function private.let_go_of_pictures('photo_url');
create trigger let_go after delete or update of deleted_at on page_photo_history
  for each row execute function private.let_go_of_pictures('photo_url');
create trigger let_go after delete on private.withheld_pictures
  for each row execute function private.let_go_of_pictures('url');

-- What is shown needs no second look until something lets go of it, nor does a file that is gone.
create function private.settle_uploads(at timestamptz) returns void
language sql set search_path = '' as $$
  update private.uploads u set kept_until = null
  where kept_until < at and (
    exists (select from private.shown_pictures s where s.url = u.url)
    or not exists (
      select from storage.objects o
      where o.bucket_id = split_part(u.url, '/', 1) and o.name = split_part(u.url, '/', 2)))
$$;
revoke execute on function private.settle_uploads from anon, authenticated;

-- Only the storage service deletes files: those that nothing uses any more, whoever sent them. Evidence of a Page's
-- business belongs to its request, whoever sent it, and goes with that; photos of scans have their own clean-up.
create function list_unused_photos(p_limit integer default 500)
returns table (bucket_id text, name text)
language sql stable security definer set search_path = '' as $$
  select o.bucket_id, o.name
  from private.uploads u
    join storage.objects o on o.bucket_id = split_part(u.url, '/', 1) and o.name = split_part(u.url, '/', 2)
  where u.kept_until < now()
    and not exists (select from private.shown_pictures s where s.url = u.url)
    -- Staff still have to look at it, or to judge it anew.
    and not exists (
      select from public.image_moderation_scans s
        join public.moderation_cases c on c.target_type = 'image_scan' and c.target_id = s.id
      where s.url = u.url and (c.status = 'OPEN' or exists (
        select from public.moderation_decisions d join public.ai_appeals a on a.decision_id = d.id
        where d.case_id = c.id and a.status = 'PENDING')))
  union all
  select o.bucket_id, o.name
  from storage.objects o
  where o.bucket_id = 'support-media'
    and not exists (select from public.support_ticket_media where storage_path = o.name)
    and (o.created_at < now() - interval '7 days' or exists (
      select from public.accounts where id = private.as_id(split_part(o.name, '/', 1)) and erased_at is not null))
  union all
  select o.bucket_id, o.name
  from storage.objects o
  where o.bucket_id = 'identity-media'
    and o.created_at < now() - interval '1 hour'
    and not exists (select from public.identity_verification_evidence where storage_path = o.name)
    and not exists (
      select from public.identity_verification_requests r
      where r.id::text = split_part(o.name, '/', 1) and split_part(o.name, '/', 2) = 'documents')
  limit p_limit
$$;
revoke execute on function list_unused_photos from authenticated;

-- Every night.
create function jobs.remove_unused_photos(at timestamptz) returns void
language plpgsql set search_path = '' as $$
begin
  if date_trunc('minute', at at time zone 'UTC')::time = '02:17' then
    perform private.settle_uploads(at), private.call_function('unused-photos-cleanup');
  end if;
end $$;
