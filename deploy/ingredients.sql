-- Takes over `ingredients.csv`: adds what is new and corrects what is known, but for what staff have changed. An
-- empty cell changes nothing.
\set ON_ERROR_STOP on
\set QUIET on
set client_encoding = 'UTF8';
begin;

create temp table file (
  inci_name text, common_names text, risk text, reason_fr text, reason_en text, regulation text);
\copy file from 'ingredients.csv' csv

create function pg_temp.tidy(typed text) returns text language sql as $$
  select private.clean(regexp_replace(typed, '[\s\u00A0]+', ' ', 'g'))
$$;
create function pg_temp.key(name text) returns text language sql as $$
  select private.search_form(pg_temp.tidy(name))
$$;

-- Other columns, or none named, would end as wrong warnings.
do $$
declare
  wrong text;
begin
  -- Spreadsheets put an invisible character before the first name.
  delete from file
  where (ltrim(inci_name, U&'\FEFF'), common_names, risk, reason_fr, reason_en, regulation)
    = ('inci_name', 'common_names', 'risk', 'reason_fr', 'reason_en', 'regulation');
  if not found then
    raise exception 'The first line has to be: inci_name,common_names,risk,reason_fr,reason_en,regulation';
  end if;
  select string_agg(format('%s (%s)', inci_name, risk), ', ') into wrong from file
  where upper(pg_temp.tidy(risk)) not in ('RED', 'ORANGE', 'NEUTRAL');
  if wrong is not null then
    raise exception 'The risk has to be RED, ORANGE, NEUTRAL or nothing: %', wrong;
  end if;
end $$;

create function pg_temp.state(ingredient uuid) returns jsonb language sql as $$
  select to_jsonb(i) || coalesce((select to_jsonb(f) from ingredient_flags f where f.ingredient_id = i.id limit 1), '{}')
  from ingredients i where i.id = ingredient
$$;

-- Of a name that stands there twice, the graver risk counts.
create temp table list as
select distinct on (key) coalesce(known.id, gen_random_uuid()) as id, known.id is null as is_new, given.*,
  pg_temp.state(known.id) as before
from (
  select pg_temp.key(inci_name) as key, pg_temp.tidy(inci_name) as inci_name,
    nullif(array(select pg_temp.tidy(name) from unnest(string_to_array(common_names, ';')) name
      where pg_temp.tidy(name) is not null), '{}') as common_names,
    upper(pg_temp.tidy(risk)) as risk_level,
    nullif(jsonb_strip_nulls(jsonb_build_object(
      'fr', pg_temp.tidy(reason_fr), 'en', pg_temp.tidy(reason_en))), '{}') as reason_i18n,
    pg_temp.tidy(regulation) as regulation_ref
  from file where pg_temp.tidy(inci_name) is not null
) given left join ingredients known on pg_temp.key(known.inci_name) = given.key
order by key, array_position(array['RED', 'ORANGE', 'NEUTRAL'], given.risk_level);

-- What staff have written themselves, by column.
create temp table theirs as
select target_id::uuid as id, what from private.audit_log, lateral (
  select jsonb_object_keys(details) as what where action in ('ingredient.update', 'ingredient.flag_reason')
  union all select unnest(array['inci_name', 'common_names']) where action = 'ingredient.create'
  union all select unnest(array['risk_level', 'reason_i18n'])
    where action = 'ingredient.create' and details ->> 'risk' is not null
) written
where target_type = 'ingredient';
create function pg_temp.is_theirs(ingredient uuid, what text) returns boolean language sql as $$
  select exists (select from theirs t where t.id = ingredient and t.what = is_theirs.what)
$$;

insert into ingredients (id, inci_name, common_names)
select id, inci_name, coalesce(common_names, '{}') from list where is_new;
insert into ingredient_flags (ingredient_id, risk_level, reason_i18n, regulation_ref)
select id, risk_level, reason_i18n, regulation_ref from list
where risk_level is not null and not exists (select from ingredient_flags where ingredient_id = list.id);

update ingredients i set
  inci_name = case when pg_temp.is_theirs(i.id, 'inci_name') then i.inci_name else l.inci_name end,
  common_names = case when pg_temp.is_theirs(i.id, 'common_names') then i.common_names
    else coalesce(l.common_names, i.common_names) end
from list l where l.id = i.id and not is_new;
update ingredient_flags f set
  risk_level = case when pg_temp.is_theirs(l.id, 'risk_level') then f.risk_level
    else coalesce(l.risk_level, f.risk_level) end,
  reason_i18n = case when pg_temp.is_theirs(l.id, 'reason_i18n') then f.reason_i18n
    else coalesce(l.reason_i18n, f.reason_i18n) end,
  regulation_ref = coalesce(l.regulation_ref, f.regulation_ref)
from list l where l.id = f.ingredient_id and not is_new;

-- Formulas may name them already: those products warn from now on.
select private.resolve_pending(name_key, id) from (
  select distinct on (name_key) name_key, known.id from private.pending_ingredients join (
    select id, key as name, 1 as place from list
    union all select id, pg_temp.key(name), 2 from list, unnest(common_names) name
  ) known on known.name = name_key
  order by name_key, place, known.id
) named \g /dev/null

select count(*) filter (where is_new) as added,
  count(*) filter (where not is_new and before <> now) as corrected,
  string_agg(inci_name, ', ' order by inci_name)
    filter (where not now @> jsonb_strip_nulls(to_jsonb(list) - '{id,is_new,key,before}'::text[])) as "left as staff have it"
from list, pg_temp.state(id) now;
commit;
