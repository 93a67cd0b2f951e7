-- The AI agents behind the server functions: which models they ask, what they may spend, what they
-- are told, and what each call cost. Keys are no part of it: they are secrets of the functions.

create function private.is_model_name(value text) returns boolean
language sql immutable parallel safe as $$
  -- The name becomes part of a provider's address.
  select value ~ '^[A-Za-z0-9._:-]{1,100}$'
$$;

create table ai_agents (
  code text primary key,
  name text,
  purpose text,
  capability text not null,
  enabled boolean not null default true,
  provider_primary text check (provider_primary in ('openai', 'gemini')),
  model_primary text check (private.is_model_name(model_primary)),
  provider_fallback text check (provider_fallback in ('openai', 'gemini')),
  model_fallback text check (private.is_model_name(model_fallback)),
  -- In place of the primary choice when a better answer was asked for.
  provider_go_plus text check (provider_go_plus in ('openai', 'gemini')),
  model_go_plus text check (private.is_model_name(model_go_plus)),
  provider_go_deep text check (provider_go_deep in ('openai', 'gemini')),
  model_go_deep text check (private.is_model_name(model_go_deep)),
  -- US dollars; null is without limit.
  daily_cost_cap numeric check (daily_cost_cap between 0 and 10000),
  timeout_ms integer not null default 60000 check (timeout_ms between 1000 and 300000),
  max_retries integer not null default 1 check (max_retries between 0 and 5),
  updated_at timestamptz not null default now(),
  last_prompt_version integer not null default 0,
  check ((provider_go_plus is null) = (model_go_plus is null)),
  check ((provider_go_deep is null) = (model_go_deep is null))
);
create trigger touch before update on ai_agents for each row execute function private.touch();
alter table ai_agents enable row level security;

insert into ai_agents
  (code, name, purpose, capability, timeout_ms, daily_cost_cap, provider_primary, model_primary,
   provider_fallback, model_fallback, provider_go_plus, model_go_plus, provider_go_deep, model_go_deep)
select code, name, purpose, capability, timeout_ms, 50, 'openai', 'gpt-5.6-luna',
  'gemini', 'gemini-flash-latest', 'openai', 'gpt-5.6-terra', 'openai', 'gpt-5.6-sol'
from (values
  ('AGENT-013', 'Authenticité des produits', 'Analyse les photos d''un produit et les compare aux sources officielles.', 'PRODUCT_AUTHENTICITY', 60000),
  ('AGENT-014', 'Analyse de peau', 'Décrit l''état de la peau à partir de photos.', 'SKIN_ANALYSIS', 60000),
  ('AGENT-015', 'Import de produits', 'Remplit une fiche produit à partir d''une photo.', 'PRODUCT_IMPORT', 60000),
  ('AGENT-016', 'Assistant beauté', 'Répond aux questions de beauté.', 'BEAUTY_ASSISTANT', 45000),
  ('AGENT-017', 'Regard sur les images', 'Donne un signal à chaque nouvelle image ; les actions se règlent dans « Agents Internes ».', 'IMAGE_MODERATION', 30000)
) as agent (code, name, purpose, capability, timeout_ms);

create table ai_prompt_versions (
  id uuid primary key default gen_random_uuid(),
  agent_code text not null references ai_agents,
  version integer not null check (version > 0),
  content text not null check (length(content) between 1 and 50000),
  author_admin_id uuid references accounts on delete set null,
  is_active boolean not null default false,
  -- Stays when another version takes over.
  activated_at timestamptz,
  created_at timestamptz not null default now(),
  unique (agent_code, version)
);
create unique index one_active_prompt on ai_prompt_versions (agent_code) where is_active;
alter table ai_prompt_versions enable row level security;

create table ai_calls (
  id bigint generated always as identity primary key,
  agent_code text not null references ai_agents,
  provider text not null,
  model text not null,
  -- `ok`, or why there was no answer.
  outcome text not null,
  prompt_tokens integer not null default 0,
  cached_tokens integer not null default 0,
  completion_tokens integer not null default 0,
  web_searches integer not null default 0,
  -- Null for models without a known price.
  cost_usd numeric,
  duration_ms integer not null,
  created_at timestamptz not null default now()
);
create index ai_calls_of on ai_calls (agent_code, created_at);
alter table ai_calls enable row level security;

