-- A copy of what is held about a person, for themselves.

create table data_export_requests (
  id uuid primary key default gen_random_uuid(),
  account_id uuid not null references accounts on delete cascade,
  created_at timestamptz not null default now()
);
create index data_export_requests_of on data_export_requests (account_id, created_at desc);
alter table data_export_requests enable row level security;
create policy "own exports" on data_export_requests for select to authenticated
  using (account_id = (select auth.uid()));

-- In json, which keeps the order of its keys: people read it as it is.
create function export_personal_data() returns json
language sql security definer set search_path = '' as $$
  select private.limit_rate('export', 20, '1 hour');
  insert into public.data_export_requests (account_id) values (auth.uid());

  select json_build_object(
    'exported_at', now(),
    'account', json_build_object(
      'phone', coalesce(a.phone, a.declared_phone), 'email', a.email, 'status', a.status,
      'subscription_tier', a.subscription_tier, 'birth_year', a.birth_year, 'created_at', a.created_at),
    'profile', (
      select json_build_object(
        'handle', p.handle, 'display_name', p.display_name, 'bio', p.bio,
        'city', p.city, 'country', p.country, 'gender', a.gender)
      from public.profiles p where p.account_id = a.id),
    'beauty_profile', (
      select json_build_object(
        'skin_type', b.skin_type, 'undertone', b.undertone, 'concerns', b.concerns,
        'allergies', b.allergies, 'favorite_products', b.favorite_products, 'birthdate', b.birthdate)
      from public.beauty_profiles b where b.account_id = a.id),
    'product_authenticity_scans', (
      select coalesce(json_agg(json_build_object(
        'created_at', s.created_at, 'detected_label', s.detected_label, 'decision', s.decision)
        order by s.created_at desc), '[]')
      from public.product_authenticity_scans s where s.account_id = a.id),
    'skin_analyses', (
      select coalesce(json_agg(json_build_object(
        'created_at', s.created_at, 'zone', s.zone, 'decision', s.decision)
        order by s.created_at desc), '[]')
      from public.skin_analyses s where s.account_id = a.id))
  from public.accounts a where a.id = auth.uid()
$$;
