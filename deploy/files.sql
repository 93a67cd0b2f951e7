-- Tells the storage again what it knew of the files in `files.csv`: since when they are there, and which belong to
-- messages, so that they go with them.
\set ON_ERROR_STOP on
create temp table file (bucket_id text, name text, user_metadata jsonb, created_at timestamptz);
\copy file from 'files.csv' csv
update storage.objects o set user_metadata = f.user_metadata, created_at = f.created_at
from file f where o.bucket_id = f.bucket_id and o.name = f.name;
