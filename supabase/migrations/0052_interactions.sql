-- What people do with posts: comments, shares and reactions.

-- Comments, in a tree of any depth. ----------------------------------------------------------------------

create table comments (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references posts on delete cascade,
  author_account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  -- The replies to a deleted comment move up.
  parent_comment_id uuid references comments on delete set null,
  body text not null,
  status text not null default 'PUBLISHED' check (status in ('PUBLISHED', 'REMOVED')),
  created_at timestamptz not null default now(),
  body_normalized text generated always as (private.search_form(body)) stored,
  check (num_nonnulls(author_account_id, author_page_id) = 1)
);
create index comments_of_post on comments (post_id, created_at) where status = 'PUBLISHED';
create index comments_of_parent on comments (parent_comment_id);
create index comments_of_account on comments (author_account_id);
create index comments_of_page on comments (author_page_id);

create function private.check_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.body := private.clean(new.body);
  if new.body is null then
    perform private.refuse('ERR-CONTENT-010', 'le commentaire est vide');
  -- 1000 typed characters, after the handle of the person who gets the reply.
  elsif private.typed_length(new.body) > 1040 then
    perform private.refuse('ERR-CONTENT-011', 'le commentaire est trop long');
  end if;
  if tg_op = 'INSERT' then
    perform private.require_post(new.post_id, new.author_page_id);
    perform private.limit_rate('comment', 200, '1 hour');
    perform private.hold_content('comment', new.parent_comment_id);
    if new.parent_comment_id is not null and not exists (
      select from public.comments
      where id = new.parent_comment_id and post_id = new.post_id and status = 'PUBLISHED'
        and private.may_address(coalesce(author_account_id, author_page_id), new.author_page_id))
    then
      perform private.refuse('ERR-CONTENT-012', 'ce commentaire n''existe plus');
    end if;
  end if;
  return new;
end $$;
create trigger check_comment before insert or update of body on comments
  for each row execute function private.check_comment();

alter table comments enable row level security;
create policy "readers of the post" on comments for select to authenticated
  using (
    status = 'PUBLISHED' and private.sees_post(post_id)
      and coalesce(author_account_id, author_page_id) <> all ((select private.kept_from())::uuid[])
    or (select private.is_staff('PERM-MODERATION')));
create policy "authors write" on comments for insert to authenticated
  with check (private.is_caller(author_account_id, author_page_id));
create policy "authors edit" on comments for update to authenticated
  using (true) with check (private.is_caller(author_account_id, author_page_id));
grant insert (id, post_id, author_account_id, author_page_id, parent_comment_id, body),
  update (body) on comments to authenticated;

-- All comments on a post, oldest first. Whether its readers may see it is asked once here, where the rule above asks
-- it for each.
create function get_comments(p_post_id uuid)
returns table (
  id uuid, body text, author_account_id uuid, author_page_id uuid, parent_comment_id uuid, created_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select id, body, author_account_id, author_page_id, parent_comment_id, created_at
  from public.comments
  where post_id = p_post_id and status = 'PUBLISHED' and (
    (select private.sees_post(p_post_id))
      and coalesce(author_account_id, author_page_id) <> all ((select private.kept_from())::uuid[])
    or (select private.is_staff('PERM-MODERATION')))
  order by created_at, id
$$;

create function delete_comment(p_comment_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  comment public.comments;
begin
  select * into comment from public.comments where id = p_comment_id;
  if comment.id is null then
    return;
  end if;
  if not private.is_caller(comment.author_account_id, comment.author_page_id) then
    perform private.forbid('not your comment');
  end if;
  -- Removed ones keep their row, as posts do.
  delete from public.comments where id = p_comment_id and status = 'PUBLISHED';
end $$;


-- Reposts. Sharing twice makes two; the author hears of the first of a day. -------------------------------

create table shares (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references posts on delete cascade,
  account_id uuid references accounts on delete cascade,
  actor_page_id uuid references pages on delete cascade,
  comment text check (private.typed_length(comment) <= 1000),
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, actor_page_id) = 1)
);
create index shares_newest on shares (created_at desc);
create index shares_of_post on shares (post_id);
create index shares_of_account on shares (account_id, created_at desc);
create index shares_of_page on shares (actor_page_id, created_at desc);

