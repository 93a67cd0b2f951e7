export const AI_PROVIDERS = ['openai', 'gemini'] as const;
export type AiProvider = (typeof AI_PROVIDERS)[number];

export interface ModelPricing {
  inputPerMillionUsd: number;
  /** Prompt tokens served from the provider's cache; without it they cost as much as the others. */
  cachedInputPerMillionUsd?: number;
  outputPerMillionUsd: number;
}

const price = (input: number, cachedInput: number, output: number): ModelPricing => ({
  inputPerMillionUsd: input,
  cachedInputPerMillionUsd: cachedInput,
  outputPerMillionUsd: output,
});

/** List prices in US dollars, in the order in which staff are offered the models. */
export const OPENAI_MODEL_PRICING: Record<string, ModelPricing> = {
  'gpt-6-astra': price(10, 1, 50),
  'gpt-5.5': price(5, 0.5, 30),
  'gpt-5.6-sol': price(4, 0.4, 20),
  'gpt-5.4': price(2.5, 0.25, 15),
  'gpt-5.2': price(1.75, 0.175, 14),
  'gpt-5.6-terra': price(2, 0.2, 12),
  'gpt-4o': price(2.5, 1.25, 10),
  'gpt-6-sol': price(2, 0.2, 10),
  'gpt-6.1-sol': price(2, 0.1, 10),
  'gpt-5': price(1.25, 0.125, 10),
  'gpt-5.1': price(1.25, 0.125, 10),
  'gpt-4.1': price(2, 0.5, 8),
  'gpt-5.4-mini': price(0.75, 0.075, 4.5),
  'gpt-5-mini': price(0.25, 0.025, 2),
  'gpt-4.1-mini': price(0.4, 0.1, 1.6),
  'gpt-5.4-nano': price(0.2, 0.02, 1.25),
  'gpt-5.6-luna': price(0.2, 0.02, 1.2),
  'gpt-4o-mini': price(0.15, 0.075, 0.6),
  'gpt-6-luna': price(0.1, 0.01, 0.5),
  'gpt-4.1-nano': price(0.1, 0.025, 0.4),
  'gpt-5-nano': price(0.05, 0.005, 0.4),
};

export const GEMINI_MODELS = [
  'gemini-pro-latest',
  'gemini-2.5-pro',
  'gemini-flash-latest',
  'gemini-3.8-flash',
  'gemini-3.7-flash',
  'gemini-3.6-flash',
  'gemini-3.5-flash',
  'gemini-2.5-flash',
  'gemini-flash-lite-latest',
  'gemini-3.5-flash-lite',
  'gemini-3.1-flash-lite',
  'gemini-2.5-flash-lite',
];

export const OPENAI_WEB_SEARCH_CALL_USD_REASONING = 0.01;
export const OPENAI_WEB_SEARCH_CALL_USD_NON_REASONING = 0.025;

export interface TokenUsage {
  promptTokens: number;
  /** How many of the prompt tokens came from the provider's cache. */
  cachedTokens: number;
  completionTokens: number;
}

/** What one call cost, to the millionth of a dollar; null for a model without a known price. */
export const computeOpenAICostUsd = (model: string, usage: TokenUsage): number | null =>
  Object.hasOwn(OPENAI_MODEL_PRICING, model)
    ? tokenCostUsd(OPENAI_MODEL_PRICING[model]!, usage)
    : null;

export function tokenCostUsd(pricing: ModelPricing, usage: TokenUsage): number {
  const { inputPerMillionUsd, cachedInputPerMillionUsd, outputPerMillionUsd } = pricing;
  const cached = Math.min(Math.max(usage.cachedTokens, 0), usage.promptTokens);
  // Tokens times dollars per million are millionths of a dollar.
  const millionths =
    (usage.promptTokens - cached) * inputPerMillionUsd +
    cached * (cachedInputPerMillionUsd ?? inputPerMillionUsd) +
    usage.completionTokens * outputPerMillionUsd;
  return Math.round(millionths) / 1e6;
}

export const openAIWebSearchCallUsd = (model: string): number =>
  /^(gpt-5|gpt-6|o\d)/.test(model)
    ? OPENAI_WEB_SEARCH_CALL_USD_REASONING
    : OPENAI_WEB_SEARCH_CALL_USD_NON_REASONING;
