-- What visitors without an account see of a Page or product that was shared with them.

create function get_public_page(p_handle text)
returns table (
  name text, category text, description text, avatar_url text, cover_url text, is_indexable boolean,
  -- The newest; a visitor's first screen stays small however much the shop sells.
  products jsonb, product_count bigint
)
language sql stable security definer set search_path = '' as $$
  select p.name, p.category, p.description, p.avatar_url, p.cover_url, p.verification_status = 'VERIFIED',
    (select coalesce(jsonb_agg(to_jsonb(newest) order by place), '[]') from (
      select id, name, price_amount, price_currency, row_number() over (order by created_at desc, id) as place
      from public.products where page_id = p.id and deleted_at is null order by created_at desc, id limit 50) newest),
    (select count(*) from public.products where page_id = p.id and deleted_at is null)
  from public.pages p
  where p.handle = lower(p_handle) and private.is_run(p.id)
$$;

create function get_public_product(p_id uuid)
returns table (
  name text, brand text, price_amount integer, price_currency text, safety_status text, composition jsonb
)
language sql stable security definer set search_path = '' as $$
  select p.name, p.brand, p.price_amount, p.price_currency, p.safety_status, (
    select coalesce(jsonb_agg(jsonb_build_object(
      -- What the catalog doesn't know yet has the name that the shop gave it, and no level.
      'ingredient_id', i.id, 'inci_name', coalesce(i.inci_name, c.suggested_name), 'risk_level', (
        select f.risk_level from public.ingredient_flags f where f.ingredient_id = i.id
        order by array_position(array['RED', 'ORANGE', 'NEUTRAL'], f.risk_level) limit 1)
    ) order by c.position, c.id), '[]')
    from public.product_ingredients c left join public.ingredients i on i.id = c.ingredient_id
    where c.product_id = p.id)
  from public.products p
  where p.id = p_id and p.deleted_at is null and private.is_run(p.page_id)
$$;

grant execute on function get_public_page, get_public_product to anon;