create function private.check_about_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_post(new.post_id, new.actor_page_id);
  perform private.limit_rate(tg_table_name, 60, '1 hour');
  return new;
end $$;
create trigger check_share before insert on shares for each row execute function private.check_about_post();

alter table shares enable row level security;
create policy "readers of the post" on shares for select to authenticated
  using (private.sees_post(post_id)
    and coalesce(account_id, actor_page_id) <> all ((select private.kept_from())::uuid[]));
create policy "sharers" on shares for insert to authenticated
  with check (private.is_caller(account_id, actor_page_id));
grant insert (id, post_id, account_id, actor_page_id, comment) on shares to authenticated;


-- Reactions to posts, comments, messages and reviews: one per actor and target. ---------------------------

create table reactions (
  id uuid primary key default gen_random_uuid(),
  target_type text not null check (target_type in ('post', 'comment', 'message', 'review')),
  target_id uuid not null,
  account_id uuid references accounts on delete cascade,
  actor_page_id uuid references pages on delete cascade,
  reaction_type text not null
    check (reaction_type in ('LIKE', 'DISLIKE', 'LOVE', 'HAHA', 'SAD', 'BROKEN_HEART', 'ANGRY')),
  created_at timestamptz not null default now(),
  actor_id uuid not null generated always as (coalesce(account_id, actor_page_id)) stored,
  check (num_nonnulls(account_id, actor_page_id) = 1),
  check (reaction_type = any (case
    when target_type in ('comment', 'review') then array['LIKE', 'DISLIKE']
    else array['LIKE', 'LOVE', 'HAHA', 'SAD', 'BROKEN_HEART', 'ANGRY'] end))
);
-- The kind stands in the index, so that counting never reads the table.
create unique index reactions_of_target on reactions (target_id, target_type, actor_id) include (reaction_type);
create index reactions_by_account on reactions (account_id);
create index reactions_by_page on reactions (actor_page_id);

