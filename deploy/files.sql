-- Tells the storage again since when the files in `files.csv` are there.
\set ON_ERROR_STOP on
begin;
create temp table file (bucket_id text, name text, created_at timestamptz);
\copy file from 'files.csv' csv
update storage.objects o set created_at = f.created_at
from file f where o.bucket_id = f.bucket_id and o.name = f.name;
-- The nightly clean-up may have looked for pictures that were still on their way, and takes them for gone.
update private.uploads set kept_until = now() where kept_until is null and url !~ '^scanner-media/';
commit;
