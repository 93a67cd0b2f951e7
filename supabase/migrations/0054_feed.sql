-- The home feed, who saw and used its posts, and how a post did.

-- The home feed. -----------------------------------------------------------------------------------------

-- What puts the feed in order, for staff to switch on and off. Without it, posts come newest first.
create table feed_distribution_agents (
  id uuid primary key default gen_random_uuid(),
  code text not null unique,
  name text not null,
  is_active boolean not null default true
);
insert into feed_distribution_agents (code, name) values ('DIST_1', 'Distribution du fil');
alter table feed_distribution_agents enable row level security;
create policy "staff" on feed_distribution_agents for select to authenticated using ((select private.is_staff('PERM-AI')));

-- How it does so. One row.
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

-- The feed goes back in time by rounds of 45 posts. Within a round, those come first that are fresh, that much
-- happens around and whose author suits the reader, each as staff weigh it. So old posts never push away new
-- ones, and a page costs the same however full the place is.
-- Each row carries the place to go on from, since the app may show only part of a page: the ends of its round,
-- and what was shown of it. The conditions are those of `private.sees_post`, asked once for all rows.
create function get_feed(p_cursor text default null, p_limit integer default 15, p_viewer_page_id uuid default null)
returns table (
  id uuid, body text, author_account_id uuid, author_page_id uuid, visibility text,
  cta_type text, cta_product_id uuid, created_at timestamptz, next_cursor text
)
language plpgsql stable security definer set search_path = '' as $$
declare
  round_size constant integer := 45;
  me constant uuid := auth.uid();
  hidden constant uuid[] := private.kept_from(me) || private.kept_from(p_viewer_page_id);
  friends constant uuid[] := array(
    select case when f.account_a_id = me then f.account_b_id else f.account_a_id end
    from public.friendships f
    where f.status = 'ACCEPTED' and (f.account_a_id = me or f.account_b_id = me));
  followed constant uuid[] := friends || array(
    select f.target_id from public.follows f where f.follower_id = coalesce(p_viewer_page_id, me));
  rules public.feed_distribution_dist1_config;
  is_ranked boolean;
  oldest timestamptz := '-infinity';
  home public.profiles;
  missing integer := least(greatest(p_limit, 1), 50);
  place text[] := string_to_array(p_cursor, '_');
  from_time timestamptz := now();
  from_id uuid := 'ffffffff-ffff-ffff-ffff-ffffffffffff';
  -- Null for a round that nothing was shown of yet.
  to_time timestamptz;
  to_id uuid;
  shown text := '';
  found_any boolean;
  is_empty boolean := p_cursor is null;
  is_last boolean;
  post record;
  bounds text;
