import type { AiAgentConfig, AiAgentSettings } from './agents';

/** The agents that the server functions really ask; the settings of others are only kept. */
export const IMPLEMENTED_AI_AGENT_CODES = [
  ...['AGENT-013', 'AGENT-014', 'AGENT-015', 'AGENT-016', 'AGENT-017'],
];

/** When which model is asked. */
const SLOTS = ['primary', 'fallback', 'go_plus', 'go_deep'] as const;
type Slot = (typeof SLOTS)[number];

// One text, so that nobody's model ever ends beside somebody else's provider.
/** A provider and its model; either may be empty. */
export const pairOf = (provider: string | null, model: string | null) =>
  `${provider ?? ''} ${model ?? ''}`;
export const readPair = (pair: string) => pair.split(' ') as [provider: string, model: string];

type AgentForm = Record<Slot | 'daily_cost_cap' | 'timeout_ms' | 'max_retries', string>;

export const formOfAgent = (agent: AiAgentConfig): AgentForm => ({
  ...(Object.fromEntries(
    SLOTS.map((slot) => [slot, pairOf(agent[`provider_${slot}`], agent[`model_${slot}`])]),
  ) as AgentForm),
  daily_cost_cap: agent.daily_cost_cap === null ? '' : String(agent.daily_cost_cap),
  timeout_ms: String(agent.timeout_ms),
  max_retries: String(agent.max_retries),
});

/** We know the price of its answers only where the deployment names it. */
export const asksGemini = (form: AgentForm) =>
  SLOTS.some((slot) => readPair(form[slot])[0] === 'gemini');

/** What was typed, as far as it can be part of an amount: digits and one point, for which many type a comma. */
export function keepAmount(text: string): string {
  const [whole = '', ...rest] = text
    .replaceAll(',', '.')
    .replace(/[^\d.]/g, '')
    .split('.');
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
    ...(Object.fromEntries(
      SLOTS.flatMap((slot) => {
        const [provider, model] = readPair(form[slot]);
        return [
          [`provider_${slot}`, provider || null],
          [`model_${slot}`, model || null],
        ];
      }),
    ) as Pick<AiAgentSettings, `${'provider' | 'model'}_${Slot}`>),
    daily_cost_cap: cap === '' ? null : Number(cap),
    timeout_ms: Number(form.timeout_ms) || stored.timeout_ms,
    max_retries: Number(form.max_retries),
  };
}
