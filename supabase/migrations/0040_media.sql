-- Where pictures are kept. Those of the public buckets are read by whoever knows their address and
-- are written by the server functions alone, which check them first; there is no rule to list them.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
  ('profile-media', 'profile-media', true, 5000000, '{image/jpeg,image/png}'),
  ('post-media', 'post-media', true, 5000000, '{image/jpeg,image/png}'),
  ('product-media', 'product-media', true, 5000000, '{image/jpeg,image/png}'),
  ('app-assets', 'app-assets', true, 5000000, '{image/jpeg,image/png,image/webp}'),
  ('scanner-media', 'scanner-media', false, 5000000, '{image/jpeg,image/png}'),
  ('support-media', 'support-media', false, 5000000, '{image/jpeg,image/png}');

-- A photo to be scanned lies in its sender's folder, which doesn't name them: its address is also given to
-- whom the result is shared with.
create function private.is_own_scan(path text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.accounts where id = auth.uid() and photo_folder::text = split_part(path, '/', 1))
$$;
create policy "own scanner photos" on storage.objects for select to authenticated
  using (bucket_id = 'scanner-media' and private.is_own_scan(name));

create function private.is_own_folder(path text) returns boolean
language sql stable as $$
  select (storage.foldername(path))[1] = auth.uid()::text
$$;

create policy "own support photos" on storage.objects for select to authenticated
  using (bucket_id = 'support-media' and (private.is_own_folder(name) or (select private.is_staff('PERM-SUPPORT'))));
create function private.support_photos_today() returns bigint
language sql stable security definer set search_path = '' as $$
  select count(*) from storage.objects
  where bucket_id = 'support-media' and name like auth.uid() || '/%' and created_at > now() - interval '1 day'
$$;
create policy "add own support photos" on storage.objects for insert to authenticated
  -- As the tickets that they are for.
  with check (bucket_id = 'support-media' and private.is_own_folder(name) and (select private.in_good_standing())
    and private.support_photos_today() < 50);

-- What moderation decided about pictures. It outlives the posts, products and messages that show them, and
-- holds for the same file sent again, so that nothing comes back by being published again.
create table private.moderated_media (
  url text primary key,
  -- The storage's hash of the file.
  content text,
  actions text[] not null
);
create index moderated_media_content on private.moderated_media (content);

create function private.content_of(url text) returns text
language sql stable security definer set search_path = '' as $$
  select metadata ->> 'eTag' from storage.objects
  where bucket_id = split_part(url, '/', 1) and name = substr(url, strpos(url, '/') + 1)
$$;

create function private.moderation_of(url text) returns text[]
language sql stable security definer set search_path = '' as $$
  select m.actions from private.moderated_media m
  where m.url = moderation_of.url or m.content = private.content_of(moderation_of.url)
  order by m.url <> moderation_of.url limit 1
$$;

create function private.copy_moderation() returns trigger
language plpgsql as $$
begin
  new.moderation_action := coalesce(nullif(private.moderation_of(new.url), '{}'), new.moderation_action);
  return new;
end $$;

-- A decision about one use of a picture holds for all of them, also where the same file was sent again. That it
-- may be shown is kept, too: it is not for the automatic look to decide anew.
create function private.moderate_picture(url text, decided text[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  chosen constant text[] := coalesce(decided, '{}');
  file constant text := private.content_of(url);
  same text[];
begin
  insert into private.moderated_media as m values (url, file, chosen)
  on conflict on constraint moderated_media_pkey do update set actions = excluded.actions;
  update private.moderated_media m set actions = chosen where m.content = file and m.actions <> chosen;
  same := array(select m.url from private.moderated_media m where m.url = moderate_picture.url or m.content = file);
  update public.post_media p set moderation_action = chosen
  where p.url = any (same) and coalesce(p.moderation_action, '{}') <> chosen;
  update public.product_media p set moderation_action = chosen
  where p.url = any (same) and p.moderation_action <> chosen;
  update public.product_range_media p set moderation_action = chosen
  where p.url = any (same) and p.moderation_action <> chosen;
  update public.messages set attachment_moderation_action = chosen
  where attachment_url = any (same) and coalesce(attachment_moderation_action, '{}') <> chosen;
  perform private.withhold_picture(picture, chosen <> '{}') from unnest(same) picture;
end $$;

create function private.keep_moderation() returns trigger
language plpgsql as $$
begin
  if tg_op = 'UPDATE' or coalesce(new.moderation_action, '{}') <> '{}' then
    perform private.moderate_picture(new.url, new.moderation_action);
  end if;
  return null;
end $$;

-- What the automatic look at a picture found.
create table image_moderation_scans (
  id uuid primary key default gen_random_uuid(),
  -- As `bucket/path`.
  url text not null check (private.is_media(url)),
  signal text not null check (signal in ('NORMAL', 'ACCEPTABLE', 'SENSITIVE', 'VIOLATION')),
  confidence numeric not null check (confidence between 0 and 1),
  created_at timestamptz not null default now(),
  -- When staff gave the picture its normal display back.
  restored_at timestamptz
);
create index image_moderation_scans_of on image_moderation_scans (url, created_at desc);
-- Staff read it by procedures alone: it also has the pictures of private messages that nobody has to judge.
alter table image_moderation_scans enable row level security;

-- Who sent which picture. The storage tells everybody what it keeps of a public file itself, and who works for a
-- Page is nobody's business.
create table private.uploads (
  -- As `bucket/path`.
  url text primary key check (private.is_media(url) and url ~ '^(profile|post|product|scanner)-media/'),
  -- Also of who is gone: their pictures still have to be deleted.
  account_id uuid references accounts on delete set null,
  page_id uuid,
  bytes integer not null check (bytes >= 0),
  sent_at timestamptz not null default now(),
  -- From then on it is deleted unless something shows it. Null once something is known to, or the file to be gone.
  kept_until timestamptz
);
create index uploads_of on private.uploads (account_id, sent_at);
create index uploads_to_look_at on private.uploads (kept_until) where kept_until is not null;

-- Where to store the caller's next picture: their own, or this Page's when one is given. A photo to be scanned lies in
-- the folder of its kind. Names say nothing of who sent it: a Page's posts don't give away its members.
create function authorize_media_upload(
  p_bucket text, p_extension text, p_bytes integer, p_page_id uuid default null, p_scan_kind text default null
) returns text
language plpgsql security definer set search_path = '' as $$
declare
  is_scan constant boolean := p_bucket = 'scanner-media';
  path text := gen_random_uuid() || '.' || p_extension;
begin
  perform private.require_good_standing();
  if p_page_id is not null and not private.may_manage(p_page_id) then
    perform private.forbid('not an editor of this Page');
  end if;
  perform private.limit_rate('upload', 300, '1 hour');
  -- Some thousand photos as the app makes them: the catalog of a shop that opens.
  if (select sum(bytes) from private.uploads where account_id = auth.uid() and sent_at > now() - interval '1 day')
    > 500000000 - p_bytes
  then
    perform private.refuse('ERR-RATE-001', 'trop de photos en un jour');
  end if;
  if is_scan then
    path := concat_ws('/', (select photo_folder from public.accounts where id = auth.uid()), p_scan_kind, path);
  end if;
  insert into private.uploads (url, account_id, page_id, bytes, kept_until)
  values (p_bucket || '/' || path, auth.uid(), p_page_id, p_bytes,
    -- It is stored before it is used, and what is being written may wait for days for the network. Photos of scans
    -- have a clean-up of their own.
    case when not is_scan then now() + interval '7 days' end);
  return path;
end $$;
