-- What people think of shops and products, and what reviewers answer each other.

create table reviews (
  id uuid primary key default gen_random_uuid(),
  page_id uuid references pages on delete cascade,
  product_id uuid references products on delete cascade,
  account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  rating smallint not null check (rating between 1 and 5),
  body text check (char_length(body) <= 2000),
  status text not null default 'PUBLISHED' check (status in ('PUBLISHED', 'REMOVED')),
  created_at timestamptz not null default now(),
  author_id uuid not null generated always as (coalesce(account_id, author_page_id)) stored,
  reviewed_id uuid not null generated always as (coalesce(page_id, product_id)) stored,
  unique (reviewed_id, author_id),
  check (num_nonnulls(page_id, product_id) = 1),
  check (num_nonnulls(account_id, author_page_id) = 1)
);
create index reviews_of_page on reviews (page_id, created_at desc);
create index reviews_of_product on reviews (product_id, created_at desc);
create index reviews_of_account on reviews (account_id);
create index reviews_of_author_page on reviews (author_page_id);

-- The Page whose shop or product is reviewed.
create function private.reviewed_page(page uuid, product uuid) returns uuid
language sql stable security definer set search_path = '' as $$
  select coalesce(page, (select page_id from public.products where id = product))
$$;

create function private.check_review() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Said here: the refusal of the row rule reads as one for the shop's own team.
  if auth.uid() is not null and new.author_page_id is not null
    and not private.is_caller(null, new.author_page_id)
  then
    perform private.forbid('this account may not review for this author');
  end if;
  new.body := private.clean(new.body);
  if new.product_id is not null then
    perform private.require_product(new.product_id);
  elsif not exists (select from public.pages where id = new.page_id and deleted_at is null) then
    perform private.refuse('ERR-SOCIAL-001', 'cette Page n''existe plus');
  end if;
  perform private.limit_rate('review', 60, '1 hour');
  return new;
end $$;
create trigger check_review before insert on reviews for each row execute function private.check_review();

alter table reviews enable row level security;
create policy "members read reviews" on reviews for select to authenticated
  using (status = 'PUBLISHED' or account_id = (select auth.uid()) or private.is_member(author_page_id)
    or (select private.is_staff('PERM-MODERATION')));
-- Reviews come from outside. Somebody of the team who acts as another Page speaks for that one.
create policy "others review" on reviews for insert to authenticated
  with check (
    private.is_caller(account_id, author_page_id)
    and author_page_id is distinct from private.reviewed_page(page_id, product_id)
    and (account_id is null or not private.is_member(private.reviewed_page(page_id, product_id))));
grant insert (id, page_id, product_id, account_id, author_page_id, rating, body) on reviews to authenticated;

create function private.rate_product() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Whoever reviews the same product at this moment is waited for, and then counted.
  perform from public.products where id in (new.product_id, old.product_id) for no key update;
  update public.products p set (rating_avg, rating_count) = (
    select avg(r.rating), count(*) from public.reviews r where r.reviewed_id = p.id and r.status = 'PUBLISHED')
  where p.id in (new.product_id, old.product_id);
  return null;
end $$;
create trigger rate_product after insert or delete or update of rating, status on reviews
  for each row execute function private.rate_product();

create function private.announce_review() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  page constant uuid := private.reviewed_page(new.page_id, new.product_id);
begin
  -- Also of a customer whom the shop has blocked: everybody reads the review, and the shop has to be able to answer.
  insert into public.notifications (type, recipient_page_id, actor_account_id, actor_page_id, target_type, target_id)
  values ('REVIEW', page, new.account_id, new.author_page_id, 'page_reviews', page::text);
  return null;
end $$;
create trigger announce after insert on reviews for each row execute function private.announce_review();


-- What reviews of the shop itself come to; those of its products are theirs.
create function get_shop_rating(p_page_id uuid) returns table (review_count bigint, average numeric)
language sql stable set search_path = '' as $$
  select count(*), round(avg(rating), 2) from public.reviews where page_id = p_page_id and status = 'PUBLISHED'
$$;


create table review_replies (
  id uuid primary key default gen_random_uuid(),
  review_id uuid not null references reviews on delete cascade,
  account_id uuid references accounts on delete cascade,
  author_page_id uuid references pages on delete cascade,
  body text not null check (char_length(body) between 1 and 500),
  created_at timestamptz not null default now(),
  deleted_at timestamptz,
  check (num_nonnulls(account_id, author_page_id) = 1)
);
create index review_replies_of on review_replies (review_id, created_at) where deleted_at is null;
create index review_replies_of_account on review_replies (account_id);
create index review_replies_of_author_page on review_replies (author_page_id);

-- Has this account or Page reviewed the shop, or one of the products, that this review is about?
create function private.may_answer(review uuid, author uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.reviews asked, public.reviews own
    where asked.id = review and asked.status = 'PUBLISHED'
      and own.author_id = author and own.status = 'PUBLISHED'
      and private.reviewed_page(own.page_id, own.product_id) = private.reviewed_page(asked.page_id, asked.product_id))
$$;

create function private.check_reply() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.body := private.clean(new.body);
  if not exists (
    select from public.reviews
    where id = new.review_id and status = 'PUBLISHED' and private.may_address(author_id, new.author_page_id))
  then
    perform private.refuse('ERR-CONTENT-009', 'cet avis n''existe plus');
  end if;
  perform private.limit_rate('review_reply', 100, '1 hour');
  return new;
end $$;
create trigger check_reply before insert on review_replies for each row execute function private.check_reply();

alter table review_replies enable row level security;
create policy "members read replies" on review_replies for select to authenticated
  using (
    deleted_at is null and coalesce(account_id, author_page_id) <> all ((select private.kept_from())::uuid[])
    or (select private.is_staff('PERM-MODERATION')));
create policy "reviewers reply" on review_replies for insert to authenticated
  with check (
    private.is_caller(account_id, author_page_id)
    and private.may_answer(review_id, coalesce(account_id, author_page_id)));
grant insert (id, review_id, account_id, author_page_id, body) on review_replies to authenticated;

create function private.announce_reply() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify('REVIEW_REPLY', r.account_id, r.author_page_id, new.account_id, new.author_page_id,
    'page_reviews', private.reviewed_page(r.page_id, r.product_id)::text)
  from public.reviews r where r.id = new.review_id;
  return null;
end $$;
create trigger announce after insert on review_replies for each row execute function private.announce_reply();
