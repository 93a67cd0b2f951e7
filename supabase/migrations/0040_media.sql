-- Where pictures are kept. Those of the public buckets are read by whoever knows their address and
-- are written by the server functions alone, which check them first; there is no rule to list them.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
  ('profile-media', 'profile-media', true, 5000000, '{image/jpeg,image/png}'),
  ('post-media', 'post-media', true, 5000000, '{image/jpeg,image/png}'),
  ('product-media', 'product-media', true, 5000000, '{image/jpeg,image/png}'),
  ('app-assets', 'app-assets', true, 5000000, '{image/jpeg,image/png,image/webp}'),
  ('scanner-media', 'scanner-media', false, 5000000, '{image/jpeg,image/png}'),
  ('support-media', 'support-media', false, 5000000, '{image/jpeg,image/png}');

-- A private picture lies in the folder of the account that sent it.
create function private.is_own_folder(path text) returns boolean
language sql stable as $$
  select (storage.foldername(path))[1] = auth.uid()::text
$$;

create policy "own scanner photos" on storage.objects for select to authenticated
  using (bucket_id = 'scanner-media' and private.is_own_folder(name));

-- Open to suspended accounts, too: the support is whom they turn to.
create policy "own support photos" on storage.objects for select to authenticated
  using (bucket_id = 'support-media' and (private.is_own_folder(name) or (select private.is_staff())));
create policy "add own support photos" on storage.objects for insert to authenticated
  with check (bucket_id = 'support-media' and private.is_own_folder(name));

-- What moderation decided about pictures. It outlives the posts, products and messages that show them, so
-- that nothing comes back by being published again.
create table private.moderated_media (
  url text primary key,
  actions text[] not null
);

create function private.moderation_of(url text) returns text[]
language sql stable security definer set search_path = '' as $$
  select m.actions from private.moderated_media m where m.url = moderation_of.url
$$;

create function private.copy_moderation() returns trigger
language plpgsql as $$
begin
  new.moderation_action := coalesce(private.moderation_of(new.url), new.moderation_action);
  return new;
end $$;

create function private.keep_moderation() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if coalesce(new.moderation_action, '{}') <> '{}' then
    insert into private.moderated_media values (new.url, new.moderation_action)
    on conflict (url) do update set actions = excluded.actions;
  elsif tg_op = 'UPDATE' then
    delete from private.moderated_media where url = new.url;
  end if;
  return null;
end $$;

-- The caller, if allowed to add pictures for themselves or, when one is given, for this Page.
create function authorize_media_upload(p_page_id uuid default null) returns uuid
language plpgsql stable as $$
begin
  perform private.require_good_standing();
  if p_page_id is not null and not private.may_manage(p_page_id) then
    perform private.forbid('not an editor of this Page');
  end if;
  return auth.uid();
end $$;
