/*
 * Turns the flat object names of a bucket into one folder level with a single query. It cuts the
 * folder's path off each name, keeps what has no further slash as objects and folds the rest into
 * their first segments, then searches, sorts and pages both together.
 */
import type { z } from 'zod';
import type { Backend } from '../backend.ts';
import type { Caller } from '../db.ts';
import type { List } from './body.ts';

/** One level of a folder: its objects, and its folders as entries without an id. */
export async function listObjects(
  backend: Backend,
  caller: Caller,
  bucket: string,
  { prefix, limit, offset, search, sortBy }: z.infer<typeof List>,
) {
  const folder = prefix.replace(/^\/+|\/+$/g, '');
  // The closing slash keeps folder "a" from taking in "ab/x.txt". With start "a/", the object
  // "a/b/c.txt" leaves "b/c.txt" and is listed as folder "b". An empty start matches every name.
  const start = folder ? `${folder}/` : '';
  const { rows } = await backend.db.run(caller, (tx) =>
    tx.query(
      `with entry as (
         select *, substr(name, length($2) + 1) as rest from storage.objects
         where bucket_id = $1 and starts_with(name, $2)
       ), level as (
         select rest as name, id, updated_at, created_at, last_accessed_at, metadata
         from entry where position('/' in rest) = 0
         union all
         select distinct split_part(rest, '/', 1), null::uuid, null::timestamptz, null::timestamptz,
                null::timestamptz, null::jsonb
         from entry where position('/' in rest) > 0
       )
       select * from level where starts_with(lower(name), lower($3))
       order by ${sortBy.column} ${sortBy.order}, name limit $4 offset $5`,
      [bucket, start, search, limit, offset],
    ),
  );
  return rows;
}
