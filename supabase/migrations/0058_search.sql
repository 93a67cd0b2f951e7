-- Search, for every screen that has a search field. What contains the typed text is found, whatever its case
-- and accents. Only where nothing does, up to five that are spelled nearly so take its place: the best of the
-- first thousand, since a word that is in every name would take long to rank.
--
-- The functions run past the row rules, which would keep the indexes from being used, and say themselves what
-- the caller may see. Their plans depend on the text: two letters fit no index.

-- How alike two words have to be for `<%`, until the transaction ends. As a setting of the functions
-- themselves, only a superuser could restore them from a dump.
create function private.forgive_spelling() returns void
language sql as $$
  select set_config('pg_trgm.word_similarity_threshold', '0.45', true)
$$;

create function private.find_people(query text, most integer, skip integer)
returns table (account_id uuid, display_name text, handle text)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(query), '@'));
  -- Two letters inside a word would be found in half of all names.
  first constant text := case when length(wanted) = 2 then substr(private.containing(wanted), 2) end;
  patterns constant text[] := case when first is null then array[private.containing(wanted)]
    else array[first, '% ' || first] end;
  hidden constant uuid[] := private.kept_from();
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  -- Sorted first, so that the accounts of those that are not shown are never read.
  return query
  select p.account_id, p.display_name, p.handle from (
    select * from public.profiles p
    where p.name_search like any (patterns) or p.handle like any (patterns)
    order by not (starts_with(p.name_search, wanted) or starts_with(p.handle, wanted)), p.name_search, p.account_id
    offset 0) p
  where p.account_id <> all (hidden)
    and private.is_around((select a.status from public.accounts a where a.id = p.account_id))
  limit most offset skip;
  if found or skip > 0 or length(wanted) < 4 then
    return;
  end if;
  perform private.forgive_spelling();
  return query
  select p.account_id, p.display_name, p.handle
  from (select * from public.profiles where wanted operator(extensions.<%) name_search limit 1000) p
    join public.accounts a on a.id = p.account_id
  where private.is_around(a.status) and p.account_id <> all (hidden)
  order by extensions.word_similarity(wanted, p.name_search) desc, p.name_search, p.account_id
  limit least(most, 5);
end $$;

create function search_discoverable_accounts(p_query text, p_limit integer default 6, p_offset integer default 0)
returns table (account_id uuid, display_name text, handle text)
language sql stable as $$
  select * from private.find_people(p_query, least(greatest(p_limit, 1), 50), greatest(p_offset, 0))
$$;

-- To write to somebody or have them in a team. Staff find everybody, also by phone.
create function search_profiles_by_name_or_handle(
  p_query text, p_limit integer default 20, p_exclude_account_id uuid default null
) returns table (account_id uuid, display_name text, handle text)
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  -- As it is said on the phone: in groups, and with a zero in place of the country's code.
  digits constant text := case when wanted ~ '^[+0-9 ().-]{4,}$' then nullif(ltrim(regexp_replace(wanted, '\D', '', 'g'), '0'), '') end;
  most constant integer := least(greatest(p_limit, 1), 50);
begin
  if not private.is_staff('PERM-PEOPLE') then
    return query
    select * from private.find_people(p_query, most + 1, 0) p
    where p.account_id is distinct from p_exclude_account_id limit most;
  elsif length(wanted) >= 2 then
    return query
    select p.account_id, p.display_name, p.handle
    from (
      select id from public.accounts where phone like '%' || digits || '%' or declared_phone like '%' || digits || '%'
      union
      select pr.account_id from public.profiles pr where pr.name_search like pattern or pr.handle like pattern
    ) match join public.profiles p on p.account_id = match.id
    where p.account_id is distinct from p_exclude_account_id
    order by not (starts_with(p.name_search, wanted) or starts_with(p.handle, wanted)), p.name_search, p.account_id
    limit most;
  end if;
end $$;

create function search_pages(p_query text, p_limit integer default 6, p_offset integer default 0)
returns table (id uuid, name text, handle text, category text, avatar_url text, subscription_tier text)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(ltrim(btrim(p_query), '@'));
  pattern constant text := private.containing(wanted);
  hidden constant uuid[] := private.kept_from();
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  return query
  select p.id, p.name, p.handle, p.category, p.avatar_url, p.subscription_tier from (
    select * from public.pages p
    where (p.name_normalized like pattern or p.handle like pattern) and p.deleted_at is null and p.id <> all (hidden)
    -- Among equal matches those with a plan come first: it is part of what they pay for.
    order by not (starts_with(p.name_normalized, wanted) or starts_with(p.handle, wanted)),
      p.subscription_tier = 'FREE', p.name_normalized, p.id
    offset 0) p
  where private.is_run(p.id)
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
  if found or p_offset > 0 or length(wanted) < 4 then
    return;
  end if;
  perform private.forgive_spelling();
  return query
  select p.id, p.name, p.handle, p.category, p.avatar_url, p.subscription_tier from (
    select * from public.pages p
    where wanted operator(extensions.<%) p.name_normalized and p.deleted_at is null and p.id <> all (hidden)
    order by extensions.word_similarity(wanted, p.name_normalized) desc,
      p.subscription_tier = 'FREE', p.name_normalized, p.id
    offset 0) p
  where private.is_run(p.id)
  limit least(p_limit, 5);
end $$;

