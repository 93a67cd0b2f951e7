import { gemini } from './gemini.ts';
import type { Providers } from './model.ts';
import { openAi } from './openai.ts';

/** The providers for which the settings hold a key. */
export function providersOf(setting: (name: string) => string | undefined): Providers {
  const openAiKey = setting('OPENAI_API_KEY');
  const geminiKey = setting('GEMINI_API_KEY');
  return {
    ...(openAiKey && { openai: openAi(openAiKey) }),
    ...(geminiKey && { gemini: gemini(geminiKey) }),
  };
}
