import type { Database } from '../db.ts';

export interface Column {
  name: string;
  /** The short name that the protocol uses, such as "int4" or "_text". */
  type: string;
  isKey: boolean;
  /** The roles that may read it. */
  readers: string[];
}

export interface Table {
  entity: number;
  schema: string;
  name: string;
  columns: Column[];
  /** Whether the whole old row of a change is known, not just its key (`replica identity full`). */
  keepsOldRow: boolean;
}

/** A table that the publication offers, or null. */
export async function findTable(db: Database, schema: string, name: string): Promise<Table | null> {
  const { rows } = await db.query<Table>(
    `select c.oid::int8 as entity, n.nspname as schema, c.relname as name,
            c.relreplident = 'f' as "keepsOldRow",
            json_agg(json_build_object(
              'name', a.attname,
              'type', t.typname,
              'isKey', coalesce(a.attnum = any(i.indkey), false),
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
