import { flag, isPlainObject, list, object, text } from '../../../src/core/ai-answer.ts';
import { cutText } from '../../../src/core/text-length.ts';
import { mentionsMedicine } from '../_shared/medicines.ts';

// What the assistant's model has to answer, and what is kept of it.

export const BEAUTY_ASSISTANT_SCHEMA_NAME = 'beauty_assistant_reply';

export const BEAUTY_ASSISTANT_JSON_SCHEMA = object({
  onTopic: flag,
  answer: text,
  productIds: list(text),
});

const ASSISTANT_ANSWER_MAX_CHARS = 4000;
const MAX_ASSISTANT_PRODUCT_IDS = 3;
const UUID_PATTERN = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

export interface AssistantReply {
  onTopic: boolean;
  /** Markdown; empty when the question was off topic. */
  answer: string;
  productIds: string[];
}

/** Drops the lines that name a medicine. Empty when nothing but headings is left. */
export function withoutMedicineLines(text: string): string {
  if (!mentionsMedicine(text)) return text;
  const lines = text.split('\n').filter((line) => !mentionsMedicine(line));
  if (!lines.some((line) => /^[^#]/.test(line.trim()))) return '';
  return lines
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim();
}

/** The model's answer without what people must not read; null when nothing of use is left. */
export function parseAssistantReply(value: unknown): AssistantReply | null {
  if (!isPlainObject(value)) return null;
  const { onTopic, productIds } = value;
  if (typeof onTopic !== 'boolean' || typeof value.answer !== 'string') return null;
  if (!onTopic) return { onTopic, answer: '', productIds: [] };
  const answer = withoutMedicineLines(cutText(value.answer.trim(), ASSISTANT_ANSWER_MAX_CHARS));
  if (!answer) return null;
  const ids = (Array.isArray(productIds) ? productIds : []).filter(
    (id): id is string => typeof id === 'string' && UUID_PATTERN.test(id),
  );
  return { onTopic, answer, productIds: ids.slice(0, MAX_ASSISTANT_PRODUCT_IDS) };
}
