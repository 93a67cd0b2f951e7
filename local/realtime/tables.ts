import type { Database } from '../db.ts';

export interface Column {
  name: string;
  /** The short name that the protocol uses, such as "int4" or "_text". */
  type: string;
  isKey: boolean;
  /** Whether it is known of a deleted row (the table's replica identity). */
  isKept: boolean;
  /** The roles that may read it. */
  readers: string[];
}

export interface Table {
  entity: number;
  schema: string;
  name: string;
  columns: Column[];
}

/** A table that the publication offers, or null. */
export async function findTable(db: Database, schema: string, name: string): Promise<Table | null> {
  const { rows } = await db.query<Table>(
    `select c.oid::int8 as entity, n.nspname as schema, c.relname as name,
            json_agg(json_build_object(
              'name', a.attname,
              'type', t.typname,
              'isKey', coalesce(a.attnum = any(i.indkey), false),
              'isKept', c.relreplident = 'f' or exists (
                select from pg_index old where old.indrelid = c.oid and a.attnum = any(old.indkey)
                  and case c.relreplident when 'i' then old.indisreplident else old.indisprimary end),
              'readers', (
                select coalesce(json_agg(role), '[]')
                from unnest(array['anon', 'authenticated', 'service_role']) role
                where has_column_privilege(role, c.oid, a.attnum, 'select'))
            ) order by a.attnum) as columns
     from pg_publication_tables p
     join pg_namespace n on n.nspname = p.schemaname
     join pg_class c on c.relnamespace = n.oid and c.relname = p.tablename
     join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
     join pg_type t on t.oid = a.atttypid
     left join pg_index i on i.indrelid = c.oid and i.indisprimary
     where p.pubname = 'supabase_realtime' and p.schemaname = $1 and p.tablename = $2
     group by c.oid, n.nspname`,
    [schema, name],
  );
  return rows[0] ?? null;
}
