-- What a hosted project finds before its first migration: the callers' roles, the helper
-- schemas and the functions by which row rules learn who is calling.

-- The REST gateway's own role, which carries its settings.
create role authenticator nologin noinherit;
create role anon nologin noinherit;
create role authenticated nologin noinherit;
create role service_role nologin noinherit bypassrls;

create schema extensions;
create schema auth;
create schema storage;
create schema realtime;

create extension if not exists pgcrypto with schema extensions;

grant usage on schema public, extensions, auth, storage to anon, authenticated, service_role;
-- As hosted, these roles get no rights to new tables, procedures and sequences by themselves.

create function auth.jwt() returns jsonb language sql stable as $$
  select coalesce(nullif(current_setting('request.jwt.claims', true), ''), '{}')::jsonb
$$;
create function auth.uid() returns uuid language sql stable as $$
  select nullif(auth.jwt() ->> 'sub', '')::uuid
$$;
create function auth.role() returns text language sql stable as $$
  select auth.jwt() ->> 'role'
$$;

create publication supabase_realtime;
