import type { AiQuestion } from '../../../supabase/functions/_shared/ai/model.ts';
import { recognisePhoto } from '../scanner/recognise.ts';

/** The demo's picture for each signal; all others are normal. */
const SIGNALS: Record<string, string> = {
  maillots: 'ACCEPTABLE',
  blessure: 'SENSITIVE',
  injection: 'VIOLATION',
};

async function look(question: AiQuestion) {
  const photo = await recognisePhoto(question, Object.keys(SIGNALS));
  return { signal: photo ? SIGNALS[photo] : 'NORMAL', confidence: photo ? 0.93 : 0.99 };
}

export const MODERATION_ANSWERS = { image_moderation: look };
