-- Posts and what people do with them.

create table posts (
  id uuid primary key default gen_random_uuid(),
  author_account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  type text not null check (type in ('TEXT', 'IMAGE', 'VIDEO')),
  body text,
  visibility text not null,
  status text not null default 'PUBLISHED' check (status in ('PUBLISHED', 'REMOVED')),
  cta_type text check (cta_type in ('MESSAGE', 'VISIT_SHOP', 'BUY_NOW')),
  cta_product_id uuid references products on delete set null,
  created_at timestamptz not null default now(),
  author_id uuid not null generated always as (coalesce(author_account_id, author_page_id)) stored,
  body_normalized text generated always as (private.search_form(body)) stored,
  check (num_nonnulls(author_account_id, author_page_id) = 1),
  -- A Page speaks to everybody, a person to members or friends.
  check (case when author_page_id is null
    then visibility in ('MEMBERS', 'FRIENDS') and cta_type is null
    else visibility = 'PUBLIC' end),
  check (cta_product_id is null or cta_type = 'BUY_NOW')
);
create index posts_newest on posts (created_at desc, id desc) where status = 'PUBLISHED';
create index posts_of_author on posts (author_id, created_at desc);
create index posts_cta_product on posts (cta_product_id) where cta_product_id is not null;
create index posts_search on posts using gin (body_normalized extensions.gin_trgm_ops);

-- Text inputs count UTF-16 units, in which most emoji are two.
create function private.typed_length(value text) returns integer
language sql immutable parallel safe as $$
  select char_length(value) + char_length(regexp_replace(value, '[\u0001-\uFFFF]', '', 'g'))
$$;

create function private.check_post() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  longest integer := case
    when new.type = 'TEXT' then 200
    when new.author_page_id is null then 2500
    else 5000
  end;
begin
  new.body := private.clean(new.body);
  if new.body is null and new.type = 'TEXT' and tg_op = 'INSERT' then
    perform private.refuse('ERR-CONTENT-001', 'le contenu de la publication est requis');
  elsif private.typed_length(new.body) > longest then
    perform private.refuse('ERR-CONTENT-002',
      format('le contenu de la publication dépasse %s caractères', longest));
  end if;
  if tg_op = 'UPDATE' then
    return new;
  end if;
  new.created_at := now();
  if new.cta_type in ('VISIT_SHOP', 'BUY_NOW') and not exists (
    select from public.pages
    where id = new.author_page_id and category in ('BOUTIQUE', 'MARQUE') and subscription_tier <> 'FREE')
  then
    perform private.refuse('ERR-CONTENT-008', 'ce bouton est réservé aux boutiques avec un abonnement');
  elsif new.cta_type = 'BUY_NOW' and not exists (
    select from public.products
    where id = new.cta_product_id and page_id = new.author_page_id and deleted_at is null)
  then
    perform private.refuse('ERR-CONTENT-005', 'un produit doit être choisi pour le bouton « Achète maintenant »');
  end if;
  return new;
end $$;
create trigger check_post before insert or update of body on posts
  for each row execute function private.check_post();


-- Who may read a post. Nobody reads those of somebody who blocked them, or whom they blocked.

-- In plpgsql, which plans them once: rules ask them for every row.
create function private.sees_post(author_account uuid, author_page uuid, visibility text, status text)
returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return case
    when author_account = auth.uid() then status = 'PUBLISHED'
    when status <> 'PUBLISHED' or auth.uid() is null then false
    when private.is_blocked(coalesce(author_account, author_page), auth.uid()) then false
    when visibility = 'FRIENDS' then private.are_friends(author_account, auth.uid())
    else true
  end;
end $$;