begin
  if p_viewer_page_id is not null and not private.is_member(p_viewer_page_id) then
    perform private.forbid('not a member of this Page');
  end if;
  if p_cursor is not null then
    begin
      from_time := to_timestamp(place[1]::bigint / 1000000.0);
      from_id := place[2]::uuid;
      to_time := to_timestamp(place[3]::bigint / 1000000.0);
      to_id := place[4]::uuid;
      shown := coalesce(place[5], '');
    exception when data_exception then
      perform private.refuse('ERR-CONTENT-013', 'position inconnue dans le fil');
    end;
  end if;

  select * into rules from public.feed_distribution_dist1_config;
  select a.is_active into is_ranked from public.feed_distribution_agents a where a.code = 'DIST_1';
  select * into home from public.profiles where account_id = me;
  -- Not where the feed had gone past it already, see below.
  if is_ranked and coalesce(to_time > now() - make_interval(days => rules.candidate_window_days), true) then
    oldest := now() - make_interval(days => rules.candidate_window_days);
  end if;

  loop
    found_any := false;
    is_last := to_time is null;
    for post in
      with round as (
        select p.*, count(*) over () as size, row_number() over newest_last as freshness,
          first_value(p.created_at) over newest_last as end_time, first_value(p.id) over newest_last as end_id
        from (
          select * from public.posts p
          where p.status = 'PUBLISHED'
            and (p.created_at, p.id) < (from_time, from_id)
            and (to_time is null or (p.created_at, p.id) >= (to_time, to_id))
            and p.created_at > oldest
            and p.author_id <> all (hidden)
            and (p.author_page_id is null or private.is_page_open(p.author_page_id))
            and (p.visibility <> 'FRIENDS' or p.author_account_id = me or p.author_account_id = any (friends))
            and (not is_ranked or not rules.restrict_profile_reach or p.author_account_id is null
              or p.author_account_id = me or p.author_account_id = any (followed)
              or public.is_profile_premium(p.author_account_id)
              or exists (select from public.shares s where s.post_id = p.id and s.actor_page_id is not null))
          order by p.created_at desc, p.id desc limit round_size
        ) p
        window newest_last as (order by p.created_at, p.id)
      )
      select r.*, count(*) over () as waiting from round r
        left join private.post_popularity n on is_ranked and n.post_id = r.id
        left join public.profiles person on is_ranked and person.account_id = r.author_account_id
        left join public.pages page on is_ranked and page.id = r.author_page_id
      where strpos(shown, left(r.id::text, 8)) = 0
      order by case when is_ranked then
          case rules.time_mode when 'RECENT' then r.freshness::double precision / r.size
            -- Another order with each reading from the start, the same on all of its pages.
            else abs(hashtextextended(r.id::text, extract(epoch from from_time)::bigint) % 1000) / 1000.0 end
          + (rules.track_views::integer * rules.weight_views * private.strength(n.views)
            + rules.track_likes::integer * rules.weight_likes * private.strength(n.likes)
            + rules.track_comments::integer * rules.weight_comments * private.strength(n.comments)
            + rules.track_shares::integer * rules.weight_shares * private.strength(n.shares))
            / greatest(rules.weight_views + rules.weight_likes + rules.weight_comments + rules.weight_shares, 0.01)
          -- What somebody has just published stands before them, to see that it is there.
          + case when r.author_id = coalesce(p_viewer_page_id, me) and r.created_at > now() - interval '1 hour' then 2
            else (rules.consider_followers::integer * rules.weight_followers * (r.author_id = any (followed))::integer
              + rules.consider_non_followers::integer * rules.weight_non_followers * (r.author_id <> all (followed))::integer
              + rules.consider_country::integer * rules.weight_country
                * coalesce(coalesce(person.country, page.address ->> 'country') = home.country, false)::integer
              + rules.consider_city::integer * rules.weight_city
                * coalesce(coalesce(person.city, page.address ->> 'city') = home.city, false)::integer)
              / greatest(rules.weight_followers + rules.weight_non_followers + rules.weight_country + rules.weight_city, 0.01)
            end
        end desc, r.created_at desc, r.id desc
      limit missing
    loop
      if not found_any then
        found_any := true;
        is_empty := false;
        to_time := coalesce(to_time, post.end_time);
        to_id := coalesce(to_id, post.end_id);
        is_last := is_last and post.size < round_size;
        bounds := format('%s_%s_%s_%s_', (extract(epoch from from_time) * 1000000)::bigint, from_id,
          (extract(epoch from to_time) * 1000000)::bigint, to_id);
      end if;
      shown := shown || left(post.id::text, 8);
      missing := missing - 1;
      id := post.id;
      body := post.body;
      author_account_id := post.author_account_id;
      author_page_id := post.author_page_id;
      visibility := post.visibility;
      cta_type := post.cta_type;
      cta_product_id := post.cta_product_id;
      created_at := post.created_at;
      next_cursor := bounds || shown;
      return next;
    end loop;
    exit when missing = 0;
    if is_last then
      -- A quiet time is no reason for an empty feed: it is read again without the window.
      exit when not is_empty or oldest = '-infinity';
      oldest := '-infinity';
      continue;
    end if;
    from_time := to_time;
    from_id := to_id;
    to_time := null;
    to_id := null;
    shown := '';
  end loop;
end $$;

-- A page of the feed with all that its cards show: phones wait long for each reply.
create function get_feed_page(p_cursor text default null, p_limit integer default 15, p_viewer_page_id uuid default null)
returns jsonb
language sql stable set search_path = '' as $$
  with feed as materialized (
    select * from public.get_feed(p_cursor, p_limit, p_viewer_page_id) with ordinality
  )
  select jsonb_build_object(
    'posts', coalesce(jsonb_agg(to_jsonb(feed) - 'ordinality' order by ordinality), '[]'),
    'surroundings', public.get_posts_surroundings(coalesce(array_agg(id), '{}'), p_viewer_page_id))
  from feed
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
  select private.hold_content('post', p_post_id);
  insert into public.post_views (post_id, viewer_id, viewer_account_id, source)
  select p_post_id, coalesce(p_actor_page_id, auth.uid()), auth.uid(), p_source
  where private.sees_post(p_post_id) and private.in_good_standing()
    and not exists (
      select from public.posts where id = p_post_id and author_id = coalesce(p_actor_page_id, auth.uid()))
    and p_source in ('FEED', 'POST_DETAIL')
    and (p_actor_page_id is null or private.is_member(p_actor_page_id))
  on conflict do nothing
$$;

-- The same for what a list showed, in one request. In one order for everybody, or two could wait for each other.
create function record_post_views(p_post_ids uuid[], p_source text, p_actor_page_id uuid default null) returns void
language plpgsql set search_path = '' as $$
begin
  perform public.record_post_view(id, p_source, p_actor_page_id)
  from (select id from unnest(p_post_ids) id order by id limit 100) shown;
end $$;

-- How much happened around a post. Counting at every reading would make the feed slow, so that a job counts
-- again what something happened to.
create table private.post_popularity (
  post_id uuid primary key references posts on delete cascade,
  views integer not null,
  likes integer not null,
  comments integer not null,
  shares integer not null
);
-- Without a key: nobody waits for who likes the same post.
create table private.posts_to_count (post_id uuid not null);

