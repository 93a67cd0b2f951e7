-- What the platform's team writes to people and Pages. Each recipient has a notification that leads here.

create table admin_broadcasts (
  id uuid primary key default gen_random_uuid(),
  type text not null check (type in ('ADMIN_INFO', 'ADMIN_REMINDER')),
  message text not null check (char_length(message) between 1 and 1000),
  created_at timestamptz not null default now()
);
alter table admin_broadcasts enable row level security;
create policy "staff" on admin_broadcasts for select to authenticated using ((select private.is_staff()));

create function get_admin_broadcast(p_broadcast_id uuid)
returns table (message text, created_at timestamptz, type text)
language sql stable security definer set search_path = '' as $$
  select b.message, b.created_at, b.type from public.admin_broadcasts b
  where b.id = p_broadcast_id and (private.is_staff() or exists (
    select from public.notifications n
    where n.target_type = 'admin_broadcast' and n.target_id = b.id::text
      and (n.account_id = auth.uid() or private.is_member(n.recipient_page_id))))
$$;
