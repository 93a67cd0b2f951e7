/*
 * Checks how typed text becomes an amount, and how the form of an agent becomes the settings to
 * send.
 */
import { expect, it } from 'vitest';
import { formOfAgent, keepAmount, settingsOfForm } from './agent-form';
import type { AiAgentConfig } from './agents';

/**
 * Only the fields these cases rely on are given. The slots left out become empty pairs in the
 * form, which is why `model_go_plus` is expected as null.
 */
const agent = {
  ...{ daily_cost_cap: 5, timeout_ms: 60_000, max_retries: 1 },
  ...{ provider_primary: 'openai', model_primary: 'own-model' },
} as AiAgentConfig;

it.each([
  ['5.5.0', '5.50'],
  ['5,50', '5.50'],
  ['-1a2', '12'],
  ['.', '.'],
])('keeps of the typed amount %s: %s', (typed, kept) => {
  expect(keepAmount(typed)).toBe(kept);
});

it.each([
  [{ daily_cost_cap: '' }, { daily_cost_cap: null }],
  [{ daily_cost_cap: '5.' }, { daily_cost_cap: 5 }],
  [{ daily_cost_cap: '.5' }, { daily_cost_cap: 0.5 }],
  [{ timeout_ms: '' }, { timeout_ms: 60_000 }],
  [{ timeout_ms: '0' }, { timeout_ms: 60_000 }],
  [{ timeout_ms: '500' }, { timeout_ms: 500 }],
  [{ max_retries: '' }, { max_retries: 0 }],
  [{}, { provider_primary: 'openai', model_primary: 'own-model', model_go_plus: null }],
])('%o is sent as %o', (typed, sent) => {
  expect(settingsOfForm({ ...formOfAgent(agent), ...typed }, agent)).toMatchObject(sent);
});

// A lone point holds no digit, and 400 nines become Infinity as a number. Both give null instead
// of settings.
it.each(['.', '9'.repeat(400)])('refuses %s as an amount', (daily_cost_cap) => {
  expect(settingsOfForm({ ...formOfAgent(agent), daily_cost_cap }, agent)).toBeNull();
});
