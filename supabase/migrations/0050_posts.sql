-- Posts and their photos.

create table posts (
  id uuid primary key default gen_random_uuid(),
  author_account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  type text not null check (type in ('TEXT', 'IMAGE', 'VIDEO')),
  body text,
  visibility text not null check (visibility in ('MEMBERS', 'FRIENDS', 'PUBLIC')),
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
create index posts_of_account on posts (author_account_id, created_at desc);
create index posts_of_page on posts (author_page_id, created_at desc);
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
  perform private.require_verified('POST_CREATE');
  perform private.limit_rate('post', 100, '1 hour');
  new.created_at := now();
  if new.cta_type is distinct from 'BUY_NOW' then
    new.cta_product_id := null;
  end if;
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
    when author_page is not null and not private.is_page_open(author_page) then false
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

-- Keeps what people publish from being deleted until what is said about it is stored. One that is being deleted is
-- waited for: whoever looks then finds it gone.
create function private.hold_content(target_type text, target uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  case target_type
    when 'post' then perform from public.posts where id = target for key share;
    when 'comment' then perform from public.comments where id = target for key share;
    when 'message' then perform from public.messages where id = target for key share;
    when 'review' then perform from public.reviews where id = target for key share;
    else null;
  end case;
end $$;
revoke execute on function private.hold_content from anon, authenticated;

-- What is said about a post that has gone in the meantime is refused here, before a constraint does it
-- in words that the app reads as a dead session.
create function private.require_post(post uuid, as_page uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.hold_content('post', post);
  if not coalesce(private.sees_post(post), false)
    or not private.may_address((select author_id from public.posts where id = post), as_page)
  then
    perform private.refuse('ERR-CONTENT-009', 'cette publication n''existe plus');
  end if;
end $$;

alter table posts enable row level security;
-- The conditions of `private.sees_post`; blocks are asked once for all rows.
create policy "readers" on posts for select to authenticated
  using (
    status = 'PUBLISHED' and (author_account_id = (select auth.uid())
      or (select auth.uid()) is not null and author_id <> all ((select private.kept_from())::uuid[])
        and case when author_page_id is null
          then visibility <> 'FRIENDS' or private.are_friends(author_account_id, (select auth.uid()))
          else private.is_page_open(author_page_id) end)
    or (select private.is_staff('PERM-MODERATION')));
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
  -- Six photos at most.
  position integer not null check (position between 0 and 5),
  width integer check (width > 0),
  height integer check (height > 0),
  alt_text text,
  moderation_action text[] check (moderation_action <@ array['BLUR', 'MASK']),
  unique (post_id, position)
);
create index post_media_url on post_media (url);

create trigger copy_moderation before insert on post_media
  for each row execute function private.copy_moderation();
create trigger keep_moderation after insert or update of moderation_action on post_media
  for each row execute function private.keep_moderation();

alter table post_media enable row level security;
create policy "readers of the post" on post_media for select to authenticated
  using (private.sees_post(post_id) or (select private.is_staff('PERM-MODERATION')));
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

create function delete_post(p_post_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- Already gone, perhaps by this very call sent twice.
  if not exists (select from public.posts where id = p_post_id) then
    return;
  end if;
  if not private.is_author(p_post_id) then
    perform private.forbid('not your post');
  end if;
  -- What moderation removed keeps its row, or it could be published again under its id.
  delete from public.posts where id = p_post_id and status = 'PUBLISHED';
end $$;


alter publication supabase_realtime add table posts;
