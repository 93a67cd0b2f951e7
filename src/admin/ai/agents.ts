/*
 * Reads the configured AI agents and saves changes to one of them through database procedures. The
 * types are derived from what `readAgents` returns, so they follow the procedure's result. A save
 * names the key of `agentsQuery` as the data it concerns.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { sendChange } from '../kit/send-change';

export type AiAgentConfig = Awaited<ReturnType<typeof readAgents>>[number];

/** All that staff set of an agent. */
export type AiAgentSettings = Omit<
  AiAgentConfig,
  'code' | 'name' | 'purpose' | 'capability' | 'updated_at'
>;

const readAgents = async () => unwrap(await supabase.rpc('admin_get_ai_agents'));

export const agentsQuery = queryOptions({
  queryKey: ['admin', 'ai', 'agents'],
  queryFn: readAgents,
});

/** Takes the agent as it stood on the screen: what somebody else changed since is not overwritten. */
export const saveAgent = (seen: AiAgentConfig, changes: Partial<AiAgentSettings>) => {
  // Fields missing from `changes` keep the value seen on the screen, because the procedure is
  // given every setting. `seen` itself stays unmerged and goes along as `p_seen`.
  const agent = { ...seen, ...changes };
  return sendChange(
    supabase.rpc('admin_set_ai_agent_config', {
      p_code: seen.code,
      p_enabled: agent.enabled,
      p_provider_primary: agent.provider_primary,
      p_provider_fallback: agent.provider_fallback,
      p_model_primary: agent.model_primary,
      p_model_fallback: agent.model_fallback,
      p_daily_cost_cap: agent.daily_cost_cap,
      p_timeout_ms: agent.timeout_ms,
      p_max_retries: agent.max_retries,
      p_provider_go_plus: agent.provider_go_plus,
      p_model_go_plus: agent.model_go_plus,
      p_provider_go_deep: agent.provider_go_deep,
      p_model_go_deep: agent.model_go_deep,
      p_seen: seen,
    }),
    agentsQuery.queryKey,
  );
};
