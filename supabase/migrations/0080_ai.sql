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
  check ((provider_go_plus is null) = (model_go_plus is null)),
  check ((provider_go_deep is null) = (model_go_deep is null))
);
create trigger touch before update on ai_agents for each row execute function private.touch();
alter table ai_agents enable row level security;

insert into ai_agents
  (code, name, purpose, capability, timeout_ms, daily_cost_cap, provider_primary, model_primary,
   provider_fallback, model_fallback, provider_go_plus, model_go_plus, provider_go_deep, model_go_deep)
select code, name, purpose, capability, timeout_ms, 50, 'openai', 'gpt-5-mini',
  'gemini', 'gemini-2.5-flash', 'openai', 'gpt-5.1', 'openai', 'gpt-5.4'
from (values
  ('AGENT-013', 'Authenticité des produits', 'Analyse les photos d''un produit et les compare aux sources officielles.', 'PRODUCT_AUTHENTICITY', 60000),
  ('AGENT-014', 'Analyse de peau', 'Décrit l''état de la peau à partir de photos.', 'SKIN_ANALYSIS', 60000),
  ('AGENT-015', 'Import de produits', 'Remplit une fiche produit à partir d''une photo.', 'PRODUCT_IMPORT', 60000),
  ('AGENT-016', 'Assistant beauté', 'Répond aux questions de beauté.', 'BEAUTY_ASSISTANT', 45000)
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
