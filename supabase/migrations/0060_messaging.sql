-- Conversations between people, and between people and Pages.

create table conversations (
  id uuid primary key default gen_random_uuid(),
  type text not null check (type in ('DIRECT', 'PAGE')),
  title text,
  -- The Page in whose inbox the conversation lies.
  page_id uuid references pages on delete cascade,
  last_message_at timestamptz,
  last_message_preview text,
  page_hidden_at timestamptz,
  created_at timestamptz not null default now(),
  check ((type = 'PAGE') = (page_id is not null))
);
create index conversations_of_page on conversations (page_id, last_message_at desc);

-- Both people of a direct conversation; of a Page's conversation only the other side.
create table conversation_members (
  id uuid primary key default gen_random_uuid(),
  conversation_id uuid not null references conversations on delete cascade,
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  last_read_at timestamptz,
  hidden_at timestamptz,
  unique (conversation_id, account_id),
  unique (conversation_id, page_id),
  check (num_nonnulls(account_id, page_id) = 1)
);
create index conversation_members_of_account on conversation_members (account_id);
create index conversation_members_of_page on conversation_members (page_id);

create function private.is_party(conversation uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.conversation_members
    where conversation_id = conversation and (account_id = auth.uid() or private.is_member(page_id)))
  or exists (
    select from public.conversations where id = conversation and private.is_member(page_id))
$$;

alter table conversations enable row level security;
create policy "parties" on conversations for select to authenticated using (private.is_party(id));
alter table conversation_members enable row level security;
create policy "parties" on conversation_members for select to authenticated
  using (account_id = (select auth.uid()) or private.is_party(conversation_id));


create table messages (
  id uuid primary key default gen_random_uuid(),
  conversation_id uuid not null references conversations on delete cascade,
  sender_account_id uuid references accounts on delete cascade,
  sender_page_id uuid references pages on delete cascade,
  type text not null default 'TEXT' check (type in ('TEXT', 'IMAGE')),
  body text constraint messages_body_length check (char_length(body) <= 1000),
  attachment_url text check (private.is_media(attachment_url)),
  attachment_moderation_action text[] check (attachment_moderation_action <@ array['BLUR', 'MASK']),
  -- A reply outlives the message that it answers.
  reply_to_id uuid,
  forwarded boolean not null default false,
  source_product_id uuid references products on delete set null,
  source_order_id uuid,
  source_post_id uuid references posts on delete set null,
  created_at timestamptz not null default clock_timestamp(),
  check (num_nonnulls(sender_account_id, sender_page_id) = 1)
);
create index messages_of_conversation on messages (conversation_id, created_at desc);
create index messages_about_post on messages (source_post_id) where source_post_id is not null;

create function private.check_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.body := private.clean(new.body);
  if new.body is null and new.attachment_url is null then
    perform private.refuse('ERR-MESSAGING-002', 'un message doit contenir un texte ou une pièce jointe');
  elsif new.source_post_id is not null and not coalesce(private.sees_post(new.source_post_id), false)
    or new.source_product_id is not null
      and not exists (select from public.products where id = new.source_product_id)
  then
    perform private.refuse('ERR-MESSAGING-006', 'ce message se rapporte à un contenu qui n''existe plus');
  end if;
  new.attachment_moderation_action := private.moderation_of(new.attachment_url);
  new.created_at := clock_timestamp();
  return new;
end $$;
create trigger check_message before insert on messages for each row execute function private.check_message();

create function private.follow_message() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  conversation public.conversations;
begin
  update public.conversations
  set last_message_at = new.created_at, last_message_preview = left(new.body, 200), page_hidden_at = null
  where id = new.conversation_id
  returning * into conversation;
  -- Whoever writes has read what came before.
  update public.conversation_members
  set hidden_at = null,
    last_read_at = case when coalesce(account_id, page_id) = coalesce(new.sender_account_id, new.sender_page_id)
      then new.created_at else last_read_at end
  where conversation_id = new.conversation_id;

  perform private.notify('MESSAGE', to_account => m.account_id, to_page => m.page_id,
    by_account => new.sender_account_id, by_page => new.sender_page_id,
    target_type => 'conversation', target_id => conversation.id::text)
  from public.conversation_members m
  where m.conversation_id = conversation.id;
  if conversation.page_id is not null then
    perform private.notify('MESSAGE', to_page => conversation.page_id,
      by_account => new.sender_account_id, by_page => new.sender_page_id,
      target_type => 'conversation', target_id => conversation.id::text);
  end if;
  return null;
end $$;
create trigger follow_message after insert on messages for each row execute function private.follow_message();

