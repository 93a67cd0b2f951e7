-- What people do with Pages and their products, and what their teams see of it.

-- One list for all that happens, so that a page of it is one reading of one index.
create table page_events (
  id bigint generated always as identity primary key,
  page_id uuid not null references pages on delete cascade,
  event_type text not null check (event_type in (
    'PRODUCT_VIEW', 'AUTHENTICITY_MATCH', 'CART_ADD', 'CART_REMOVE', 'BOOKMARK_ADD', 'BOOKMARK_REMOVE',
    'SELLER_CONTACT', 'PAGE_VIEW', 'SHOP_VIEW')),
  product_id uuid,
  -- How closely a product matched, how many were put into a cart, or what a seller was asked.
  detail jsonb,
  -- The account or Page that did it: never shown, and forgotten after a time that staff set.
  actor_id uuid,
  occurred_at timestamptz not null default now()
);
create index page_events_of on page_events (page_id, occurred_at, id) include (event_type, product_id);
create index page_events_by_time on page_events using brin (occurred_at);
create index page_events_with_actor on page_events (occurred_at) where actor_id is not null;

-- Only shops and brands on the highest plan have insights.
create function private.sees_insights(page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select private.is_member(page) and exists (
    select from public.pages
    where id = page and category in ('BOUTIQUE', 'MARQUE') and subscription_tier = 'BRAND')
$$;

alter table page_events enable row level security;
create policy "team" on page_events for select to authenticated using (private.sees_insights(page_id));
revoke select on page_events from authenticated;
grant select (id, page_id, event_type, product_id, detail, occurred_at) on page_events to authenticated;
alter publication supabase_realtime add table page_events;

-- How much happened on each day (UTC). Totals over a year would take too long to count one by one, and
-- deep pages of the list too long to walk to.
create table page_event_days (
  page_id uuid not null references pages on delete cascade,
  day date not null,
  event_type text not null,
  product_id uuid,
  events bigint not null,
  constraint page_event_days_key unique nulls not distinct (page_id, day, event_type, product_id) include (events)
);
create index page_event_days_of_product on page_event_days (product_id, event_type) include (events);
alter table page_event_days enable row level security;

create function private.count_page_events() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- In one order for everybody, or two writers could wait for each other.
  insert into public.page_event_days as counted (page_id, day, event_type, product_id, events)
  select page_id, (occurred_at at time zone 'UTC')::date, event_type, product_id, count(*)
  from added group by 1, 2, 3, 4 order by 1, 2, 3, 4
  on conflict on constraint page_event_days_key do update set events = counted.events + excluded.events;
  return null;
end $$;
create trigger count_events after insert on page_events
  referencing new table as added for each statement execute function private.count_page_events();

-- What the team itself does is no news to it, and nobody makes up a crowd: beyond a hundred events an hour
-- one person's are left out, without keeping them from what they do.
create function private.log_event(
  page uuid, event_type text, actor uuid, product uuid default null, detail jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_member(page)
    or auth.uid() is not null and private.count_use('event:' || page, '1 hour') > 100
  then
    return;
  end if;
  insert into public.page_events (page_id, event_type, actor_id, product_id, detail)
  values (page, event_type, actor, product, detail);
end $$;

create function record_page_view(p_page_id uuid, p_context text, p_actor_page_id uuid default null) returns void
language sql security definer set search_path = '' as $$
  select private.log_event(p.id, p_context || '_VIEW', coalesce(p_actor_page_id, auth.uid()))
  from public.pages p
  where p.id = p_page_id and p.deleted_at is null and p_context in ('PAGE', 'SHOP')
    and private.in_good_standing()
    and (p_actor_page_id is null or private.is_member(p_actor_page_id))
$$;

-- Carts, bookmarks, contacts and product views are rows of their own; what becomes of them is an event.
create function private.log_product_event() returns trigger
language plpgsql as $$
declare
  row constant jsonb := to_jsonb(coalesce(new, old));
  product constant uuid := coalesce(row ->> 'product_id', row ->> 'target_id');
  more integer;
begin
  -- Rows also go with an order, and with an account, a Page or a product that is erased: in a procedure, and
  -- not by the person.
  if tg_op = 'DELETE' and current_user <> 'authenticated' then
    return null;
  end if;
  if tg_table_name = 'cart_items' then
    more := coalesce((to_jsonb(new) ->> 'quantity')::integer, 0) - coalesce((to_jsonb(old) ->> 'quantity')::integer, 0);
    if more = 0 or more < 0 and current_user <> 'authenticated' then
      return null;
    end if;
  end if;
  perform private.log_event(
    (select page_id from public.products where id = product),
    case tg_table_name
      when 'cart_items' then case when more > 0 then 'CART_ADD' else 'CART_REMOVE' end
      when 'bookmarks' then case tg_op when 'INSERT' then 'BOOKMARK_ADD' else 'BOOKMARK_REMOVE' end
      when 'seller_contacts' then 'SELLER_CONTACT'
      else 'PRODUCT_VIEW' end,
    coalesce(row ->> 'buyer_id', row ->> 'saver_id', row ->> 'viewer_id',
      row ->> 'buyer_account_id', row ->> 'buyer_page_id')::uuid,
    product,
    to_jsonb(abs(more)));
  return null;
end $$;
create trigger log_event after insert or update of quantity or delete on cart_items
  for each row execute function private.log_product_event();
create trigger log_event after insert or delete on bookmarks
  for each row execute function private.log_product_event();
create trigger log_event after insert on seller_contacts
  for each row execute function private.log_product_event();
create trigger log_event after insert on product_views
  for each row execute function private.log_product_event();

create function jobs.forget_page_events(at timestamptz) returns void
language plpgsql security definer set search_path = '' as $$
declare
  -- The latest 3:30. Staff are told that a period holds from the next one on: until then they can correct it.
  purge constant timestamptz :=
    date_trunc('day', at - interval '3.5 hours', 'Africa/Brazzaville') + interval '3.5 hours';
  -- Whole days, so that the days' totals stay true.
  oldest constant timestamptz := date_trunc('day',
    purge - make_interval(months => private.setting('RT_INSIGHTS_ROW_RETENTION_MONTHS')), 'UTC');
begin
  if exists (select from public.platform_settings where section = 'DATA_RETENTION' and updated_at > purge) then
    return;
  end if;
  delete from public.page_events where occurred_at < oldest;
  delete from public.page_event_days where day < (oldest at time zone 'UTC')::date;
  update public.page_events set actor_id = null
  where actor_id is not null
    and occurred_at < purge - make_interval(days => private.setting('RT_INSIGHTS_IDENTITY_RETENTION_DAYS'));
end $$;


-- Reading them. ------------------------------------------------------------------------------------------

-- How much happened in each part of a span of time. Days that lie in it whole come from the totals; what
-- remains at its two ends, when days begin elsewhere than in UTC, is counted.
create function private.event_parts(page uuid, since timestamptz, until timestamptz, products uuid[])
returns table (starts timestamptz, ends timestamptz, event_type text, events bigint)
language plpgsql stable security definer set search_path = '' as $$
declare
  first_day constant timestamptz := date_trunc('day', since + interval '1 day' - interval '1 microsecond', 'UTC');
  last_day constant timestamptz := date_trunc('day', until, 'UTC');
begin
  return query
    select d.day::timestamp at time zone 'UTC', (d.day + 1)::timestamp at time zone 'UTC', d.event_type,
      sum(d.events)::bigint
    from public.page_event_days d
    where d.page_id = page and d.day >= (first_day at time zone 'UTC')::date and d.day < (last_day at time zone 'UTC')::date
      and (products is null or d.product_id = any (products))
    group by d.day, d.event_type;
  return query
    select rest.starts, rest.ends, e.event_type, count(*)
    from (values
      (since, least(first_day, until)),
      (greatest(last_day, least(first_day, until)), until)) rest (starts, ends)
      join public.page_events e on e.page_id = page and e.occurred_at >= rest.starts and e.occurred_at < rest.ends
    where products is null or e.product_id = any (products)
    group by rest.starts, rest.ends, e.event_type;
end $$;

-- Midnight where the reader is; UTC when their device names no zone that is known here.
create function private.midnight(day date, zone text) returns timestamptz
language plpgsql stable set search_path = '' as $$
begin
  return day::timestamp at time zone coalesce(zone, 'UTC');
exception when invalid_parameter_value then
  return day::timestamp at time zone 'UTC';
end $$;

create function private.products_named(page uuid, search text) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select case when search is not null then coalesce(array_agg(id), '{}') end
  from public.products
  where page_id = page and name_normalized like private.containing(private.sought(search))
$$;

create function private.require_insights(page uuid) returns void
language plpgsql stable as $$
begin
  if not private.sees_insights(page) then
    perform private.forbid('insights are for the team of a Page on the highest plan');
  end if;
end $$;

create function get_page_rt_insights_summary(
  p_page_id uuid, p_search text default null, p_event_types text[] default null,
  p_start_date date default null, p_end_date date default null, p_timezone text default null)
returns table (event_type text, event_count bigint)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_insights(p_page_id);
  return query
  select part.event_type, sum(part.events)::bigint
  from private.event_parts(
    p_page_id,
    coalesce(private.midnight(p_start_date, p_timezone), '-infinity'),
    coalesce(private.midnight(p_end_date + 1, p_timezone), 'infinity'),
    private.products_named(p_page_id, p_search)) part
  where p_event_types is null or part.event_type = any (p_event_types)
  group by part.event_type;
end $$;

-- The totals say in which days the wanted page of the list lies, so that only those are read.
create function get_page_rt_insights_events(
  p_page_id uuid, p_limit integer default 10, p_offset integer default 0, p_search text default null,
  p_event_types text[] default null, p_sort_dir text default 'DESC',
  p_start_date date default null, p_end_date date default null, p_timezone text default null)
returns table (
  event_type text, product_id uuid, product_name text, detail jsonb, occurred_at timestamptz, total_count bigint)
language plpgsql stable security definer set search_path = '' as $$
declare
  products constant uuid[] := private.products_named(p_page_id, p_search);
  oldest_first constant boolean := p_sort_dir = 'ASC';
  rows_wanted constant integer := least(greatest(p_limit, 1), 100);
  rows_before constant integer := greatest(p_offset, 0);
begin
  perform private.require_insights(p_page_id);
  return query
  with parts as (
    select starts, ends, sum(events)::bigint as events
    from private.event_parts(
      p_page_id,
      coalesce(private.midnight(p_start_date, p_timezone), '-infinity'),
      coalesce(private.midnight(p_end_date + 1, p_timezone), 'infinity'),
      products) part
    where p_event_types is null or part.event_type = any (p_event_types)
    group by starts, ends
  ), placed as (
    select *, sum(events) over () as total,
      sum(events) over (order by case when oldest_first then starts end, starts desc) - events as before
    from parts
  ), needed as (
    select * from placed where before < rows_before + rows_wanted and before + events > rows_before
  ), happened as (
    select e.*, needed.total
    from needed cross join lateral (
      select * from public.page_events e
      where e.page_id = p_page_id and e.occurred_at >= needed.starts and e.occurred_at < needed.ends
        and (p_event_types is null or e.event_type = any (p_event_types))
        and (products is null or e.product_id = any (products))) e
    order by case when oldest_first then e.occurred_at end, case when oldest_first then e.id end,
      e.occurred_at desc, e.id desc
    offset rows_before - (select min(before) from needed) limit rows_wanted
  )
  select h.event_type, h.product_id, p.name, h.detail, h.occurred_at, h.total::bigint
  from happened h left join public.products p on p.id = h.product_id
  order by case when oldest_first then h.occurred_at end, case when oldest_first then h.id end,
    h.occurred_at desc, h.id desc;
end $$;


-- The Page's figures, for its whole team. ------------------------------------------------------------------

-- Who may read one of a Page's posts may read all of them, so that it is asked once.
create function get_page_post_count(p_page_id uuid) returns integer
language sql stable security definer set search_path = '' as $$
  select count(*) from public.posts
  where author_page_id = p_page_id and status = 'PUBLISHED' and (
    select private.is_page_open(p_page_id) and not private.is_blocked(p_page_id, auth.uid())
      or private.is_staff('PERM-MODERATION'))
$$;

create function get_page_follower_count(p_page_id uuid) returns integer
language sql stable security definer set search_path = '' as $$
  select count(*) from public.follows where target_page_id = p_page_id
$$;

create function get_page_stats(p_page_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_member(p_page_id) then
    perform private.forbid('statistics are for the Page''s team');
  end if;
  return (
    with counted as (
      select p.id, p.body, p.created_at,
        (select count(*) from public.reactions r
          where r.target_id = p.id and r.target_type = 'post' and private.is_like(r.reaction_type)) as reactions,
        (select count(*) from public.comments c where c.post_id = p.id and c.status = 'PUBLISHED') as comments,
        (select count(*) from public.shares s where s.post_id = p.id) as shares,
        (select count(*) from public.post_views v where v.post_id = p.id) as views
      from public.posts p where p.author_id = p_page_id and p.status = 'PUBLISHED'
    )
    select jsonb_build_object(
      'postCount', count(*),
      'followerCount', public.get_page_follower_count(p_page_id),
      'totalReactions', coalesce(sum(reactions), 0),
      'totalComments', coalesce(sum(comments), 0),
      'totalShares', coalesce(sum(shares), 0),
      'totalViews', coalesce(sum(views), 0),
      'topCities', (
        select coalesce(jsonb_agg(jsonb_build_object('city', city, 'count', people) order by people desc, city), '[]')
        from (
          select p.city, count(*) as people
          from public.follows f join public.profiles p on p.account_id = f.follower_account_id
          where f.target_id = p_page_id and p.city is not null
          group by p.city order by people desc, p.city limit 5) top),
      'topPosts', (
        select coalesce(jsonb_agg(jsonb_build_object('id', id, 'body', body, 'totalInteractions', total)
          order by total desc, created_at desc), '[]')
        from (
          select *, reactions + comments + shares as total from counted
          order by total desc, created_at desc limit 5) best))
    from counted);
end $$;
