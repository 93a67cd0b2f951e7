import {
  AiFailure,
  type AiModels,
  type AiQuestion,
  type Providers,
} from '../../../supabase/functions/_shared/ai/model.ts';
import { providersOf } from '../../../supabase/functions/_shared/ai/providers.ts';
import { CATALOG_ANSWERS } from '../catalog/answers.ts';
import { MODERATION_ANSWERS } from '../moderation/answers.ts';
import { SCANNER_ANSWERS } from '../scanner/answers.ts';
import { SKIN_ANSWERS } from '../skin/answers.ts';

/** Answers by the name of the schema asked for. Each is deterministic. */
const ANSWERS: Record<string, (question: AiQuestion) => unknown> = {
  ...CATALOG_ANSWERS,
  ...MODERATION_ANSWERS,
  ...SCANNER_ANSWERS,
  ...SKIN_ANSWERS,
};

const USAGE = { promptTokens: 1000, cachedTokens: 0, completionTokens: 200, webSearches: 0 };

/**
 * Plays an AI provider on this machine. `AI_STAND_IN` makes it fail: `slow` never answers,
 * `malformed` answers nonsense, `refused` rejects the content, `down` is out of order.
 */
const standIn: AiModels = {
  async ask(question, signal) {
    switch (process.env.AI_STAND_IN) {
      case 'slow':
        return new Promise((_, reject) => {
          signal.addEventListener('abort', () => reject(signal.reason));
        });
      case 'malformed':
        return { text: 'Bien sûr ! Voici', usage: USAGE };
      case 'refused':
        throw new AiFailure('refused', 'stand-in');
      case 'down':
        throw new AiFailure('unavailable', 'stand-in');
    }
    const answer = ANSWERS[question.answer.name];
    if (!answer) throw new AiFailure('unavailable', `no stand-in for ${question.answer.name}`);
    return { text: JSON.stringify(await answer(question)), usage: USAGE };
  },
  costUsd: () => 0,
};

const real = providersOf((name) => process.env[name]);

/** Whether this machine's settings have a key for a real provider. */
export const hasRealAi = Object.keys(real).length > 0;

export const standInAi: Providers = { openai: standIn, gemini: standIn };

export const localAi = hasRealAi ? real : standInAi;
