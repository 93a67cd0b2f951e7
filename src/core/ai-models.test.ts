import { expect, it } from 'vitest';
import { computeOpenAICostUsd, openAIWebSearchCallUsd } from './ai-models';

it.each([
  ['gpt-5-nano', 1_000_000, 200_000, 500_000, 0.241],
  ['gpt-4o', 1000, 5000, 1000, 0.01125],
  ['gpt-4o', 1000, -5, 0, 0.0025],
  ['gpt-5', 12_345, 0, 678, 0.022211],
  ['gpt-5', 0, 0, 0, 0],
  ['gemini-2.5-pro', 1000, 0, 1000, null],
  ['toString', 1000, 0, 1000, null],
])('%s: %i tokens, %i of them cached, and %i back cost %s', (model, prompt, cached, back, cost) => {
  const usage = { promptTokens: prompt, cachedTokens: cached, completionTokens: back };
  expect(computeOpenAICostUsd(model, usage)).toBe(cost);
});

it.each([
  ['gpt-5.4-mini', 0.01],
  ['gpt-6-luna', 0.01],
  ['o3', 0.01],
  ['gpt-4o', 0.025],
  ['omni', 0.025],
])('a web search with %s costs %d', (model, cost) => {
  expect(openAIWebSearchCallUsd(model)).toBe(cost);
});
