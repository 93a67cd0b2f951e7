-- Tells the storage again since when the files in `files.csv` are there, and names those that aren't.
\set ON_ERROR_STOP on
begin;
create temp table file (
  bucket_id text, name text, created_at timestamptz, size bigint, type text, caching text);
\copy file from 'files.csv' csv
update storage.objects o set created_at = f.created_at
from file f where o.bucket_id = f.bucket_id and o.name = f.name;
-- The nightly clean-up may have looked for pictures that were still on their way, and takes them for gone.
update private.uploads set kept_until = now() where kept_until is null and url !~ '^scanner-media/';
commit;
create temp table missing as
select f.bucket_id || '/' || f.name as file from file f
  left join storage.objects o on o.bucket_id = f.bucket_id and o.name = f.name
where f.size is distinct from (o.metadata ->> 'size')::bigint;
select file as missing from missing order by 1;
do $$ begin
  if exists (select from missing) then
    raise exception 'The files above are missing or not whole.';
  end if;
end $$;
