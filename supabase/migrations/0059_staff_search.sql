-- What staff find and browse: also what members no longer see, since that is where questions come from.
-- Members and staff share `search_profiles_by_name_or_handle`, in 0058.

create index accounts_newest on accounts (created_at desc, id);
create index accounts_phones on accounts using gin
  (phone extensions.gin_trgm_ops, declared_phone extensions.gin_trgm_ops);
create index pages_newest on pages (created_at desc, id);
create index comments_newest on comments (created_at desc, id desc) where status = 'PUBLISHED';
create index comments_search on comments using gin (body_normalized extensions.gin_trgm_ops);

create function admin_search_pages(
  p_query text default null,
  p_limit integer default 20,
  p_subscription_tier text default null,
  p_verification_status text default null
) returns table (
  id uuid, name text, handle text, verification_status text, subscription_tier text, avatar_url text
)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select p.id, p.name, p.handle, p.verification_status, p.subscription_tier, p.avatar_url
  from public.pages p
  where (p_query is null or p.name_normalized like pattern or p.handle like pattern)
    and p.deleted_at is null
    and (p_verification_status is null or p.verification_status = p_verification_status)
    -- Pages have several paid plans; "PREMIUM" stands for all of them.
    and case p_subscription_tier
      when 'PREMIUM' then p.subscription_tier <> 'FREE'
      else p.subscription_tier = coalesce(p_subscription_tier, p.subscription_tier) end
  order by
    case when p_query is null then p.created_at end desc,
    not (starts_with(p.name_normalized, wanted) or starts_with(p.handle, wanted)), p.name_normalized, p.id
  limit least(greatest(p_limit, 1), 50);
end $$;

create function admin_list_premium_pages(p_limit integer default 50)
returns table (id uuid, name text, handle text, subscription_tier text, avatar_url text)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select p.id, p.name, p.handle, p.subscription_tier, p.avatar_url
  from public.pages p left join public.subscriptions s on s.subject_page_id = p.id and s.status = 'ACTIVE'
  where p.subscription_tier <> 'FREE' and p.deleted_at is null
  order by s.created_at desc nulls last, p.id
  limit least(greatest(p_limit, 1), 50);
end $$;

create function admin_list_accounts_page(p_offset integer, p_limit integer default 10, p_order text default 'RECENT')
returns table (id uuid, display_name text, handle text, status text)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select a.id, p.display_name, p.handle, a.status
  from public.accounts a left join public.profiles p on p.account_id = a.id
  where a.erased_at is null
  order by
    case when p_order = 'NAME' then p.name_search end,
    case when p_order = 'NAME' then a.id end,
    a.created_at desc, a.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

create function admin_list_pages_page(p_offset integer, p_limit integer default 10, p_order text default 'RECENT')
returns table (id uuid, name text, handle text, verification_status text)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return query
  select p.id, p.name, p.handle, p.verification_status
  from public.pages p
  where p.deleted_at is null
  order by
    case when p_order = 'NAME' then p.name_normalized end,
    case when p_order = 'NAME' then p.id end,
    p.created_at desc, p.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;

-- Sent with the accounts and the Pages that stand: deleted ones are counted nowhere.
create function admin_account_page_stats() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PEOPLE');
  return jsonb_build_object(
    'accounts', (
      select jsonb_build_object(
        'total', count(*),
        'active', count(*) filter (where status = 'ACTIVE'),
        'suspended', count(*) filter (where status in ('SUSPENDED', 'BANNED')),
        'newThisWeek', count(*) filter (where created_at > now() - interval '7 days'),
        'newPreviousWeek', count(*) filter (
          where created_at > now() - interval '14 days' and created_at <= now() - interval '7 days'))
      from public.accounts where status <> 'DELETED'),
    'pages', (
      select jsonb_build_object(
        'total', count(*),
        'verified', count(*) filter (where verification_status = 'VERIFIED'),
        'suspended', count(*) filter (where verification_status = 'SUSPENDED'),
        'newThisWeek', count(*) filter (where created_at > now() - interval '7 days'),
        'newPreviousWeek', count(*) filter (
          where created_at > now() - interval '14 days' and created_at <= now() - interval '7 days'))
      from public.pages where deleted_at is null));