-- Each kind of target says who may see it.
create function private.sees_target(target_type text, target uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return case target_type
    when 'post' then private.sees_post(target)
    when 'comment' then exists (
      select from public.comments c
      where c.id = target and c.status = 'PUBLISHED' and private.sees_post(c.post_id)
        and private.may_address(coalesce(c.author_account_id, c.author_page_id), null))
    when 'review' then exists (select from public.reviews r where r.id = target and r.status = 'PUBLISHED')
    when 'message' then exists (
      select from public.messages m where m.id = target and private.is_party(m.conversation_id))
    else false
  end;
end $$;

create function private.author_of(target_type text, target uuid) returns uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return case target_type
    when 'post' then (select author_id from public.posts where id = target)
    when 'comment' then (select coalesce(author_account_id, author_page_id) from public.comments where id = target)
    when 'review' then (select author_id from public.reviews where id = target)
    when 'message' then (select coalesce(sender_account_id, sender_page_id) from public.messages where id = target)
  end;
end $$;

-- A reaction that arrives twice is one reaction, and a new kind takes the place of the former, so that
-- taps that overtake each other still leave one row.
create function private.check_reaction() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- No constraint takes reactions along, so one that came during the deletion would stay behind.
  perform private.hold_content(new.target_type, new.target_id);
  if not private.sees_target(new.target_type, new.target_id)
    or not private.may_address(private.author_of(new.target_type, new.target_id), new.actor_page_id)
    -- A Page's team reads its messages, and reacts to them as the Page.
    or new.target_type = 'message' and coalesce(new.account_id, new.actor_page_id) <> all (
      private.parties_of((select conversation_id from public.messages where id = new.target_id)))
  then
    perform private.refuse('ERR-CONTENT-009', 'cette publication n''existe plus');
  end if;
  -- Nobody learns what others chose by trying it in their name.
  if private.is_caller(new.account_id, new.actor_page_id) and exists (
    select from public.reactions r
    where r.target_id = new.target_id and r.target_type = new.target_type and r.reaction_type = new.reaction_type
      and r.actor_id = coalesce(new.account_id, new.actor_page_id))
  then
    return null;
  end if;
  perform private.limit_rate('reaction', 300, '1 hour');
  delete from public.reactions r
  where r.target_id = new.target_id and r.target_type = new.target_type
    and r.actor_id = coalesce(new.account_id, new.actor_page_id);
  return new;
end $$;
create trigger check_reaction before insert on reactions
  for each row execute function private.check_reaction();

alter table reactions enable row level security;
create policy "readers of the target" on reactions for select to authenticated
  using (
    account_id = (select auth.uid())
    or private.is_member(actor_page_id)
    or (reaction_type <> 'DISLIKE' and actor_id <> all ((select private.kept_from())::uuid[])
      and private.sees_target(target_type, target_id)));
create policy "actors react" on reactions for insert to authenticated
  with check (private.is_caller(account_id, actor_page_id));
grant insert (target_type, target_id, account_id, actor_page_id, reaction_type) on reactions to authenticated;
-- Readers hear that something was reacted to, and ask for the numbers. By whom is for the author of a post alone,
-- in `get_post_stats`.
revoke select on reactions from authenticated;
grant select (id, target_type, target_id) on reactions to authenticated;

create function take_back_reaction(p_target_type text, p_target_id uuid, p_actor_page_id uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.is_caller(case when p_actor_page_id is null then auth.uid() end, p_actor_page_id) then
    perform private.forbid('this account may not take back for this actor');
  end if;
  delete from public.reactions
  where target_type = p_target_type and target_id = p_target_id and actor_id = coalesce(p_actor_page_id, auth.uid());
end $$;

-- What is liked and disliked, such as all the comments on a post.
create function get_reaction_stats(p_target_type text, p_target_ids uuid[], p_viewer_page_id uuid default null)
returns table (target_id uuid, like_count integer, dislike_count integer, my_reaction text)
language sql stable security definer set search_path = '' as $$
  -- What `private.sees_target` says of each, asked once for each post: there may be thousands of comments on one.
  with asked as materialized (
    select id, post_id, coalesce(author_account_id, author_page_id) as author from public.comments
    where p_target_type = 'comment' and id = any (p_target_ids) and status = 'PUBLISHED'
  ), about as materialized (
    select distinct post_id from asked
  ), seen as (
    select id from asked
    where post_id in (select post_id from about where private.sees_post(post_id))
      and author <> all ((select private.kept_from())::uuid[])
    union all
    select id from public.reviews
    where p_target_type = 'review' and id = any (p_target_ids) and status = 'PUBLISHED'
  )
  select r.target_id,
    count(*) filter (where r.reaction_type = 'LIKE'),
    count(*) filter (where r.reaction_type = 'DISLIKE'),
    max(r.reaction_type) filter (where r.actor_id = coalesce(p_viewer_page_id, auth.uid()))
  from public.reactions r join seen on seen.id = r.target_id
  where r.target_type = p_target_type and (p_viewer_page_id is null or private.is_member(p_viewer_page_id))
  group by r.target_id
$$;

-- Of the reactions to a post, those that count as likes.
create function private.is_like(reaction_type text) returns boolean
language sql immutable parallel safe as $$
  select reaction_type in ('LIKE', 'LOVE', 'HAHA')
$$;

-- The numbers under a page of posts, counted here: a phone would have to fetch every row for them.
create function get_post_engagement(p_post_ids uuid[], p_viewer_page_id uuid default null)
returns table (
  post_id uuid, like_count integer, reaction_count integer, my_reaction text,
  comment_count integer, share_count integer, shared_by_me boolean)
language sql stable security definer set search_path = '' as $$
  select p.id,
    (select count(*) from public.reactions r
      where r.target_id = p.id and r.target_type = 'post' and private.is_like(r.reaction_type)),
    (select count(*) from public.reactions r where r.target_id = p.id and r.target_type = 'post'),
    (select r.reaction_type from public.reactions r
      where r.target_id = p.id and r.target_type = 'post' and r.actor_id = coalesce(p_viewer_page_id, auth.uid())),
    (select count(*) from public.comments c
      where c.post_id = p.id and c.status = 'PUBLISHED'
        and coalesce(c.author_account_id, c.author_page_id) <> all ((select private.kept_from())::uuid[])),
    (select count(*) from public.shares s where s.post_id = p.id),
    exists (select from public.shares s where s.post_id = p.id
      and case when p_viewer_page_id is null then s.account_id = auth.uid() else s.actor_page_id = p_viewer_page_id end)
  from public.posts p
  where p.id = any (p_post_ids)
    and private.sees_post(p.author_account_id, p.author_page_id, p.visibility, p.status)
    and (p_viewer_page_id is null or private.is_member(p_viewer_page_id))
$$;

-- What the cards of these posts show beside their texts, in one reply. Runs as the caller.
create function get_posts_surroundings(p_post_ids uuid[], p_viewer_page_id uuid default null) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'engagement', (
      select coalesce(jsonb_agg(e), '[]') from public.get_post_engagement(p_post_ids, p_viewer_page_id) e),
    'media', (
      select coalesce(jsonb_agg(m order by m.post_id, m.position), '[]')
      from (
        select post_id, position, url, alt_text, width, height, moderation_action
        from public.post_media where post_id = any (p_post_ids)) m),
    'authors', (
      select public.get_authors(
        coalesce(array_agg(distinct author_account_id) filter (where author_account_id is not null), '{}'),
        coalesce(array_agg(distinct author_page_id) filter (where author_page_id is not null), '{}'))
      from public.posts where id = any (p_post_ids)))
$$;

-- Reactions hang on several kinds of target, so no constraint takes them along.
create function private.drop_reactions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.reactions where target_id = old.id and target_type = tg_argv[0];
  return null;
end $$;
create trigger drop_reactions after delete on posts for each row execute function private.drop_reactions('post');

-- Nor does its news, which would lead to nothing. What was written to very many about it would take too long.
create function private.drop_news() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.notifications
  where target_id = old.id::text and target_type = 'post' and type <> 'PROSPECTION_POST';
  return null;
end $$;
create trigger drop_news after delete on posts for each row execute function private.drop_news();
create trigger drop_reactions after delete on comments for each row execute function private.drop_reactions('comment');
create trigger drop_reactions after delete on reviews for each row execute function private.drop_reactions('review');


-- Telling authors. ---------------------------------------------------------------------------------------

create function private.announce_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  post public.posts;
  parent public.comments;
begin
  select * into post from public.posts where id = new.post_id;
  select * into parent from public.comments where id = new.parent_comment_id;
  -- Several in a row are told once.
  if parent.id is not null then
    perform private.notify('COMMENT_REPLY', parent.author_account_id, parent.author_page_id,
      new.author_account_id, new.author_page_id, 'post', post.id::text, once_in => '1 minute');
  end if;
  -- Whoever gets a reply in their own post hears of it once.
  if coalesce(parent.author_account_id, parent.author_page_id) is distinct from post.author_id then
    perform private.notify('COMMENT_POST', post.author_account_id, post.author_page_id,
      new.author_account_id, new.author_page_id, 'post', post.id::text, once_in => '1 minute');
  end if;
  return null;
end $$;
create trigger announce after insert on comments for each row execute function private.announce_comment();

create function private.announce_share() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify('SHARE_POST', p.author_account_id, p.author_page_id,
    new.account_id, new.actor_page_id, 'post', p.id::text, once_in => '1 day')
  from public.posts p where p.id = new.post_id;
  return null;
end $$;
create trigger announce after insert on shares for each row execute function private.announce_share();

-- Taking a reaction back and giving another is not news.
create function private.announce_reaction() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  author record;
  news constant text := 'REACTION_' || upper(new.target_type);
begin
  if new.target_type = 'post' then
    select author_account_id, author_page_id, id as post_id into author from public.posts where id = new.target_id;
  elsif new.target_type = 'comment' and new.reaction_type = 'LIKE' then
    select author_account_id, author_page_id, post_id into author from public.comments where id = new.target_id;
  elsif new.target_type = 'message' then
    -- Shown in the conversation; told only to those who want a push for it.
    perform private.queue_pushes(array[jsonb_populate_record(null::public.notifications, jsonb_build_object(
      'type', news, 'account_id', m.sender_account_id, 'recipient_page_id', m.sender_page_id,
      'actor_account_id', new.account_id, 'actor_page_id', new.actor_page_id,
      'target_type', 'conversation', 'target_id', m.conversation_id))])
    from public.messages m where m.id = new.target_id;
    return null;
  else
    return null;
  end if;
  perform private.notify(news, author.author_account_id, author.author_page_id,
    new.account_id, new.actor_page_id, 'post', author.post_id::text, once_in => '1 day');
  return null;
end $$;
create trigger announce after insert on reactions for each row execute function private.announce_reaction();


alter publication supabase_realtime add table comments, shares, reactions;