-- Nobody writes to who blocked them, whom they blocked, or who hears from friends only.
create function private.may_write_to(conversation uuid, sender uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (
    select from public.conversations c
      left join public.conversation_members m on m.conversation_id = c.id
      left join public.account_settings s on s.account_id = m.account_id and c.type = 'DIRECT'
    where c.id = conversation
      and (private.is_blocked(c.page_id, sender)
        or private.is_blocked(coalesce(m.account_id, m.page_id), sender)
        or (s.allow_messages_from = 'FRIENDS_ONLY' and s.account_id <> sender
          and not private.are_friends(s.account_id, sender))))
$$;

alter table messages enable row level security;
create policy "parties read" on messages for select to authenticated using (private.is_party(conversation_id));
create policy "parties write" on messages for insert to authenticated
  with check (
    private.is_caller(sender_account_id, sender_page_id)
    and private.may_write_to(conversation_id, coalesce(sender_account_id, sender_page_id))
    and (exists (
        select from conversation_members m
        where m.conversation_id = messages.conversation_id
          and (m.account_id = sender_account_id or m.page_id = sender_page_id))
      or exists (
        select from conversations c where c.id = messages.conversation_id and c.page_id = sender_page_id)));
grant insert (id, conversation_id, sender_account_id, sender_page_id, type, body, attachment_url, reply_to_id,
  forwarded, source_product_id, source_order_id, source_post_id) on messages to authenticated;


create table message_requests (
  id uuid primary key default gen_random_uuid(),
  from_account_id uuid not null references accounts on delete cascade,
  to_account_id uuid not null references accounts on delete cascade,
  status text not null default 'PENDING' check (status in ('PENDING', 'ACCEPTED', 'DECLINED')),
  created_at timestamptz not null default now()
);
create unique index message_requests_open on message_requests (to_account_id, from_account_id) where status = 'PENDING';
alter table message_requests enable row level security;
create policy "the two" on message_requests for select to authenticated
  using (from_account_id = (select auth.uid()) or to_account_id = (select auth.uid()));


-- The caller's conversation with a Page, or that of the Page they act as; opened when there is none yet.
create function start_page_conversation(p_page_id uuid, p_actor_page_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := case when p_actor_page_id is null then auth.uid() end;
  conversation uuid;
begin
  if not private.is_caller(me, p_actor_page_id) then
    perform private.forbid('this account may not write');
  elsif not exists (
    select from public.pages where id = p_page_id and deleted_at is null for update)
    or p_page_id = p_actor_page_id or private.is_blocked(coalesce(me, p_actor_page_id), p_page_id)
  then
    perform private.refuse('ERR-MESSAGING-008', 'cette Page ne peut pas recevoir de message');
  end if;
  select c.id into conversation
  from public.conversations c join public.conversation_members m on m.conversation_id = c.id
  where c.page_id = p_page_id and (m.account_id = me or m.page_id = p_actor_page_id);
  if conversation is null then
    insert into public.conversations (type, page_id) values ('PAGE', p_page_id) returning id into conversation;
    insert into public.conversation_members (conversation_id, account_id, page_id)
    values (conversation, me, p_actor_page_id);
  end if;
  return conversation;
end $$;


-- The conversation of two people, opened when there is none yet; those who only hear from friends get a
-- request first.
create function start_direct_conversation(p_other_account_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := auth.uid();
  found_id uuid;
begin
  if not private.is_caller(me, null) then
    perform private.forbid('this account may not write');
  elsif p_other_account_id = me or private.is_blocked(me, p_other_account_id)
    or not exists (select from public.accounts where id = p_other_account_id and status <> 'DELETED')
  then
    perform private.refuse('ERR-MESSAGING-009', 'cette personne ne peut pas recevoir de message');
  end if;
  -- Both may write first at the same moment.
  perform pg_advisory_xact_lock(hashtextextended(
    least(me, p_other_account_id)::text || greatest(me, p_other_account_id)::text, 0));

  select c.id into found_id
  from public.conversations c
    join public.conversation_members mine on mine.conversation_id = c.id and mine.account_id = me
    join public.conversation_members theirs
      on theirs.conversation_id = c.id and theirs.account_id = p_other_account_id
  where c.type = 'DIRECT';
  if found_id is not null then
    return jsonb_build_object('kind', 'conversation', 'id', found_id);
  end if;

  if private.are_friends(me, p_other_account_id) or not exists (
    select from public.account_settings
    where account_id = p_other_account_id and allow_messages_from = 'FRIENDS_ONLY')
  then
    insert into public.conversations (type) values ('DIRECT') returning id into found_id;
    insert into public.conversation_members (conversation_id, account_id)
    values (found_id, me), (found_id, p_other_account_id);
    return jsonb_build_object('kind', 'conversation', 'id', found_id);
  end if;

  select id into found_id from public.message_requests
  where from_account_id = me and to_account_id = p_other_account_id and status = 'PENDING';
  if found_id is null then
    insert into public.message_requests (from_account_id, to_account_id)
    values (me, p_other_account_id) returning id into found_id;
    perform private.notify('MESSAGE_REQUEST', to_account => p_other_account_id, by_account => me,
      target_type => 'message_request', target_id => found_id::text);
  end if;
  return jsonb_build_object('kind', 'request', 'id', found_id);
end $$;


alter publication supabase_realtime add table conversations, conversation_members, messages, message_requests;