end $$;


-- Contents -------------------------------------------------------------------------------------------------
-- Found by their text, by who wrote them, and by their id; those that were removed by their id alone.

-- Accounts and Pages with this name or handle: enough of them to find what one means.
create function private.authors_named(pattern text) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(
    (select account_id from public.profiles where name_search like pattern or handle like pattern limit 50)
    union all
    (select id from public.pages where name_normalized like pattern or handle like pattern limit 50))
$$;
revoke execute on function private.authors_named from anon, authenticated;

create function private.as_id(value text) returns uuid
language sql immutable as $$
  select value::uuid where value ~ '^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$'
$$;

create function admin_search_posts(p_query text, p_limit integer default 20)
returns table (
  id uuid, author_name text, author_handle text, is_page boolean, author_account_id uuid,
  author_page_avatar_url text, body text
)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  authors uuid[];
  most constant integer := least(greatest(p_limit, 1), 50);
begin
  perform private.require_staff('PERM-MODERATION');
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  authors := private.authors_named(pattern);
  return query
  select post.id, coalesce(page.name, person.display_name), coalesce(page.handle, person.handle),
    post.author_page_id is not null, post.author_account_id, page.avatar_url, post.body
  from (
    (select * from public.posts p where p.body_normalized like pattern and p.status = 'PUBLISHED'
      order by p.created_at desc, p.id desc limit most)
    union
    (select * from public.posts p where p.author_id = any (authors) and p.status = 'PUBLISHED'
      order by p.created_at desc, p.id desc limit most)
    union
    select * from public.posts p where p.id = private.as_id(wanted)) post
    left join public.pages page on page.id = post.author_page_id
    left join public.profiles person on person.account_id = post.author_account_id
  order by post.created_at desc, post.id desc limit most;
end $$;

create function admin_search_comments(p_query text, p_limit integer default 20)
returns table (
  id uuid, author_name text, author_handle text, is_page boolean, author_account_id uuid,
  author_page_avatar_url text, body text
)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  authors uuid[];
  most constant integer := least(greatest(p_limit, 1), 50);
begin
  perform private.require_staff('PERM-MODERATION');
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  authors := private.authors_named(pattern);
  return query
  select comment.id, coalesce(page.name, person.display_name), coalesce(page.handle, person.handle),
    comment.author_page_id is not null, comment.author_account_id, page.avatar_url, comment.body
  from (
    (select * from public.comments c where c.body_normalized like pattern and c.status = 'PUBLISHED'
      order by c.created_at desc, c.id desc limit most)
    union
    (select * from public.comments c
      where (c.author_account_id = any (authors) or c.author_page_id = any (authors)) and c.status = 'PUBLISHED'
      order by c.created_at desc, c.id desc limit most)
    union
    select * from public.comments c where c.id = private.as_id(wanted)) comment
    left join public.pages page on page.id = comment.author_page_id
    left join public.profiles person on person.account_id = comment.author_account_id
  order by comment.created_at desc, comment.id desc limit most;
end $$;

create function admin_search_products(p_query text, p_limit integer default 20)
returns table (id uuid, name text, page_name text, page_handle text, photo_url text)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  sellers uuid[];
begin
  perform private.require_staff('PERM-MODERATION');
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  sellers := private.authors_named(pattern);
  return query
  select product.id, product.name, page.name, page.handle,
    (select m.url from public.product_media m where m.product_id = product.id order by m.position limit 1)
  from (
    select * from public.products p
    where (p.name_normalized like pattern or p.brand_normalized like pattern) and p.deleted_at is null
    union
    select * from public.products p where p.page_id = any (sellers) and p.deleted_at is null
    union
    select * from public.products p where p.id = private.as_id(wanted)) product
    join public.pages page on page.id = product.page_id
  order by not starts_with(product.name_normalized, wanted), product.name_normalized, product.id
  limit least(greatest(p_limit, 1), 50);
end $$;
