import type { ModelPricing } from '../../../../src/core/ai-models.ts';
import { gemini } from './gemini.ts';
import type { Providers } from './model.ts';
import { openAi } from './openai.ts';

/** "0.3 2.5": the dollars for a million tokens in and out. We have no list of these prices, as of the others. */
function geminiPricing(price = ''): ModelPricing | undefined {
  const [input, output] = price.trim().split(/\s+/).map(Number);
  return input! >= 0 && output! >= 0
    ? { inputPerMillionUsd: input!, outputPerMillionUsd: output! }
    : undefined;
}

/** The providers for which the settings hold a key. */
export function providersOf(setting: (name: string) => string | undefined): Providers {
  const openAiKey = setting('OPENAI_API_KEY');
  const geminiKey = setting('GEMINI_API_KEY');
  return {
    ...(openAiKey && { openai: openAi(openAiKey) }),
    ...(geminiKey && {
      gemini: gemini(geminiKey, undefined, geminiPricing(setting('GEMINI_PRICE'))),
    }),
  };
}