create function search_products(p_query text, p_limit integer default 6, p_offset integer default 0)
returns table (id uuid, name text, brand text)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(p_query);
  pattern constant text := private.containing(wanted);
  hidden constant uuid[] := private.kept_from();
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  return query
  select p.id, p.name, p.brand from (
    select * from public.products p
    where (p.name_normalized like pattern or p.brand_normalized like pattern)
      and p.deleted_at is null and p.page_id <> all (hidden)
    order by p.created_at desc, p.id offset 0) p
  where private.is_run(p.page_id)
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
  if found or p_offset > 0 or length(wanted) < 4 then
    return;
  end if;
  perform private.forgive_spelling();
  return query
  select p.id, p.name, p.brand from (
    select * from (
      select * from public.products
      where (wanted operator(extensions.<%) name_normalized or wanted operator(extensions.<%) brand_normalized)
        and deleted_at is null
      limit 1000) near
    order by greatest(extensions.word_similarity(wanted, near.name_normalized),
      extensions.word_similarity(wanted, near.brand_normalized)) desc, near.created_at desc, near.id
    offset 0) p
  where p.page_id <> all (hidden) and private.is_run(p.page_id)
  limit least(p_limit, 5);
end $$;

create function search_posts(p_query text, p_limit integer default 6, p_offset integer default 0)
returns table (id uuid, body text)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(p_query);
  pattern constant text := private.containing(wanted);
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  -- Sorted first, so that who may see a post is only asked until enough are found.
  return query
  select p.id, p.body from (
    select * from public.posts where body_normalized like pattern and status = 'PUBLISHED'
    order by created_at desc, id offset 0) p
  where private.sees_post(p.author_account_id, p.author_page_id, p.visibility, p.status)
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
  if found or p_offset > 0 or length(wanted) < 4 then
    return;
  end if;
  perform private.forgive_spelling();
  return query
  select p.id, p.body from (
    select * from (
      select * from public.posts where wanted operator(extensions.<%) body_normalized and status = 'PUBLISHED'
      limit 1000) near
    order by extensions.word_similarity(wanted, body_normalized) desc, created_at desc, id offset 0) p
  where private.sees_post(p.author_account_id, p.author_page_id, p.visibility, p.status)
  limit least(p_limit, 5);
end $$;

-- Names that begin with the text come first.
create function search_ingredients_by_name(p_query text, p_limit integer default 15, p_offset integer default 0)
returns table (id uuid, inci_name text)
language plpgsql stable
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  wanted constant text := private.sought(p_query);
begin
  if coalesce(length(wanted), 0) < 2 then
    return;
  end if;
  return query
  select i.id, i.inci_name
  from public.ingredients i
  where i.names_normalized like private.containing(wanted)
  order by not starts_with(i.names_normalized, wanted), i.inci_name, i.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
  if found or p_offset > 0 or length(wanted) < 4 then
    return;
  end if;
  perform private.forgive_spelling();
  return query
  select i.id, i.inci_name
  from public.ingredients i
  where wanted operator(extensions.<%) i.names_normalized
  order by extensions.word_similarity(wanted, i.names_normalized) desc, i.inci_name, i.id
  limit least(p_limit, 5);
end $$;


-- Products by where they are sold, for whom they are and how much their price was cut: with a plan. The query
-- comes in its searched form, with `%`, `_` and `\` escaped.
create function search_products_advanced(
  p_query text default null, p_country text default null, p_city text default null, p_brand text default null,
  p_skin_types text[] default null, p_age_groups text[] default null,
  p_discount_threshold integer default null, p_discount_comparator text default null,
  p_page_id uuid default null, p_limit integer default 5, p_offset integer default 0
) returns table (id uuid, name text, brand text, total_count bigint)
language plpgsql stable security definer
set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  city constant text := private.containing(private.sought(private.clean(p_city)));
  maker constant text := private.containing(private.sought(private.clean(p_brand)));
  hidden constant uuid[] := private.kept_from();
  has_plan constant boolean := case when p_page_id is null then public.is_profile_premium(auth.uid())
    else private.is_member(p_page_id) and public.is_page_premium(p_page_id) end;
begin
  if not has_plan then
    perform private.forbid('advanced search needs a plan');
  end if;
  return query
  with matches as materialized (
    select p.id, p.name, p.brand, p.page_id, p.created_at
    from public.products p join public.pages shop on shop.id = p.page_id
    where p.deleted_at is null and shop.deleted_at is null and shop.id <> all (hidden)
      and (p_query is null or p.name_normalized like '%' || p_query || '%' or p.brand_normalized like '%' || p_query || '%')
      and (p_country is null or shop.address ->> 'country' = p_country)
      and (city is null or private.search_form(shop.address ->> 'city') like city)
      and (maker is null or p.brand_normalized like maker)
      and (p_skin_types is null or p.skin_types && p_skin_types)
      and (p_age_groups is null or p.age_groups && p_age_groups)
      -- In whole per cent, as the price tag says it.
      and (p_discount_threshold is null or p.compare_at_price_amount is not null and case
        when p_discount_comparator = 'LTE' then
          round((p.compare_at_price_amount - p.price_amount) * 100.0 / p.compare_at_price_amount) <= p_discount_threshold
        else round((p.compare_at_price_amount - p.price_amount) * 100.0 / p.compare_at_price_amount) >= p_discount_threshold
        end)
  )
  select p.id, p.name, p.brand, count(*) over ()
  from matches p
  where p.page_id in (select private.run_pages(array(select distinct m.page_id from matches m)))
  order by p.created_at desc, p.id
  limit least(greatest(p_limit, 1), 50) offset greatest(p_offset, 0);
end $$;
