import type { AiProvider, TokenUsage } from '../../../../src/core/ai-models.ts';

export interface AiImage {
  bytes: Uint8Array;
  type: 'image/jpeg' | 'image/png';
}

interface AiSchema {
  name: string;
  /** A JSON schema of an object. */
  schema: object;
}

/** One question to one model. */
export interface AiQuestion {
  model: string;
  /** What the model is told about its task, apart from the data. */
  instructions?: string;
  /** Texts and pictures in the order in which they are to be read. */
  content: (string | AiImage)[];
  answer: AiSchema;
  /** Lets the model search the web, on these domains alone if there are any. */
  webSearch?: { domains?: string[] };
}

export interface AiUsage extends TokenUsage {
  webSearches: number;
}

export interface AiReply {
  /** The answer as JSON text, which may be malformed. */
  text: string;
  usage: AiUsage;
}

/** An AI provider. `ask` throws an `AiFailure`, or whatever `fetch` throws. */
export interface AiModels {
  ask(question: AiQuestion, signal: AbortSignal): Promise<AiReply>;
  costUsd(model: string, usage: AiUsage): number | null;
}

export type Providers = Partial<Record<AiProvider, AiModels>>;

/**
 * Why there is no answer:
 * - `busy`: may work in a moment
 * - `unavailable`: this model won't answer, whatever is asked
 * - `quota`: the budget or the provider's quota is used up
 * - `refused`: the content was rejected
 * - `malformed`: an answer came, but not in the form asked for
 */
export type AiFailureReason = 'busy' | 'unavailable' | 'quota' | 'refused' | 'malformed';

export class AiFailure extends Error {
  constructor(
    readonly reason: AiFailureReason,
    message: string,
    readonly usage?: AiUsage,
  ) {
    super(message);
  }
}

export const NO_USAGE: AiUsage = {
  promptTokens: 0,
  cachedTokens: 0,
  completionTokens: 0,
  webSearches: 0,
};

export function base64(bytes: Uint8Array): string {
  let text = '';
  // In slices: a call takes only so many arguments.
  for (let at = 0; at < bytes.length; at += 8192) {
    text += String.fromCharCode(...bytes.subarray(at, at + 8192));
  }
  return btoa(text);
}

/** Posts a question in the provider's form. What goes wrong is told by the status. */
export async function post<Reply>(
  url: string,
  headers: Record<string, string>,
  body: object,
  signal: AbortSignal,
): Promise<Reply> {
  const response = await fetch(url, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(body),
    signal,
  });
  if (response.ok) return (await response.json()) as Reply;
  const { status } = response;
  const text = (await response.text()).slice(0, 1000);
  const reason =
    status === 429 && /insufficient_quota|exceeded your current quota/i.test(text)
      ? 'quota'
      : status === 408 || status === 409 || status === 429 || status >= 500
        ? 'busy'
        : /content_policy|content_filter|safety|moderation/i.test(text)
          ? 'refused'
          : 'unavailable';
  throw new AiFailure(reason, `${status}: ${text}`);
}