create function private.sees_post(post uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (
    select from public.posts p
    where p.id = post and private.sees_post(p.author_account_id, p.author_page_id, p.visibility, p.status));
end $$;

create function private.is_author(post uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.posts p
    where p.id = post and private.is_caller(p.author_account_id, p.author_page_id))
$$;

-- What is said about a post that has gone in the meantime is refused here, before a constraint does it
-- in words that the app reads as a dead session.
create function private.require_post(post uuid) returns void
language plpgsql stable as $$
begin
  if not coalesce(private.sees_post(post), false) then
    perform private.refuse('ERR-CONTENT-009', 'cette publication n''existe plus');
  end if;
end $$;

alter table posts enable row level security;
create policy "readers" on posts for select to authenticated
  using (private.sees_post(author_account_id, author_page_id, visibility, status) or (select private.is_staff()));
create policy "authors write" on posts for insert to authenticated
  with check (private.is_caller(author_account_id, author_page_id));
-- Any reader may try, so that a refusal is an error and not a silent "no rows".
create policy "authors edit" on posts for update to authenticated
  using (true) with check (private.is_caller(author_account_id, author_page_id));
grant insert (id, author_account_id, author_page_id, type, body, visibility, status, cta_type, cta_product_id),
  update (body) on posts to authenticated;


create table post_media (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references posts on delete cascade,
  url text not null check (private.is_media(url) and split_part(url, '/', 1) in ('post-media', 'product-media')),
  position integer not null check (position between 0 and 99),
  width integer check (width > 0),
  height integer check (height > 0),
  alt_text text,
  moderation_action text[] check (moderation_action <@ array['BLUR', 'MASK']),
  unique (post_id, position)
);
create index post_media_url on post_media (url);

-- A product's photo keeps what moderation decided about it, wherever it is shown.
create function private.copy_moderation() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.moderation_action := (
    select array_agg(distinct action)
    from (
      select unnest(moderation_action) from public.product_media where url = new.url
      union all
      select unnest(moderation_action) from public.post_media where url = new.url
    ) known (action));
  return new;
end $$;
create trigger copy_moderation before insert on post_media
  for each row execute function private.copy_moderation();

alter table post_media enable row level security;
create policy "readers of the post" on post_media for select to authenticated
  using (private.sees_post(post_id) or (select private.is_staff()));
create policy "authors" on post_media for insert to authenticated with check (private.is_author(post_id));
grant insert (post_id, url, position, width, height) on post_media to authenticated;

-- A post appears with all its photos or not at all. The writer chooses its id: sending it again after a lost
-- answer makes no second one. Runs as the caller, so the rules above hold.
create function publish_post(p_post jsonb, p_photos jsonb default '[]') returns void
language plpgsql set search_path = '' as $$
declare
  post constant public.posts := jsonb_populate_record(null::public.posts, p_post);
begin
  insert into public.posts
    (id, author_account_id, author_page_id, type, body, visibility, cta_type, cta_product_id)
  values (post.id, post.author_account_id, post.author_page_id, post.type, post.body, post.visibility,
    post.cta_type, post.cta_product_id)
  on conflict do nothing;
  if found then
    insert into public.post_media (post_id, url, position, width, height)
    select post.id, photo ->> 'url', place - 1, (photo ->> 'width')::integer, (photo ->> 'height')::integer
    from jsonb_array_elements(p_photos) with ordinality as given (photo, place);
  end if;
end $$;


-- Comments, in a tree of any depth. ----------------------------------------------------------------------

create table comments (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references posts on delete cascade,
  author_account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  -- The answers to a deleted comment move up.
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
  -- A typed text of 1000, behind the handle of the person answered.
  elsif private.typed_length(new.body) > 1040 then
    perform private.refuse('ERR-CONTENT-011', 'le commentaire est trop long');
  end if;
  if tg_op = 'INSERT' then
    perform private.require_post(new.post_id);
    if new.parent_comment_id is not null and not exists (
      select from public.comments
      where id = new.parent_comment_id and post_id = new.post_id and status = 'PUBLISHED')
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
  using (status = 'PUBLISHED' and private.sees_post(post_id) or (select private.is_staff()));
create policy "authors write" on comments for insert to authenticated
  with check (private.is_caller(author_account_id, author_page_id));
create policy "authors edit" on comments for update to authenticated
  using (true) with check (private.is_caller(author_account_id, author_page_id));
grant insert (id, post_id, author_account_id, author_page_id, parent_comment_id, body),
  update (body) on comments to authenticated;


-- Reposts. Sharing twice makes two. ----------------------------------------------------------------------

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
  perform private.require_post(new.post_id);
  return new;
end $$;
create trigger check_share before insert on shares for each row execute function private.check_about_post();

alter table shares enable row level security;
create policy "readers of the post" on shares for select to authenticated
  using (private.sees_post(post_id) and not private.is_blocked(coalesce(account_id, actor_page_id), (select auth.uid())));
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
  reaction_type text not null,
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

-- Each kind of target says who may see it; later areas add messages and reviews.
create function private.sees_target(target_type text, target uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return case target_type
    when 'post' then private.sees_post(target)
    when 'comment' then exists (
      select from public.comments c where c.id = target and c.status = 'PUBLISHED' and private.sees_post(c.post_id))
    else false
  end;
end $$;

-- A reaction that arrives twice is one reaction, and a new kind takes the place of the former, so that
-- taps that overtake each other still leave one row.
create function private.check_reaction() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sees_target(new.target_type, new.target_id) then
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
  delete from public.reactions r
  where r.target_id = new.target_id and r.target_type = new.target_type
    and r.actor_id = coalesce(new.account_id, new.actor_page_id);
  return new;
end $$;
create trigger check_reaction before insert on reactions
  for each row execute function private.check_reaction();

alter table reactions enable row level security;
-- Who disliked something stays between them and the platform; others get the number.
create policy "readers of the target" on reactions for select to authenticated
  using (
    account_id = (select auth.uid())
    or private.is_member(actor_page_id)
    or (reaction_type <> 'DISLIKE' and private.sees_target(target_type, target_id)));
create policy "actors react" on reactions for insert to authenticated
  with check (private.is_caller(account_id, actor_page_id));
create policy "actors take back" on reactions for delete to authenticated
  using (private.is_caller(account_id, actor_page_id));
grant insert (target_type, target_id, account_id, actor_page_id, reaction_type), delete on reactions to authenticated;

-- What is liked and disliked, such as all the comments on a post.
create function get_reaction_stats(p_target_type text, p_target_ids uuid[], p_viewer_page_id uuid default null)
returns table (target_id uuid, like_count integer, dislike_count integer, my_reaction text)
language sql stable security definer set search_path = '' as $$
  select r.target_id,
    count(*) filter (where r.reaction_type = 'LIKE'),
    count(*) filter (where r.reaction_type = 'DISLIKE'),
    max(r.reaction_type) filter (where r.actor_id = coalesce(p_viewer_page_id, auth.uid()))
  from public.reactions r
  where r.target_type = p_target_type and r.target_id = any (p_target_ids)
    and p_target_type in ('comment', 'review')
    and (p_viewer_page_id is null or private.is_member(p_viewer_page_id))
  group by r.target_id
  having private.sees_target(p_target_type, r.target_id)
$$;

create function get_negative_reaction_counts(p_target_type text, p_target_ids uuid[]) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce(jsonb_object_agg(target_id, dislike_count) filter (where dislike_count > 0), '{}')
  from public.get_reaction_stats(p_target_type, p_target_ids)
$$;

-- The numbers under a page of posts, counted here: a phone would have to fetch every row for them.
create function get_post_engagement(p_post_ids uuid[], p_viewer_page_id uuid default null)
returns table (post_id uuid, like_count integer, my_reaction text, comment_count integer, share_count integer, shared_by_me boolean)
language sql stable security definer set search_path = '' as $$
  select p.id,
    (select count(*) from public.reactions r
      where r.target_id = p.id and r.target_type = 'post' and r.reaction_type in ('LIKE', 'LOVE', 'HAHA')),
    (select r.reaction_type from public.reactions r
      where r.target_id = p.id and r.target_type = 'post' and r.actor_id = coalesce(p_viewer_page_id, auth.uid())),
    (select count(*) from public.comments c where c.post_id = p.id and c.status = 'PUBLISHED'),
    (select count(*) from public.shares s where s.post_id = p.id),
    exists (select from public.shares s where s.post_id = p.id
      and case when p_viewer_page_id is null then s.account_id = auth.uid() else s.actor_page_id = p_viewer_page_id end)
  from public.posts p
  where p.id = any (p_post_ids)
    and private.sees_post(p.author_account_id, p.author_page_id, p.visibility, p.status)
    and (p_viewer_page_id is null or private.is_member(p_viewer_page_id))
$$;


-- Views: one per post and actor, however often it is seen, and none by the author. -------------------------

create table post_views (
  post_id uuid references posts on delete cascade,
  -- The acting Page, or the account itself.
  viewer_id uuid,
  viewer_account_id uuid not null references accounts on delete cascade,
  source text not null check (source in ('FEED', 'POST_DETAIL')),
  created_at timestamptz not null default now(),
  primary key (post_id, viewer_id)
);
create index post_views_of_account on post_views (viewer_account_id);
alter table post_views enable row level security;

create function record_post_view(p_post_id uuid, p_source text, p_actor_page_id uuid default null) returns void
language sql security definer set search_path = '' as $$
  insert into public.post_views (post_id, viewer_id, viewer_account_id, source)
  select p_post_id, coalesce(p_actor_page_id, auth.uid()), auth.uid(), p_source
  where private.sees_post(p_post_id)
    and not exists (
      select from public.posts where id = p_post_id and author_id = coalesce(p_actor_page_id, auth.uid()))
    and p_source in ('FEED', 'POST_DETAIL')
    and (p_actor_page_id is null or private.is_member(p_actor_page_id))
  on conflict do nothing
$$;

create table post_cta_clicks (
  id uuid primary key default gen_random_uuid(),
  post_id uuid not null references posts on delete cascade,
  cta_type text not null check (cta_type in ('MESSAGE', 'VISIT_SHOP', 'BUY_NOW')),
  account_id uuid references accounts on delete cascade,
  actor_page_id uuid references pages on delete cascade,
  created_at timestamptz not null default now(),
  check (num_nonnulls(account_id, actor_page_id) = 1)
);
create index post_cta_clicks_of on post_cta_clicks (post_id, created_at);
create trigger check_click before insert on post_cta_clicks for each row execute function private.check_about_post();
alter table post_cta_clicks enable row level security;
create policy "actors" on post_cta_clicks for insert to authenticated
  with check (private.is_caller(account_id, actor_page_id));
grant insert (post_id, cta_type, account_id, actor_page_id) on post_cta_clicks to authenticated;


-- Deleting. ----------------------------------------------------------------------------------------------

-- Reactions hang on several kinds of target, so no constraint takes them along.
create function private.drop_reactions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.reactions where target_id = old.id and target_type = tg_argv[0];
  return null;
end $$;
create trigger drop_reactions after delete on posts for each row execute function private.drop_reactions('post');
create trigger drop_reactions after delete on comments for each row execute function private.drop_reactions('comment');

create function delete_post(p_post_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- Already gone, perhaps by this very call sent twice.
  if not exists (select from public.posts where id = p_post_id) then
    return;
  end if;
  if not private.is_author(p_post_id) then
    raise insufficient_privilege using message = 'permission denied: not your post';
  end if;
  delete from public.posts where id = p_post_id;
end $$;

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
    raise insufficient_privilege using message = 'permission denied: not your comment';
  end if;
  delete from public.comments where id = p_comment_id;
end $$;


-- The home feed. -----------------------------------------------------------------------------------------

-- How the feed is put together, as staff set it. One row.
create table feed_distribution_dist1_config (
  only_row boolean primary key default true check (only_row),
  time_mode text not null default 'RECENT' check (time_mode in ('RECENT', 'RANDOM')),
  track_views boolean not null default true,
  track_likes boolean not null default true,
  track_comments boolean not null default true,
  track_shares boolean not null default true,
  consider_followers boolean not null default true,
  consider_non_followers boolean not null default true,
  consider_country boolean not null default true,
  consider_city boolean not null default true,
  restrict_profile_reach boolean not null default false,
  repost_visibility_percent integer not null default 3 check (repost_visibility_percent between 0 and 100),
  weight_views numeric(4, 2) not null default 0.15 check (weight_views between 0 and 20),
  weight_likes numeric(4, 2) not null default 1 check (weight_likes between 0 and 20),
  weight_comments numeric(4, 2) not null default 1.3 check (weight_comments between 0 and 20),
  weight_shares numeric(4, 2) not null default 1.8 check (weight_shares between 0 and 20),
  weight_followers numeric(4, 2) not null default 2 check (weight_followers between 0 and 20),
  weight_non_followers numeric(4, 2) not null default 3 check (weight_non_followers between 0 and 20),
  weight_country numeric(4, 2) not null default 2.5 check (weight_country between 0 and 20),
  weight_city numeric(4, 2) not null default 1.5 check (weight_city between 0 and 20),
  candidate_window_days integer not null default 14 check (candidate_window_days between 1 and 90)
);
insert into feed_distribution_dist1_config default values;
alter table feed_distribution_dist1_config enable row level security;
create policy "members read" on feed_distribution_dist1_config for select to authenticated using (true);

-- Newest first. Each row carries the place to go on from, since the app may show only part of a page.
-- The conditions are those of `private.sees_post`, asked once for all rows instead of once per row.
create function get_feed(p_cursor text default null, p_limit integer default 15, p_viewer_page_id uuid default null)
returns table (
  id uuid, body text, author_account_id uuid, author_page_id uuid, visibility text,
  cta_type text, cta_product_id uuid, created_at timestamptz, next_cursor text
)
language plpgsql stable security definer set search_path = '' as $$
declare
  me constant uuid := auth.uid();
  viewers constant uuid[] := array_remove(array[me, p_viewer_page_id], null);
  before_time timestamptz := 'infinity';
  before_id uuid := 'ffffffff-ffff-ffff-ffff-ffffffffffff';
begin
  if p_viewer_page_id is not null and not private.is_member(p_viewer_page_id) then
    raise insufficient_privilege using message = 'permission denied: not a member of this Page';
  end if;
  if p_cursor is not null then
    begin
      before_time := to_timestamp(split_part(p_cursor, '_', 1)::bigint / 1000000.0);
      before_id := split_part(p_cursor, '_', 2)::uuid;
    exception when data_exception then
      perform private.refuse('ERR-CONTENT-013', 'position inconnue dans le fil');
    end;
  end if;
  return query
  select p.id, p.body, p.author_account_id, p.author_page_id, p.visibility, p.cta_type, p.cta_product_id,
    p.created_at, (extract(epoch from p.created_at) * 1000000)::bigint || '_' || p.id
  from public.posts p
  where p.status = 'PUBLISHED'
    and (p.created_at, p.id) < (before_time, before_id)
    and p.author_id not in (select b.blocked_id from public.blocks b where b.blocker_id = any (viewers))
    and p.author_id not in (select b.blocker_id from public.blocks b where b.blocked_id = any (viewers))
    and (p.visibility <> 'FRIENDS' or p.author_account_id = me or p.author_account_id in (
      select case when f.account_a_id = me then f.account_b_id else f.account_a_id end
      from public.friendships f
      where f.status = 'ACCEPTED' and (f.account_a_id = me or f.account_b_id = me)))
  order by p.created_at desc, p.id desc
  limit least(greatest(p_limit, 1), 50);
end $$;


-- Statistics for authors. --------------------------------------------------------------------------------

create function private.people(account_ids uuid[], page_ids uuid[]) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(jsonb_build_object(
    'id', id, 'displayName', name, 'handle', handle, 'kind', kind) order by name), '[]')
  from (
    select account_id as id, display_name as name, handle, 'PROFILE' as kind
    from public.profiles where account_id = any (account_ids)
    union all
    select id, name, handle, 'PAGE' from public.pages where id = any (page_ids)
  ) person
$$;

-- The author's plan decides how much there is to read.
create function get_post_stats(p_post_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  post public.posts;
  is_premium boolean;
  counted record;
  seen record;
  stats jsonb;
begin
  select * into post from public.posts where posts.id = p_post_id;
  if post.id is null or not (post.author_account_id = auth.uid() or private.is_member(post.author_page_id)) then
    raise insufficient_privilege using message = 'permission denied: not your post';
  end if;
  is_premium := case when post.author_page_id is null
    then public.is_profile_premium(post.author_account_id) else public.is_page_premium(post.author_page_id) end;

  select like_count, comment_count, share_count into counted from (
    select
      (select count(*) from public.reactions r
        where r.target_id = post.id and r.target_type = 'post' and r.reaction_type in ('LIKE', 'LOVE', 'HAHA')) as like_count,
      (select count(*) from public.comments c where c.post_id = post.id and c.status = 'PUBLISHED') as comment_count,
      (select count(*) from public.shares s where s.post_id = post.id) as share_count
  ) c;
  -- A person's followers are their friends.
  select count(*) as total, count(*) filter (where
    exists (select from public.follows f where f.follower_id = v.viewer_id and f.target_id = post.author_id)
    or private.are_friends(v.viewer_id, post.author_account_id)) as followers
  into seen from public.post_views v where v.post_id = post.id;

  stats := jsonb_build_object(
    'tier', case when is_premium then 'ADVANCED' else 'BASIC' end,
    'reactionCount', counted.like_count,
    'commentCount', counted.comment_count,
    'viewCount', seen.total,
    'followerViewPercent', coalesce(round(100.0 * seen.followers / nullif(seen.total, 0)), 0),
    'nonFollowerViewPercent', coalesce(100 - round(100.0 * seen.followers / nullif(seen.total, 0)), 0),
    'topCountries', (
      select coalesce(jsonb_agg(jsonb_build_object('country', country, 'count', views) order by views desc, country), '[]')
      from (select p.country, count(*) as views
        from public.post_views v join public.profiles p on p.account_id = v.viewer_account_id
        where v.post_id = post.id and p.country is not null
        group by p.country order by views desc, p.country limit 10) top),
    'likers', (
      select private.people(array_agg(r.account_id), array_agg(r.actor_page_id))
      from public.reactions r
      where r.target_id = post.id and r.target_type = 'post' and r.reaction_type in ('LIKE', 'LOVE', 'HAHA')));
  if is_premium then
    stats := stats || jsonb_build_object(
      'shareCount', counted.share_count,
      'totalInteractions', counted.like_count + counted.comment_count + counted.share_count,
      'topCities', (
        select coalesce(jsonb_agg(jsonb_build_object('city', city, 'count', views) order by views desc, city), '[]')
        from (select p.city, count(*) as views
          from public.post_views v join public.profiles p on p.account_id = v.viewer_account_id
          where v.post_id = post.id and p.city is not null
          group by p.city order by views desc, p.city limit 10) top),
      'sharers', (
        select private.people(array_agg(s.account_id), array_agg(s.actor_page_id))
        from public.shares s where s.post_id = post.id));
  end if;
  return stats;
end $$;


-- Telling authors. ---------------------------------------------------------------------------------------

create function private.announce_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  post public.posts;
  parent public.comments;
begin
  select * into post from public.posts where id = new.post_id;
  select * into parent from public.comments where id = new.parent_comment_id;
  if parent.id is not null then
    perform private.notify('COMMENT_REPLY', parent.author_account_id, parent.author_page_id,
      new.author_account_id, new.author_page_id, 'post', post.id::text);
  end if;
  -- Whoever is answered in their own post hears of it once.
  if coalesce(parent.author_account_id, parent.author_page_id) is distinct from post.author_id then
    perform private.notify('COMMENT_POST', post.author_account_id, post.author_page_id,
      new.author_account_id, new.author_page_id, 'post', post.id::text);
  end if;
  return null;
end $$;
create trigger announce after insert on comments for each row execute function private.announce_comment();

create function private.announce_share() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify('SHARE_POST', p.author_account_id, p.author_page_id,
    new.account_id, new.actor_page_id, 'post', p.id::text)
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
  else
    return null;
  end if;
  if not exists (
    select from public.notifications n
    where n.type = news and n.target_id = author.post_id::text
      and (n.account_id = author.author_account_id or n.recipient_page_id = author.author_page_id)
      and (n.actor_account_id = new.account_id or n.actor_page_id = new.actor_page_id)
      and n.created_at > now() - interval '1 day')
  then
    perform private.notify(news, author.author_account_id, author.author_page_id,
      new.account_id, new.actor_page_id, 'post', author.post_id::text);
  end if;
  return null;
end $$;
create trigger announce after insert on reactions for each row execute function private.announce_reaction();


alter publication supabase_realtime add table posts, comments, shares, reactions;