create function private.count_post_again() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.posts_to_count values ((to_jsonb(coalesce(new, old)) ->> tg_argv[0])::uuid);
  return null;
end $$;
create trigger count_post_again after insert on post_views
  for each row execute function private.count_post_again('post_id');
create trigger count_post_again after insert or delete or update of status on comments
  for each row execute function private.count_post_again('post_id');
create trigger count_post_again after insert or delete on shares
  for each row execute function private.count_post_again('post_id');
create trigger count_post_again after insert or delete or update of reaction_type on reactions
  for each row execute function private.count_post_again('target_id');

create function jobs.count_popularity(at timestamptz) returns void
language sql set search_path = '' as $$
  with changed as (delete from private.posts_to_count returning post_id)
  insert into private.post_popularity as known (post_id, views, likes, comments, shares)
  select p.id,
    (select count(*) from public.post_views v where v.post_id = p.id),
    (select count(*) from public.reactions r
      where r.target_id = p.id and r.target_type = 'post' and private.is_like(r.reaction_type)),
    (select count(*) from public.comments c where c.post_id = p.id and c.status = 'PUBLISHED'),
    (select count(*) from public.shares s where s.post_id = p.id)
  from public.posts p where p.id in (select post_id from changed)
  -- One that is being deleted needs no count.
  for key share of p skip locked
  on conflict (post_id) do update set
    views = excluded.views, likes = excluded.likes, comments = excluded.comments, shares = excluded.shares
$$;

-- From 0 for none to 1 for a thousand: the tenth like says more than the hundredth.
create function private.strength(times integer) returns double precision
language sql immutable parallel safe as $$
  select least(1, ln(1 + coalesce(times, 0)::double precision) / ln(1001::double precision))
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
  if post.id is null or (post.author_account_id is distinct from auth.uid() and not private.is_member(post.author_page_id)) then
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


-- How staff set the feed ----------------------------------------------------------------------------------

create function admin_set_feed_distribution_agent_active(p_code text, p_active boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI');
  update public.feed_distribution_agents set is_active = p_active where code = p_code and is_active is distinct from p_active;
  if found then
    perform private.record_action('feed.switch', 'feed_agent', p_code, jsonb_build_object('active', p_active));
  elsif not exists (select from public.feed_distribution_agents where code = p_code) then
    perform private.refuse('ERR-AI-ADMIN-002', 'cet agent n''existe pas');
  end if;
end $$;

create function admin_set_feed_distribution_dist1_config(
  p_time_mode text, p_track_views boolean, p_track_likes boolean, p_track_comments boolean, p_track_shares
  boolean, p_consider_followers boolean, p_consider_non_followers boolean, p_consider_country boolean,
  p_consider_city boolean, p_restrict_profile_reach boolean, p_repost_visibility_percent integer,
  p_weight_views numeric, p_weight_likes numeric, p_weight_comments numeric, p_weight_shares numeric,
  p_weight_followers numeric, p_weight_non_followers numeric, p_weight_country numeric, p_weight_city numeric,
  p_candidate_window_days integer, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.feed_distribution_dist1_config;
begin
  perform private.require_staff('PERM-AI');
  select * into stored from public.feed_distribution_dist1_config for update;
  perform private.record_change('feed.configure', 'feed_agent', 'DIST_1', to_jsonb(stored),
    jsonb_build_object(
      'time_mode', p_time_mode, 'track_views', p_track_views, 'track_likes', p_track_likes,
      'track_comments', p_track_comments, 'track_shares', p_track_shares,
      'consider_followers', p_consider_followers, 'consider_non_followers', p_consider_non_followers,
      'consider_country', p_consider_country, 'consider_city', p_consider_city,
      'restrict_profile_reach', p_restrict_profile_reach,
      'repost_visibility_percent', p_repost_visibility_percent, 'weight_views', p_weight_views,
      'weight_likes', p_weight_likes, 'weight_comments', p_weight_comments, 'weight_shares', p_weight_shares,
      'weight_followers', p_weight_followers, 'weight_non_followers', p_weight_non_followers,
      'weight_country', p_weight_country, 'weight_city', p_weight_city,
      'candidate_window_days', p_candidate_window_days), p_seen);
  update public.feed_distribution_dist1_config set (
    time_mode, track_views, track_likes, track_comments, track_shares, consider_followers,
    consider_non_followers, consider_country, consider_city, restrict_profile_reach,
    repost_visibility_percent, weight_views, weight_likes, weight_comments, weight_shares, weight_followers,
    weight_non_followers, weight_country, weight_city, candidate_window_days
  ) = (
    p_time_mode, p_track_views, p_track_likes, p_track_comments, p_track_shares, p_consider_followers,
    p_consider_non_followers, p_consider_country, p_consider_city, p_restrict_profile_reach,
    p_repost_visibility_percent, p_weight_views, p_weight_likes, p_weight_comments, p_weight_shares,
    p_weight_followers, p_weight_non_followers, p_weight_country, p_weight_city, p_candidate_window_days
  ) where only_row;
end $$;
