/*
 * Reads the `public` schema of a database with a single query and keeps the result per database.
 * `catalogOf` is the way in: it subscribes to the `pgrst` channel, then hands out the stored
 * promise or has `load` make a new one. A notification drops the stored promise, so the next call
 * reads again. Callers share one catalog object and must not change it.
 */
import type { Database } from '../db.ts';

export interface Column {
  name: string;
  /**
   * Without its modifier: a `varchar(20)` column reads `character varying`.
   */
  type: string;
  /** What the database fills in for a value that is not given, as SQL. */
  default: string | null;
}

export interface Relation {
  name: string;
  columns: Record<string, Column>;
  /**
   * Empty for a view or a table without a primary key.
   */
  primaryKey: string[];
}

export interface ForeignKey {
  name: string;
  table: string;
  /**
   * In the order of the constraint, so that `columns[0]` refers to `targetColumns[0]`, and so on.
   */
  columns: string[];
  /**
   * Also a relation of `public`; the query leaves out keys that lead to another schema.
   */
  target: string;
  targetColumns: string[];
  /** At most one row refers to each target row. */
  unique: boolean;
  /** The columns are part of the primary key, as in a table that joins two others. */
  inPrimaryKey: boolean;
}

export interface Argument {
  /**
   * Empty for an argument without a name.
   */
  name: string;
  type: string;
  /**
   * Defaults belong to the last input arguments: with three inputs and one default, only the third
   * passes `nth > 3 - 1`.
   */
  optional: boolean;
  variadic: boolean;
}

export interface Procedure {
  name: string;
  arguments: Argument[];
  /**
   * "rows" stands for results with columns, even if only one row comes back; `returnsSet` tells
   * whether there may be several. A set of plain values is thus "value" with `returnsSet` true.
   */
  returns: 'rows' | 'value' | 'nothing';
  returnsSet: boolean;
  /** What it returns, or each row of it, as an SQL type. */
  type: string;
  /**
   * True for stable and immutable procedures, false for volatile ones, which is what Postgres
   * assumes when nothing is declared.
   */
  readOnly: boolean;
  /** The table whose rows come back, if it is one. */
  table: string | null;
  /** What the rows hold, if they are of no table. */
  columns: Record<string, Column>;
}

export interface Catalog {
  relations: Record<string, Relation>;
  foreignKeys: ForeignKey[];
  /**
   * A list for each name, because Postgres allows overloads.
   */
  procedures: Record<string, Procedure[]>;
  /** Names that a cast may use, with the type as SQL. */
  types: Record<string, string>;
  /** The function that is called before each request, if the gateway's role is set to one. */
  preRequest: string | null;
}

/**
 * Builds the catalog as one JSON text. Identity columns have no stored default expression, so
 * `nextval` on their sequence stands in; generated columns get null. `unique` tests containment
 * both ways, so the order of columns does not matter, but a unique key on (a, b) does not make a
 * foreign key on (a) unique. For arguments, `at` counts output parameters too and finds names and
 * modes, while `nth` counts inputs only, as `pronargs` does.
 */
