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
  -- Of the last message that was there to see: one that came since shows the conversation.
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
-- Whether a Page has put it away is no business of the other side.
revoke select on conversations from authenticated;
grant select (id, type, title, page_id, last_message_at, last_message_preview, created_at) on conversations
  to authenticated;
alter table conversation_members enable row level security;
-- Nor is what the other side has read and put away: who that is, `get_conversations` tells.
create policy "own side" on conversation_members for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
create policy "hide" on conversation_members for update to authenticated
  using (private.is_caller(account_id, page_id));
grant update (hidden_at) on conversation_members to authenticated;

create function private.parties_of(conversation uuid) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array_agg(id) from (
    select page_id as id from public.conversations where id = conversation and page_id is not null
    union all select coalesce(account_id, page_id) from public.conversation_members where conversation_id = conversation) party
$$;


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
create index messages_attachment on messages (attachment_url) where attachment_url is not null;
create index messages_about_post on messages (source_post_id) where source_post_id is not null;

-- Nobody writes to an account that is closed, nor to a Page whose whole team is or that can't act: they could
-- neither read it nor answer.
create function private.can_answer(account uuid, page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.accounts where id = account and private.is_around(status))
    or private.is_run(page, 'OWNER', 'ADMIN', 'EDITOR', 'MODERATOR')
$$;

-- Whoever blocked somebody may have forgotten it; who was blocked isn't told.
create function private.require_unblocked(me uuid, others uuid[]) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  if exists (select from public.blocks where blocker_id = me and blocked_id = any (others)) then
    perform private.refuse('ERR-MESSAGING-012', 'tu as bloqué cette personne ou cette Page');
  elsif exists (select from unnest(others) other where private.is_blocked(me, other)) then
    perform private.refuse('ERR-MESSAGING-009', 'cette personne ne peut pas recevoir de message');
  end if;
end $$;

create function private.check_message() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  parties constant uuid[] := private.parties_of(new.conversation_id);
begin
  -- In another's name nobody learns of blocks: the row rules refuse it later.
  if private.is_caller(new.sender_account_id, new.sender_page_id) then
    perform private.require_unblocked(coalesce(new.sender_account_id, new.sender_page_id), parties);
    -- A block of somebody holds also where they speak for a Page.
    if exists (select from unnest(parties) party where party <> new.sender_page_id and private.is_blocked(party, auth.uid())) then
      perform private.refuse('ERR-MESSAGING-013', 'quelqu''un d''autre de l''équipe doit répondre');
    end if;
  end if;
  new.body := private.clean(new.body);
  perform private.hold_content('post', new.source_post_id);
  if new.body is null and new.attachment_url is null then
    perform private.refuse('ERR-MESSAGING-002', 'un message doit contenir un texte ou une pièce jointe');
  elsif exists (
    select from unnest(parties) party
    where party <> coalesce(new.sender_account_id, new.sender_page_id) and not private.can_answer(party, party))
  then
    perform private.refuse('ERR-MESSAGING-009', 'ce compte ou cette Page ne peut pas recevoir de message');
  elsif new.source_post_id is not null and not coalesce(private.sees_post(new.source_post_id), false)
    or new.source_product_id is not null and not exists (
      select from public.products where id = new.source_product_id and page_id = any (parties))
  then
    perform private.refuse('ERR-MESSAGING-006', 'ce message ne peut pas référencer cet élément');
  elsif new.source_order_id is not null and not exists (
    select from public.orders
    where id = new.source_order_id and page_id = any (parties)
      and coalesce(buyer_account_id, buyer_page_id) = any (parties))
  then
    perform private.refuse('ERR-MESSAGING-007', 'ce message ne peut pas référencer cette réservation');
  end if;
  perform private.limit_rate('message', 100, '1 minute');
  new.attachment_moderation_action := nullif(private.moderation_of(new.attachment_url), '{}');
  -- Threads are read page by page from a moment on, so no two messages of one may share theirs.
  update public.conversations
  set last_message_at = greatest(clock_timestamp(), last_message_at + interval '1 microsecond'),
    last_message_preview = left(new.body, 200), page_hidden_at = null
  where id = new.conversation_id
  returning last_message_at into new.created_at;
  return new;
