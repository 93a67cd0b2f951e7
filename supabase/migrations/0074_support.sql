-- What people write to the support, and how far staff are with it.

create table support_tickets (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  title text not null check (private.typed_length(title) between 1 and 120),
  description text not null check (private.typed_length(description) between 1 and 2000),
  -- The question of the support centre below which the person began to write.
  topic_key text check (topic_key ~ '^[a-z0-9_]{1,60}$'),
  status text not null default 'OPEN' check (status in ('OPEN', 'IN_PROGRESS', 'RESOLVED')),
  created_at timestamptz not null default now()
);
create index support_tickets_of on support_tickets (account_id, created_at desc);
create index support_tickets_by_status on support_tickets (status, created_at desc);

alter table support_tickets enable row level security;
create policy "own tickets, and staff" on support_tickets for select to authenticated
  using (account_id = (select auth.uid()) or (select private.is_staff('PERM-SUPPORT')));
alter publication supabase_realtime add table support_tickets;

-- The files lie in the bucket `support-media`.
create table support_ticket_media (
  ticket_id uuid references support_tickets on delete cascade,
  position integer check (position between 1 and 2),
  storage_path text not null,
  primary key (ticket_id, position)
);
alter table support_ticket_media enable row level security;
create policy "readers of the ticket" on support_ticket_media for select to authenticated
  using (exists (select from support_tickets where id = ticket_id));

create function private.photos_of_ticket(ticket uuid) returns text[]
language sql stable security definer set search_path = '' as $$
  select array(select storage_path from public.support_ticket_media where ticket_id = ticket order by position)
$$;

create function submit_support_ticket(
  p_title text, p_description text, p_storage_paths text[] default '{}', p_topic_key text default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  ticket uuid;
begin
  perform private.require_good_standing();
  if exists (
    select from unnest(p_storage_paths) path
    where private.is_own_folder(path) is not true
      or not exists (select from storage.objects where bucket_id = 'support-media' and name = path))
  then
    perform private.refuse('ERR-SUPPORT-008', 'ces photos ne sont pas les tiennes');
  end if;

  -- The same again was sent twice by a bad network. Two at once wait for each other here.
  perform from public.accounts where id = auth.uid() for no key update;
  select id into ticket from public.support_tickets t
  where t.account_id = auth.uid() and t.created_at > now() - interval '1 hour' and t.status <> 'RESOLVED'
    and t.title = private.clean(p_title) and t.description = private.clean(p_description)
    and private.photos_of_ticket(t.id) = coalesce(p_storage_paths, '{}');
  if found then
    return ticket;
  end if;

  perform private.limit_rate('support', 5, '1 hour', 'ERR-SUPPORT-007');
  insert into public.support_tickets (account_id, title, description, topic_key)
  values (auth.uid(), private.clean(p_title), private.clean(p_description), p_topic_key)
  returning id into ticket;
  insert into public.support_ticket_media (ticket_id, position, storage_path)
  select ticket, place, path from unnest(p_storage_paths) with ordinality as photo (path, place);

  perform private.notify('SUPPORT_TICKET_RECEIVED', to_account => auth.uid(),
    target_type => 'support_ticket', target_id => ticket::text);
  perform private.notify_staff('PERM-SUPPORT', 'SUPPORT_TICKET_NEW', by_account => auth.uid(),
    target_type => 'support_ticket', target_id => ticket::text);
  return ticket;
end $$;


-- What staff do with them ------------------------------------------------------------------------------------

create function admin_search_support_tickets(
  p_status text default null, p_search text default null, p_limit integer default 200, p_offset integer default 0
)
returns table (
  id uuid, title text, status text, created_at timestamptz, author_name text, author_handle text, has_images boolean
)
language plpgsql stable security definer set search_path = '' as $$
declare
  pattern constant text := private.containing(private.sought(ltrim(p_search, ' @')));
begin
  perform private.require_staff('PERM-SUPPORT');
  return query
  select t.id, t.title, t.status, t.created_at, p.display_name, p.handle,
    exists (select from public.support_ticket_media m where m.ticket_id = t.id)
  from public.support_tickets t left join public.profiles p on p.account_id = t.account_id
  where (p_status is null or t.status = p_status)
    and (p_search is null or t.id::text like pattern or p.handle like pattern
      or private.search_form(t.title) like pattern or private.search_form(p.display_name) like pattern)
  order by t.created_at desc, t.id limit least(p_limit, 200) offset greatest(p_offset, 0);
end $$;

create function admin_get_support_ticket(p_ticket_id uuid)
returns table (
  id uuid, title text, description text, status text, account_id uuid, author_name text, author_handle text,
  media_paths text[]
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-SUPPORT');
  return query
  select t.id, t.title, t.description, t.status, t.account_id, p.display_name, p.handle,
    private.photos_of_ticket(t.id)
  from public.support_tickets t left join public.profiles p on p.account_id = t.account_id
  where t.id = p_ticket_id;
end $$;

create function admin_update_support_ticket_status(p_ticket_id uuid, p_status text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  ticket public.support_tickets;
begin
  perform private.require_staff('PERM-SUPPORT');
  select * into ticket from public.support_tickets t where t.id = p_ticket_id for update;
  if not found then
    perform private.refuse('ERR-SUPPORT-008', 'ce ticket n''existe plus');
  elsif ticket.status = p_status then
    -- A colleague was faster.
    return;
  end if;
  update public.support_tickets t set status = p_status where t.id = p_ticket_id;
  if p_status <> 'OPEN' then
    perform private.notify('SUPPORT_TICKET_' || p_status, to_account => ticket.account_id,
      target_type => 'support_ticket', target_id => p_ticket_id::text);
  end if;
  perform private.record_action('support_ticket.status', 'support_ticket', p_ticket_id::text,
    jsonb_build_object('from', ticket.status, 'to', p_status));
end $$;