const CATALOG = `
with relation as (
  select c.oid, c.relname as name from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'f', 'p')
), key as (
  select conrelid, conname, contype, confrelid, confkey, conkey,
    array(select attname::text from unnest(conkey) with ordinality k(num, at)
      join pg_attribute a on attrelid = conrelid and attnum = num order by at) as columns
  from pg_constraint where contype in ('p', 'u', 'f') and connamespace = 'public'::regnamespace
)
select json_build_object(
  'preRequest', (select split_part(setting, '=', 2) from pg_db_role_setting, unnest(setconfig) setting
    where setrole = 'authenticator'::regrole and setting like 'pgrst.db\\_pre\\_request=%'),
  'relations', (select coalesce(json_object_agg(r.name, json_build_object(
    'name', r.name,
    'primaryKey', coalesce((select k.columns from key k where conrelid = r.oid and contype = 'p'), '{}'),
    'columns', (select coalesce(json_object_agg(attname, json_build_object(
        'name', attname,
        'type', format_type(atttypid, -1),
        'default', case
          when attidentity <> '' then
            format('nextval(%L)', pg_get_serial_sequence(attrelid::regclass::text, attname))
          when attgenerated = '' then pg_get_expr(adbin, adrelid) end) order by attnum), '{}')
      from pg_attribute left join pg_attrdef on adrelid = attrelid and adnum = attnum
      where attrelid = r.oid and attnum > 0 and not attisdropped))), '{}') from relation r),
  'foreignKeys', (select coalesce(json_agg(json_build_object(
    'name', k.conname, 'table', r.name, 'columns', k.columns, 'target', t.name,
    'targetColumns', array(select attname from unnest(k.confkey) with ordinality f(num, at)
      join pg_attribute on attrelid = k.confrelid and attnum = num order by at),
    'unique', exists (select from key u where u.conrelid = k.conrelid and u.contype in ('p', 'u')
      and u.conkey @> k.conkey and u.conkey <@ k.conkey),
    'inPrimaryKey', exists (select from key p where p.conrelid = k.conrelid and p.contype = 'p'
      and p.conkey @> k.conkey)) order by k.conname), '[]')
    from key k join relation r on r.oid = k.conrelid join relation t on t.oid = k.confrelid
    where k.contype = 'f'),
  'procedures', (select coalesce(json_agg(json_build_object(
    'name', p.proname,
    'returnsSet', p.proretset,
    'type', format_type(p.prorettype, -1),
    'readOnly', p.provolatile <> 'v',
    'returns', case
      when p.prorettype = 'void'::regtype then 'nothing'
      when t.typtype = 'c' or out.columns is not null then 'rows' else 'value' end,
    'table', (select name from relation r where r.oid = t.typrelid),
    'columns', coalesce(out.columns,
      (select json_object_agg(attname, json_build_object('name', attname,
          'type', format_type(atttypid, -1)) order by attnum)
        from pg_attribute where attrelid = t.typrelid and attnum > 0 and not attisdropped), '{}'),
    'arguments', (select coalesce(json_agg(json_build_object(
        'name', coalesce(p.proargnames[at], ''),
        'type', format_type(type, -1),
        'variadic', coalesce(p.proargmodes[at] = 'v', false),
        'optional', nth > p.pronargs - p.pronargdefaults) order by nth), '[]')
      from (select type, at, row_number() over (order by at) as nth
        from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality a(type, at)
        where coalesce(p.proargmodes[at], 'i') in ('i', 'b', 'v')) a))), '[]')
    from pg_proc p join pg_type t on t.oid = p.prorettype
    cross join lateral (select json_object_agg(p.proargnames[at], json_build_object(
        'name', p.proargnames[at], 'type', format_type(type, -1)) order by at) as columns
      from unnest(p.proallargtypes) with ordinality a(type, at)
      where p.proargmodes[at] in ('o', 'b', 't') and p.proargnames[at] <> '') out
    where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
      and p.prorettype not in ('trigger'::regtype, 'event_trigger'::regtype)),
  'types', (select json_object_agg(name, type) from (
    select typname::text as name, format_type(oid, -1) as type from pg_type
    where typnamespace in ('pg_catalog'::regnamespace, 'public'::regnamespace)
      and typtype in ('b', 'd', 'e') and typcategory <> 'A'
    union all
    select name, to_regtype(name)::text from unnest(array['int', 'integer', 'smallint', 'bigint',
      'real', 'float', 'double precision', 'decimal', 'boolean', 'character varying',
      'timestamp with time zone', 'timestamp without time zone']) name) t)
)::text as catalog`;

/** Objects whose keys come from outside are looked up without finding what every object inherits. */
function withoutPrototypes(_key: string, value: unknown): unknown {
  // `JSON.parse` calls this from the innermost values outwards, so nested maps are covered too.
  // Arrays keep their prototype, since other code iterates over them and calls their methods.
  return value && typeof value === 'object' && !Array.isArray(value)
    ? Object.assign(Object.create(null), value)
    : value;
}

async function load(db: Database): Promise<Catalog> {
  const { rows } = await db.query<{ catalog: string }>(CATALOG);
  const loaded = JSON.parse(rows[0]!.catalog, withoutPrototypes);
  // Has no prototype either: for a procedure named `toString`, `??=` would otherwise find the
  // inherited function and `push` would fail.
  const procedures: Catalog['procedures'] = Object.create(null);
  for (const procedure of loaded.procedures as Procedure[]) {
    procedures[procedure.name] ??= [];
    procedures[procedure.name]!.push(procedure);
  }
  return { ...loaded, procedures };
}

/**
 * Holds promises and not results, so calls that come during a load share it. The weak keys let a
 * database that is no longer used be collected.
 */
const catalogs = new WeakMap<Database, Promise<Catalog>>();
const watched = new WeakSet<Database>();

/** The schema as it stands: read once, and again after the database announced a change of it. */
export async function catalogOf(db: Database): Promise<Catalog> {
  if (!watched.has(db)) {
    // Marked before the `await`, so that a second call in the meantime does not subscribe again.
    watched.add(db);
    await db.pg.listen('pgrst', () => void catalogs.delete(db));
  }
  let catalog = catalogs.get(db);
  if (!catalog) {
    catalog = load(db);
    catalogs.set(db, catalog);
    // A failed load is forgotten, so the next call tries again. The callers of this one still get
    // the error, because the original promise is returned.
    catalog.catch(() => catalogs.delete(db));
  }
  return catalog;
}
