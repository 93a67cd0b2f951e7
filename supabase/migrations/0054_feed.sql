-- The home feed, who saw and used its posts, and how a post did.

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
  hidden constant uuid[] := private.kept_from(me) || private.kept_from(p_viewer_page_id);
  before_time timestamptz := 'infinity';
  before_id uuid := 'ffffffff-ffff-ffff-ffff-ffffffffffff';
begin
  if p_viewer_page_id is not null and not private.is_member(p_viewer_page_id) then
    perform private.forbid('not a member of this Page');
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
    and p.author_id <> all (hidden)
    and (p.author_page_id is null or private.is_page_open(p.author_page_id))
    and (p.visibility <> 'FRIENDS' or p.author_account_id = me or p.author_account_id in (
      select case when f.account_a_id = me then f.account_b_id else f.account_a_id end
      from public.friendships f
      where f.status = 'ACCEPTED' and (f.account_a_id = me or f.account_b_id = me)))
  order by p.created_at desc, p.id desc
  limit least(greatest(p_limit, 1), 50);
end $$;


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
  where private.sees_post(p_post_id) and private.in_good_standing()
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
create index post_cta_clicks_by on post_cta_clicks (post_id, account_id, actor_page_id, created_at);

-- A second click of the day tells nothing new of somebody's interest.
create function private.check_click() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_caller(new.account_id, new.actor_page_id) and exists (
    select from public.post_cta_clicks c
    where c.post_id = new.post_id and (c.account_id = new.account_id or c.actor_page_id = new.actor_page_id)
      and c.created_at > now() - interval '1 day')
  then
    return null;
  end if;
  return new;
end $$;
create trigger check_about_post before insert on post_cta_clicks
  for each row execute function private.check_about_post();
create trigger check_click before insert on post_cta_clicks for each row execute function private.check_click();
alter table post_cta_clicks enable row level security;
create policy "actors" on post_cta_clicks for insert to authenticated
  with check (private.is_caller(account_id, actor_page_id));
grant insert (post_id, cta_type, account_id, actor_page_id) on post_cta_clicks to authenticated;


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

-- Where a post was seen most, by `city` or `country`.
create function private.top_places(post uuid, kind text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(jsonb_build_object(kind, place, 'count', views) order by views desc, place), '[]')
  from (
    select to_jsonb(p) ->> kind as place, count(*) as views
    from public.post_views v join public.profiles p on p.account_id = v.viewer_account_id
    where v.post_id = post and to_jsonb(p) ->> kind is not null
    group by place
    order by views desc, place limit 10
  ) top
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
    perform private.forbid('not your post');
  end if;
  is_premium := case when post.author_page_id is null
    then public.is_profile_premium(post.author_account_id) else public.is_page_premium(post.author_page_id) end;

  select
    (select count(*) from public.reactions r
      where r.target_id = post.id and r.target_type = 'post' and private.is_like(r.reaction_type)) as like_count,
    (select count(*) from public.comments c where c.post_id = post.id and c.status = 'PUBLISHED') as comment_count,
    (select count(*) from public.shares s where s.post_id = post.id) as share_count
  into counted;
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
    'topCountries', private.top_places(post.id, 'country'),
    'likers', (
      select private.people(array_agg(r.account_id), array_agg(r.actor_page_id))
      from public.reactions r
      where r.target_id = post.id and r.target_type = 'post' and private.is_like(r.reaction_type)));
  if is_premium then
    stats := stats || jsonb_build_object(
      'shareCount', counted.share_count,
      'totalInteractions', counted.like_count + counted.comment_count + counted.share_count,
      'topCities', private.top_places(post.id, 'city'),
      'sharers', (
        select private.people(array_agg(s.account_id), array_agg(s.actor_page_id))
        from public.shares s where s.post_id = post.id));
  end if;
  return stats;
end $$;
