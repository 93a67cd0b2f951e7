import type { AiAgentConfig, AiAgentSettings } from './agents';

/** The agents that the server functions really ask; the settings of others are only kept. */
export const IMPLEMENTED_AI_AGENT_CODES = [
  ...['AGENT-013', 'AGENT-014', 'AGENT-015', 'AGENT-016', 'AGENT-017'],
];

const TEXTS = [
  ...(['provider_primary', 'model_primary', 'provider_fallback', 'model_fallback'] as const),
  ...(['provider_go_plus', 'model_go_plus', 'provider_go_deep', 'model_go_deep'] as const),
];

type AgentForm = Record<
  (typeof TEXTS)[number] | 'daily_cost_cap' | 'timeout_ms' | 'max_retries',
  string
>;

export const formOfAgent = (agent: AiAgentConfig): AgentForm => ({
  ...(Object.fromEntries(TEXTS.map((key) => [key, agent[key] ?? ''])) as AgentForm),
  daily_cost_cap: agent.daily_cost_cap === null ? '' : String(agent.daily_cost_cap),
  timeout_ms: String(agent.timeout_ms),
  max_retries: String(agent.max_retries),
});

/** What was typed, as far as it can be part of an amount: digits and one point. */
export function keepAmount(text: string): string {
  const [whole = '', ...rest] = text.replace(/[^\d.]/g, '').split('.');
  return rest.length > 0 ? `${whole}.${rest.join('')}` : whole;
}

/** What the form stands for; null when its amount is none. The database checks the ranges. */
export function settingsOfForm(
  form: AgentForm,
  stored: Pick<AiAgentConfig, 'timeout_ms'>,
): Omit<AiAgentSettings, 'enabled'> | null {
  const cap = form.daily_cost_cap.trim();
  // An endless amount would be stored as none, which is no limit.
  if (cap !== '' && !(/\d/.test(cap) && Number.isFinite(Number(cap)))) return null;
  return {
    ...(Object.fromEntries(TEXTS.map((key) => [key, form[key].trim() || null])) as Pick<
      AiAgentSettings,
      (typeof TEXTS)[number]
    >),
    daily_cost_cap: cap === '' ? null : Number(cap),
    timeout_ms: Number(form.timeout_ms) || stored.timeout_ms,
    max_retries: Number(form.max_retries),
  };
}

/** The values that differ from those stored: all that is sent, so that nobody else's changes are undone. */
export const changesOf = <T extends object>(values: T, stored: T): Partial<T> =>
  Object.fromEntries(
    Object.entries(values).filter(([key, value]) => value !== stored[key as keyof T]),
  ) as Partial<T>;
