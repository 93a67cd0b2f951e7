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

-- The caller, if allowed to add pictures for themselves or, when one is given, for this Page.
create function authorize_media_upload(p_page_id uuid default null) returns uuid
language plpgsql stable as $$
begin
  perform private.require_good_standing();
  if p_page_id is not null and not private.may_act_as(p_page_id, 'OWNER', 'ADMIN', 'EDITOR') then
    perform private.forbid('not an editor of this Page');
  end if;
  return auth.uid();
end $$;
