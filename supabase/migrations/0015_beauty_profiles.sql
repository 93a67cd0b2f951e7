-- What people tell of their skin and care. Others see the parts that the owner shows on their profile.

-- Short texts, as the app's tag editor makes them.
create function private.are_tags(tags text[]) returns boolean
language sql immutable parallel safe as $$
  select cardinality(tags) <= 200 and not exists (
    select from unnest(tags) tag where tag is null or length(tag) not between 1 and 40)
$$;

create table beauty_profiles (
  account_id uuid primary key references accounts on delete cascade,
  skin_type text check (skin_type in ('DRY', 'OILY', 'COMBINATION', 'NORMAL', 'SENSITIVE')),
  undertone text check (undertone in ('COOL', 'WARM', 'NEUTRAL')),
  concerns text[] not null default '{}' check (private.are_tags(concerns)),
  favorite_products text[] not null default '{}' check (private.are_tags(favorite_products)),
  allergies text[] not null default '{}' check (private.are_tags(allergies)),
  birthdate date,
  -- By column, and 'birthdate_year'. Without an entry a part is hidden, but day and month of birth are shown.
  field_visibility jsonb not null default '{"birthdate": true}'
    check (jsonb_typeof(field_visibility) = 'object' and length(field_visibility::text) < 1000)
);

create function private.check_birthdate() returns trigger
language plpgsql as $$
begin
  if new.birthdate not between '1900-01-01' and current_date then
    perform private.refuse('ERR-IDENTITY-050', 'date de naissance invalide');
  end if;
  return new;
end $$;
create trigger check_birthdate before insert or update of birthdate on beauty_profiles
  for each row execute function private.check_birthdate();

alter table beauty_profiles enable row level security;
create policy "own beauty profile" on beauty_profiles for all to authenticated
  using (account_id = (select auth.uid()))
  with check (account_id = (select auth.uid()) and (select private.in_good_standing()));
grant insert, update on beauty_profiles to authenticated;

-- What its owner changes, without undoing what they changed on another device meanwhile.
create function update_beauty_profile(p_change jsonb, p_known jsonb) returns void
language plpgsql set search_path = '' as $$
begin
  insert into public.beauty_profiles (account_id) values (auth.uid()) on conflict do nothing;
  perform private.change_row('public.beauty_profiles', auth.uid(), p_change, p_known, id_column => 'account_id');
end $$;

-- What its owner shows, with the day of birth in parts.
create function get_public_beauty_profile(p_account_id uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'skin_type', case when v @> '{"skin_type": true}' then b.skin_type end,
    'undertone', case when v @> '{"undertone": true}' then b.undertone end,
    'concerns', case when v @> '{"concerns": true}' then b.concerns else '{}' end,
    'favorite_products', case when v @> '{"favorite_products": true}' then b.favorite_products else '{}' end,
    'allergies', case when v @> '{"allergies": true}' then b.allergies else '{}' end,
    'birthdate_day', extract(day from shown_date),
    'birthdate_month', extract(month from shown_date),
    'birthdate_year', case when v @> '{"birthdate_year": true}' then extract(year from shown_date) end)
  from public.beauty_profiles b
    cross join lateral (select b.field_visibility as v) flags
    cross join lateral (select case when not v @> '{"birthdate": false}' then b.birthdate end as shown_date) born
  where b.account_id = p_account_id
    and not private.is_blocked(p_account_id, auth.uid()) and not private.is_deleted(p_account_id)
$$;