end $$;
create trigger check_message before insert on messages for each row execute function private.check_message();

create function private.keep_attachment_moderation() returns trigger
language plpgsql as $$
begin
  perform private.moderate_picture(new.attachment_url, new.attachment_moderation_action);
  return null;
end $$;
create trigger keep_moderation after update of attachment_moderation_action on messages
  for each row when (new.attachment_url is not null) execute function private.keep_attachment_moderation();


-- Who has read a message: a row for each account on the other side, a Page's whole team included. ---------

create table message_receipts (
  message_id uuid references messages on delete cascade,
  account_id uuid references accounts on delete cascade,
  delivered_at timestamptz,
  read_at timestamptz,
  primary key (message_id, account_id)
);
create index message_receipts_unread on message_receipts (account_id) where read_at is null;
alter table message_receipts enable row level security;
create policy "own" on message_receipts for select to authenticated using (account_id = (select auth.uid()));

-- Whom a message reached. A Page's team is one reader to all but itself: who works there is nobody else's business.
create function get_message_receipts(p_message_id uuid)
returns table (message_id uuid, reader_id uuid, delivered_at timestamptz, read_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select m.id, known.reader_id, min(r.delivered_at), min(r.read_at)
  from public.messages m
    join public.conversations c on c.id = m.conversation_id
    join public.message_receipts r on r.message_id = m.id
    cross join lateral (
      select case when c.page_id = m.sender_page_id
        then (select page_id from public.conversation_members where conversation_id = c.id) else c.page_id end as page
    ) recipient
    cross join lateral (
      select case when recipient.page is null or private.is_member(recipient.page) then r.account_id end as reader_id) known
  where m.id = p_message_id and private.is_party(m.conversation_id)
  group by m.id, known.reader_id order by known.reader_id
$$;

create function private.sync_message() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  sender constant uuid := coalesce(new.sender_account_id, new.sender_page_id);
  recipient record;
begin
  -- Whoever writes has read what came before.
  update public.conversation_members
  set hidden_at = null, last_read_at = case when account_id = sender then new.created_at else last_read_at end
  where conversation_id = new.conversation_id and (hidden_at is not null or account_id = sender);

  for recipient in
    select account_id, page_id from public.conversation_members where conversation_id = new.conversation_id
    union all
    select null, page_id from public.conversations where id = new.conversation_id and page_id is not null
  loop
    continue when coalesce(recipient.account_id, recipient.page_id) = sender;
    insert into public.message_receipts (message_id, account_id)
    select new.id, recipient.account_id where recipient.account_id is not null
    union
    select new.id, account_id from public.page_members
    where page_id = recipient.page_id and accepted_at is not null
      and account_id is distinct from new.sender_account_id
      and not exists (
        select from public.page_members own
        where own.page_id = new.sender_page_id and own.account_id = page_members.account_id);
    -- A lively conversation is one piece of news, the latest.
    delete from public.notifications
    where target_type = 'conversation' and target_id = new.conversation_id::text and type = 'MESSAGE'
      and read_at is null
      and (account_id = recipient.account_id or recipient_page_id = recipient.page_id);
    perform private.notify('MESSAGE', recipient.account_id, recipient.page_id,
      new.sender_account_id, new.sender_page_id, 'conversation', new.conversation_id::text);
  end loop;
  return null;
end $$;
create trigger sync_message after insert on messages for each row execute function private.sync_message();

create function private.sync_message_deletion() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Another message may be going at this moment: whoever comes second has to see that it has gone.
  perform from public.conversations where id = old.conversation_id for no key update;
  update public.conversations c
  set (last_message_at, last_message_preview) = (
    select m.created_at, left(m.body, 200) from public.messages m
    where m.conversation_id = c.id order by m.created_at desc limit 1)
  where id = old.conversation_id and last_message_at = old.created_at;
  -- Without a message that waits for an answer, its news would lead to nothing.
  delete from public.notifications
  where target_id = old.conversation_id::text and target_type = 'conversation' and type = 'MESSAGE'
    and read_at is null
    and coalesce(actor_account_id, actor_page_id) = coalesce(old.sender_account_id, old.sender_page_id)
    and coalesce(actor_account_id, actor_page_id) is distinct from (
      select coalesce(m.sender_account_id, m.sender_page_id) from public.messages m
      where m.conversation_id = old.conversation_id order by m.created_at desc limit 1);
  return null;
end $$;
create trigger sync_deletion after delete on messages
  for each row execute function private.sync_message_deletion();
create trigger drop_reactions after delete on messages for each row execute function private.drop_reactions('message');

-- Nobody writes to who blocked them, whom they blocked, or who hears from friends only, unless to answer them.
-- To act as a Page is no way around a block.
create function private.may_write_to(conversation uuid, sender uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (
    select from unnest(private.parties_of(conversation)) party
    where party <> sender and (private.is_blocked(party, sender) or private.is_blocked(party, auth.uid())))
  and not exists (
    select from public.conversations c
      join public.conversation_members m on m.conversation_id = c.id
      join public.account_settings s on s.account_id = m.account_id
    where c.id = conversation and c.type = 'DIRECT'
      and s.allow_messages_from = 'FRIENDS_ONLY' and s.account_id <> sender
      and not private.are_friends(s.account_id, sender)
      and not exists (
        select from public.messages written
        where written.conversation_id = c.id and written.sender_account_id = s.account_id))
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


-- Gone for everybody; deleting again what is gone already is fine.
create function delete_message(p_message_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.messages where id = p_message_id and private.is_caller(sender_account_id, sender_page_id);
  if not found and exists (select from public.messages where id = p_message_id) then
    perform private.forbid('only the sender deletes a message for everybody');
  end if;
end $$;

-- Hides a message from one party, and leaves it to the others.
create table message_deletions (
  id uuid primary key default gen_random_uuid(),
  message_id uuid not null references messages on delete cascade,
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  unique (message_id, account_id),
  unique (message_id, page_id),
  check (num_nonnulls(account_id, page_id) = 1)
);
create function private.check_message_deletion() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  was_there constant boolean := exists (select from public.messages where id = new.message_id);
begin
  perform private.hold_content('message', new.message_id);
  -- Deleted for everybody at this very moment: there is nothing left to hide.
  if was_there and not exists (select from public.messages where id = new.message_id) then
    return null;
  end if;
  return new;
end $$;
create trigger check_message_deletion before insert on message_deletions
  for each row execute function private.check_message_deletion();

alter table message_deletions enable row level security;
create policy "own" on message_deletions for select to authenticated
  using (account_id = (select auth.uid()) or private.is_member(page_id));
create policy "hide" on message_deletions for insert to authenticated
  with check (private.is_caller(account_id, page_id) and exists (select from messages where id = message_id));
grant insert (message_id, account_id, page_id) on message_deletions to authenticated;


-- Reading. -----------------------------------------------------------------------------------------------

-- The conversations of the caller, or of a Page of theirs, the latest first, and who each is with. One
-- alone is found whether it is hidden, empty or neither; so are all of them with `p_all`.
create function get_conversations(
  p_page_id uuid default null, p_conversation_id uuid default null, p_search text default null,
  p_all boolean default false, p_limit integer default 30, p_offset integer default 0
) returns table (
  id uuid, type text, title text, page_id uuid, is_held boolean, other_account_id uuid, other_page_id uuid,
  last_message_at timestamptz, last_message_preview text, is_unread boolean)
language sql stable security definer set search_path = '' as $$
  with mine as (
    select conversation_id, hidden_at, last_read_at, false as is_held
    from public.conversation_members m
    where (m.account_id = case when p_page_id is null then auth.uid() end or m.page_id = p_page_id)
      and (p_conversation_id is null or m.conversation_id = p_conversation_id)
    union all
    select c.id, page_hidden_at, null, true from public.conversations c where c.page_id = p_page_id
  ), shown as (
    select c.*, mine.is_held, mine.last_read_at
    from mine join public.conversations c on c.id = mine.conversation_id
    where (p_page_id is null or private.is_member(p_page_id))
      and (p_conversation_id is null or c.id = p_conversation_id)
      and (p_all or p_conversation_id is not null or c.last_message_at > coalesce(mine.hidden_at, '-infinity'))
      and (p_search is null
        or exists (
          select from public.conversation_members m join public.profiles p on p.account_id = m.account_id
          where m.conversation_id = c.id and m.account_id <> auth.uid()
            and p.name_search like private.containing(private.sought(p_search)))
        or exists (
          select from public.pages p
          where p.id = case when mine.is_held
              then (select m.page_id from public.conversation_members m where m.conversation_id = c.id)
              else c.page_id end
            and private.search_form(p.name) like private.containing(private.sought(p_search))))
    order by c.last_message_at desc nulls last, c.id
    limit least(greatest(p_limit, 1), 100) offset greatest(p_offset, 0)
  )
  select s.id, s.type, s.title, s.page_id, s.is_held,
    other.account_id, case when s.is_held then other.page_id else s.page_id end,
    s.last_message_at, s.last_message_preview,
    p_page_id is null and coalesce(s.last_message_at > coalesce(s.last_read_at, '-infinity'), false)
  from shown s left join public.conversation_members other
    on other.conversation_id = s.id and (s.is_held or s.type = 'DIRECT' and other.account_id <> auth.uid())
  order by s.last_message_at desc nulls last, s.id
$$;

-- A page of a conversation, the newest first: what came before a moment, or all since one. With each message
-- comes what it answers and how it was reacted to, so that a thread opens with one request.
create function get_messages(
  p_conversation_id uuid, p_page_id uuid default null,
  p_before timestamptz default null, p_since timestamptz default null, p_limit integer default 15
) returns table (
  id uuid, sender_account_id uuid, sender_page_id uuid, type text, body text, attachment_url text,
  attachment_moderation_action text[], source_product_id uuid, source_post_id uuid, source_order_id uuid,
  forwarded boolean, created_at timestamptz, reply_to_id uuid, reply jsonb, reactions jsonb, my_reaction text)
language sql stable security definer set search_path = '' as $$
  select m.id, m.sender_account_id, m.sender_page_id, m.type, m.body, m.attachment_url,
    m.attachment_moderation_action, m.source_product_id, m.source_post_id, m.source_order_id,
    m.forwarded, m.created_at, m.reply_to_id,
    (select jsonb_build_object('body', left(r.body, 200), 'sender_account_id', r.sender_account_id,
        'sender_page_id', r.sender_page_id)
      from public.messages r where r.id = m.reply_to_id and r.conversation_id = m.conversation_id),
    (select coalesce(jsonb_object_agg(kind, times), '{}') from (
      select r.reaction_type as kind, count(*) as times from public.reactions r
      where r.target_id = m.id and r.target_type = 'message' group by r.reaction_type) given),
    (select r.reaction_type from public.reactions r
      where r.target_id = m.id and r.target_type = 'message' and r.actor_id = coalesce(p_page_id, auth.uid()))
  from public.messages m
  where m.conversation_id = p_conversation_id and private.is_party(p_conversation_id)
    and (p_page_id is null or private.is_member(p_page_id))
    and m.created_at < coalesce(p_before, 'infinity') and m.created_at >= coalesce(p_since, '-infinity')
    and not exists (
      select from public.message_deletions d
      where d.message_id = m.id and coalesce(d.account_id, d.page_id) = coalesce(p_page_id, auth.uid()))
  order by m.created_at desc
  limit least(greatest(p_limit, 1), 200)
$$;

-- What the caller has on the screen, from its first message to its last, is read; and so is the news of it, the
-- Page's where they read as a Page. Nothing is written twice: the lists reload at every change.
create function mark_conversation_read(
  p_conversation_id uuid, p_since timestamptz, p_until timestamptz, p_page_id uuid default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  -- Messages may have come since, on their way or after the caller had left.
  read_until constant timestamptz := case when exists (
    select from public.messages m
    where m.conversation_id = p_conversation_id and m.created_at > p_until and not exists (
      select from public.message_deletions d
      where d.message_id = m.id and coalesce(d.account_id, d.page_id) = coalesce(p_page_id, auth.uid())))
    then p_until else 'infinity' end;
begin
  if not private.is_party(p_conversation_id) or p_page_id is not null and not private.is_member(p_page_id) then
    perform private.forbid('not a party of this conversation');
  end if;
  update public.conversation_members m set last_read_at = least(read_until, c.last_message_at)
  from public.conversations c
  where c.id = p_conversation_id and m.conversation_id = c.id and m.account_id = auth.uid()
    and c.last_message_at is not null
    and least(read_until, c.last_message_at) > coalesce(m.last_read_at, '-infinity');
  update public.message_receipts r set delivered_at = now(), read_at = now()
  from public.messages m
  where m.conversation_id = p_conversation_id and m.created_at between p_since and read_until
    and r.message_id = m.id and r.account_id = auth.uid() and r.read_at is null;
  update public.notifications set read_at = now(), seen_at = coalesce(seen_at, now())
  where target_type = 'conversation' and target_id = p_conversation_id::text and read_at is null
    and read_until = 'infinity'
    and case when p_page_id is null then account_id = auth.uid() else recipient_page_id = p_page_id end;
end $$;

create function hide_page_conversation(p_conversation_id uuid, p_seen timestamptz default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.conversations set page_hidden_at = coalesce(p_seen, now())
  where id = p_conversation_id and private.may_act_as(page_id);
  if not found then
    perform private.forbid('not a conversation of a Page that you act for');
  end if;
end $$;


-- Starting. ----------------------------------------------------------------------------------------------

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
create policy "decline" on message_requests for update to authenticated
  using (to_account_id = (select auth.uid()) and status <> 'ACCEPTED')
  with check (status = 'DECLINED' and (select private.in_good_standing()));
grant update (status) on message_requests to authenticated;

-- A request between two of whom one blocks the other can't be accepted any more.
create function private.end_requests() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.message_requests set status = 'DECLINED'
  where status = 'PENDING'
    and (from_account_id = new.blocked_account_id and to_account_id = new.blocker_account_id
      or from_account_id = new.blocker_account_id and to_account_id = new.blocked_account_id);
  return null;
end $$;
create trigger end_requests after insert on blocks for each row execute function private.end_requests();

-- Whether messages, or requests to write, wait for the caller or a Page of theirs.
create function get_messages_waiting(p_page_id uuid default null) returns boolean
language sql stable security definer set search_path = '' as $$
  select case when p_page_id is null then
    exists (
      select from public.conversation_members m join public.conversations c on c.id = m.conversation_id
      where m.account_id = auth.uid()
        and c.last_message_at > greatest(m.hidden_at, m.last_read_at, '-infinity'))
    or exists (select from public.message_requests where to_account_id = auth.uid() and status = 'PENDING')
  else private.is_member(p_page_id) and exists (
    select from public.notifications n
      join public.conversations c on c.id = n.target_id::uuid
      left join public.conversation_members m on m.conversation_id = c.id and m.page_id = p_page_id
    where n.recipient_page_id = p_page_id and n.type = 'MESSAGE' and n.read_at is null
      and c.last_message_at
        > coalesce(case c.page_id when p_page_id then c.page_hidden_at else m.hidden_at end, '-infinity'))
  end
$$;

-- The conversation that a Page has with an account or another Page, opened when there is none yet. Two Pages have one,
-- in the inbox of whichever was written to first.
create function private.page_conversation(page uuid, with_account uuid, with_page uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  conversation uuid;
begin
  -- Both may write first at the same moment.
  perform from public.pages where id in (page, with_page) order by id for no key update;
  select c.id into conversation
  from public.conversation_members m join public.conversations c on c.id = m.conversation_id
  where m.account_id = with_account and c.page_id = page
    or (m.page_id, c.page_id) in ((with_page, page), (page, with_page));
  if conversation is null then
    if not private.is_member(page) then
      perform private.require_verified('SELLER_CONTACT');
    end if;
    perform private.limit_rate('conversation', 60, '1 hour');
    insert into public.conversations (type, page_id) values ('PAGE', page) returning id into conversation;
    insert into public.conversation_members (conversation_id, account_id, page_id)
    values (conversation, with_account, with_page);
  end if;
  return conversation;
end $$;

-- The caller's conversation with a Page, or that of the Page they act as.
create function start_page_conversation(p_page_id uuid, p_actor_page_id uuid default null) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := case when p_actor_page_id is null then auth.uid() end;
begin
  if not private.is_caller(me, p_actor_page_id) then
    perform private.forbid('this account may not write');
  elsif p_page_id = p_actor_page_id or not private.can_answer(null, p_page_id)
    or not private.may_address(p_page_id, p_actor_page_id)
  then
    perform private.refuse('ERR-MESSAGING-008', 'cette Page ne peut pas recevoir de message');
  end if;
  return private.page_conversation(p_page_id, me, p_actor_page_id);
end $$;

-- A Page writes first to people only with a plan; whoever has written to it, it may answer.
create function start_page_to_account_conversation(p_page_id uuid, p_target_account_id uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
begin
  if not private.may_act_as(p_page_id) then
    perform private.forbid('not a Page that you act for');
  elsif not private.can_answer(p_target_account_id, null) or not private.may_address(p_target_account_id, p_page_id)
  then
    perform private.refuse('ERR-MESSAGING-009', 'cette personne ne peut pas recevoir de message');
  elsif exists (select from public.pages where id = p_page_id and subscription_tier = 'FREE')
    and not exists (
      select from public.conversations c join public.conversation_members m on m.conversation_id = c.id
      where c.page_id = p_page_id and m.account_id = p_target_account_id and c.last_message_at is not null)
  then
    perform private.refuse('ERR-MESSAGING-010', 'une Page gratuite ne peut pas écrire en premier à un profil');
  end if;
  return private.page_conversation(p_page_id, p_target_account_id, null);
end $$;

-- A shop's conversation with whoever ordered from it, or let it know of their interest.
create function start_conversation_with_lead(p_page_id uuid, p_source_type text, p_source_id uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  buyer record;
begin
  if not private.may_manage(p_page_id) then
    perform private.forbid('not a shop that you manage');
  end if;
  select buyer_account_id as account, buyer_page_id as page into buyer
  from public.orders where p_source_type = 'order' and id = p_source_id and page_id = p_page_id
  union all
  select s.buyer_account_id, s.buyer_page_id
  from public.seller_contacts s join public.products p on p.id = s.product_id
  where p_source_type = 'seller_contact' and s.id = p_source_id and p.page_id = p_page_id;
  if not found or not private.can_answer(buyer.account, buyer.page)
    or not private.may_address(coalesce(buyer.account, buyer.page), p_page_id)
  then
    perform private.refuse('ERR-MESSAGING-009', 'cette personne ne peut pas recevoir de message');
  end if;
  return private.page_conversation(p_page_id, buyer.account, buyer.page);
end $$;


-- The conversation of two people, if there is one. They are held: both may write first at the same moment.
create function private.direct_conversation(one uuid, other uuid) returns uuid
language sql security definer set search_path = '' as $$
  select private.hold_pair(one, other);
  select c.id
  from public.conversations c
    join public.conversation_members a on a.conversation_id = c.id and a.account_id = one
    join public.conversation_members b on b.conversation_id = c.id and b.account_id = other
  where c.type = 'DIRECT'
$$;

create function private.open_direct_conversation(one uuid, other uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  conversation uuid := private.direct_conversation(one, other);
begin
  if conversation is null then
    insert into public.conversations (type) values ('DIRECT') returning id into conversation;
    insert into public.conversation_members (conversation_id, account_id)
    values (conversation, one), (conversation, other);
  end if;
  return conversation;
end $$;

-- The conversation of two people, opened when there is none yet. Those who only hear from friends get a
-- request first, also where there is a conversation in which the caller may not write.
create function start_direct_conversation(p_other_account_id uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := auth.uid();
  found_id uuid;
begin
  perform private.hold_pair(me, p_other_account_id);
  perform private.require_unblocked(me, array[p_other_account_id]);
  if not private.is_caller(me, null) then
    perform private.forbid('this account may not write');
  elsif p_other_account_id = me or not private.can_answer(p_other_account_id, null)
  then
    perform private.refuse('ERR-MESSAGING-009', 'cette personne ne peut pas recevoir de message');
  end if;
  found_id := private.direct_conversation(me, p_other_account_id);
  if found_id is not null and private.may_write_to(found_id, me) then
    return jsonb_build_object('kind', 'conversation', 'id', found_id);
  end if;
  perform private.limit_rate('conversation', 60, '1 hour');
  if private.are_friends(me, p_other_account_id) or not exists (
    select from public.account_settings
    where account_id = p_other_account_id and allow_messages_from = 'FRIENDS_ONLY')
  then
    return jsonb_build_object(
      'kind', 'conversation', 'id', private.open_direct_conversation(me, p_other_account_id));
  end if;

  select id into found_id from public.message_requests
  where from_account_id = me and to_account_id = p_other_account_id and status = 'PENDING';
  if found_id is null then
    insert into public.message_requests (from_account_id, to_account_id)
    values (me, p_other_account_id) returning id into found_id;
    perform private.notify('MESSAGE_REQUEST', to_account => p_other_account_id, by_account => me,
      target_type => 'message_request', once_in => '7 days');
  end if;
  return jsonb_build_object('kind', 'request', 'id', found_id);
end $$;

-- Opens the conversation and makes the two friends, without whom they could not write to each other.
create function accept_message_request(p_request_id uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  me constant uuid := auth.uid();
  asking constant uuid := (
    select from_account_id from public.message_requests where id = p_request_id and to_account_id = me);
  was_open boolean;
begin
  perform private.require_good_standing();
  perform private.hold_pair(me, asking);
  select status = 'PENDING' into was_open from public.message_requests
  where id = p_request_id and to_account_id = me and status <> 'DECLINED' for update;
  if not found or private.is_blocked(me, asking) then
    perform private.refuse('ERR-MESSAGING-011', 'cette demande n''attend plus de réponse');
  end if;
  if was_open then
    update public.message_requests set status = 'ACCEPTED' where id = p_request_id;
    -- In place of a friend request that is under way, which would tell them a second time.
    delete from public.friendships
    where account_a_id = least(me, asking) and account_b_id = greatest(me, asking) and status <> 'ACCEPTED';
    insert into public.friendships (account_a_id, account_b_id, requested_by, status)
    values (least(me, asking), greatest(me, asking), asking, 'ACCEPTED')
    on conflict (account_a_id, account_b_id) do nothing;
    perform private.notify('MESSAGE_REQUEST_ACCEPTED', to_account => asking, by_account => me,
      target_type => 'conversation', target_id => private.open_direct_conversation(me, asking)::text);
  end if;
  return private.open_direct_conversation(me, asking);
end $$;


alter publication supabase_realtime add table conversation_members, messages, message_requests;