-- All that a call needs to know of its agent, for the server functions alone.
create function ai_agent_settings(p_code text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select to_jsonb(agent) || jsonb_build_object(
    'prompt', (
      select content from public.ai_prompt_versions where agent_code = agent.code and is_active),
    'spent_today', (
      select coalesce(sum(cost_usd), 0) from public.ai_calls
      where agent_code = agent.code and created_at >= date_trunc('day', now(), 'UTC')))
  from public.ai_agents agent where agent.code = p_code
$$;
revoke execute on function ai_agent_settings from authenticated;


-- How staff configure them --------------------------------------------------------------------------------

create function admin_get_ai_agents()
returns table (
  code text, name text, purpose text, enabled boolean, capability text, provider_primary text,
  provider_fallback text, model_primary text, model_fallback text, daily_cost_cap numeric, timeout_ms integer,
  max_retries integer, updated_at timestamptz, provider_go_plus text, model_go_plus text, provider_go_deep text,
  model_go_deep text
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-ADMIN-001');
  return query
  select a.code, a.name, a.purpose, a.enabled, a.capability, a.provider_primary, a.provider_fallback,
    a.model_primary, a.model_fallback, a.daily_cost_cap, a.timeout_ms, a.max_retries, a.updated_at,
    a.provider_go_plus, a.model_go_plus, a.provider_go_deep, a.model_go_deep
  from public.ai_agents a order by a.code;
end $$;

create function admin_set_ai_agent_config(
  p_code text, p_enabled boolean, p_provider_primary text default null, p_provider_fallback text default null,
  p_model_primary text default null, p_model_fallback text default null, p_daily_cost_cap numeric default null,
  p_timeout_ms integer default null, p_max_retries integer default null,
  p_provider_go_plus text default null, p_model_go_plus text default null,
  p_provider_go_deep text default null, p_model_go_deep text default null, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.ai_agents;
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-ADMIN-001');
  select * into stored from public.ai_agents where code = p_code for update;
  if not found then
    perform private.refuse('ERR-AI-ADMIN-002', 'cet agent n''existe pas');
  elsif p_daily_cost_cap not between 0 and 10000 then
    perform private.refuse('ERR-AI-ADMIN-003', 'plafond entre 0 et 10 000 dollars');
  elsif coalesce(p_timeout_ms, 0) not between 1000 and 300000 then
    perform private.refuse('ERR-AI-ADMIN-004', 'délai entre 1 000 et 300 000 ms');
  elsif coalesce(p_max_retries, -1) not between 0 and 5 then
    perform private.refuse('ERR-AI-ADMIN-005', 'entre 0 et 5 tentatives');
  elsif exists (
    select from unnest(array[p_model_primary, p_model_fallback, p_model_go_plus, p_model_go_deep]) model
    where not private.is_model_name(model))
  then
    perform private.refuse('ERR-AI-ADMIN-006', 'nom de modèle invalide');
  elsif (p_provider_go_plus is null) <> (p_model_go_plus is null)
    or (p_provider_go_deep is null) <> (p_model_go_deep is null)
  then
    perform private.refuse('ERR-AI-ADMIN-007', 'fournisseur et modèle vont ensemble');
  end if;
  perform private.record_change('ai_agent.configure', 'ai_agent', p_code, to_jsonb(stored), jsonb_build_object(
    'enabled', p_enabled, 'provider_primary', p_provider_primary, 'provider_fallback', p_provider_fallback,
    'model_primary', p_model_primary, 'model_fallback', p_model_fallback, 'daily_cost_cap', p_daily_cost_cap,
    'timeout_ms', p_timeout_ms, 'max_retries', p_max_retries, 'provider_go_plus', p_provider_go_plus,
    'model_go_plus', p_model_go_plus, 'provider_go_deep', p_provider_go_deep, 'model_go_deep', p_model_go_deep),
    p_seen);
  update public.ai_agents set
    enabled = p_enabled, provider_primary = p_provider_primary, provider_fallback = p_provider_fallback,
    model_primary = p_model_primary, model_fallback = p_model_fallback, daily_cost_cap = p_daily_cost_cap,
    timeout_ms = p_timeout_ms, max_retries = p_max_retries, provider_go_plus = p_provider_go_plus,
    model_go_plus = p_model_go_plus, provider_go_deep = p_provider_go_deep, model_go_deep = p_model_go_deep
  where code = p_code;
end $$;


-- Their prompts -------------------------------------------------------------------------------------------

create function admin_list_prompt_versions(p_agent_code text, p_limit integer default 10, p_before_version integer default null)
returns table (
  id uuid, agent_code text, version integer, content text, author_admin_id uuid, activated_at timestamptz,
  created_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-PROMPT-001');
  return query
  select v.id, v.agent_code, v.version, v.content, v.author_admin_id, v.activated_at, v.created_at
  from public.ai_prompt_versions v
  where v.agent_code = p_agent_code and (p_before_version is null or v.version < p_before_version)
  order by v.version desc limit least(greatest(p_limit, 1), 50);
end $$;

create function admin_get_active_prompt_version(p_agent_code text)
returns table (
  id uuid, agent_code text, version integer, content text, author_admin_id uuid, activated_at timestamptz,
  created_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-PROMPT-001');
  return query
  select v.id, v.agent_code, v.version, v.content, v.author_admin_id, v.activated_at, v.created_at
  from public.ai_prompt_versions v where v.agent_code = p_agent_code and v.is_active;
end $$;

create function admin_create_prompt_version(p_agent_code text, p_content text) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  number integer;
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-PROMPT-001');
  if coalesce(length(p_content), 0) not between 1 and 50000 then
    perform private.refuse('ERR-AI-PROMPT-003', 'entre 1 et 50 000 caractères');
  end if;
  perform from public.ai_agents where code = p_agent_code for update;
  -- The same draft again was sent twice by a bad network.
  select version into number from public.ai_prompt_versions v join public.ai_agents a on a.code = v.agent_code
  where a.code = p_agent_code and version = a.last_prompt_version and content = p_content
    and author_admin_id = auth.uid() and v.created_at > now() - interval '10 minutes';
  if found then
    return number;
  end if;
  -- Numbers go on after a deletion: the log names versions by them.
  update public.ai_agents set last_prompt_version = last_prompt_version + 1 where code = p_agent_code
  returning last_prompt_version into number;
  if not found then
    perform private.refuse('ERR-AI-PROMPT-002', 'cet agent n''existe pas');
  end if;
  insert into public.ai_prompt_versions (agent_code, version, content, author_admin_id)
  values (p_agent_code, number, p_content, auth.uid());
  perform private.record_action('prompt.draft', 'ai_agent', p_agent_code, jsonb_build_object('version', number));
  return number;
end $$;

-- The version, held against other changes of its agent's prompts.
create function private.hold_prompt_version(version_id uuid) returns ai_prompt_versions
language plpgsql security definer set search_path = '' as $$
declare
  held public.ai_prompt_versions;
begin
  perform from public.ai_agents
  where code = (select agent_code from public.ai_prompt_versions where id = version_id) for update;
  select * into held from public.ai_prompt_versions where id = version_id;
  if not found then
    perform private.refuse('ERR-AI-PROMPT-004', 'cette version n''existe pas');
  end if;
  return held;
end $$;
revoke execute on function private.hold_prompt_version from anon, authenticated;

create function admin_activate_prompt_version(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  chosen public.ai_prompt_versions;
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-PROMPT-001');
  chosen := private.hold_prompt_version(p_id);
  if chosen.is_active then
    return;
  end if;
  update public.ai_prompt_versions set is_active = false where agent_code = chosen.agent_code and is_active;
  update public.ai_prompt_versions set is_active = true, activated_at = now() where id = p_id;
  perform private.record_action('prompt.activate', 'ai_agent', chosen.agent_code,
    jsonb_build_object('version', chosen.version));
end $$;

create function admin_delete_prompt_version(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  chosen public.ai_prompt_versions;
begin
  perform private.require_staff('PERM-AI', 'ERR-AI-PROMPT-001');
  chosen := private.hold_prompt_version(p_id);
  if chosen.is_active then
    perform private.refuse('ERR-AI-PROMPT-005', 'cette version est active');
  end if;
  delete from public.ai_prompt_versions where id = p_id;
  perform private.record_action('prompt.delete', 'ai_agent', chosen.agent_code,
    jsonb_build_object('version', chosen.version));
end $$;
