/*
 * Puts a question in the form of Gemini's `generateContent` call and turns the reply into JSON
 * text with its token usage. `requestOf` builds the body, `post` sends it and throws on a bad
 * status, and `ask` then looks for a refusal, an unfinished end and the text, in that order. A
 * failure found in a reply carries the usage along, so that `askAgent` can still count what the
 * call cost.
 */
import { type ModelPricing, tokenCostUsd } from '../../../../src/core/ai-models.ts';
import { AiFailure, type AiModels, type AiQuestion, base64, post } from './model.ts';

interface Response {
  promptFeedback?: { blockReason?: string };
  candidates?: {
    finishReason?: string;
    content?: { parts?: { text?: string; thought?: boolean }[] };
    groundingMetadata?: { webSearchQueries?: string[] };
  }[];
  usageMetadata?: {
    promptTokenCount?: number;
    cachedContentTokenCount?: number;
    candidatesTokenCount?: number;
    thoughtsTokenCount?: number;
  };
}

/**
 * Ends that count as a refusal of the content. `askAgent` doesn't ask the same model again after
 * one, as it does after `busy`.
 */
const REFUSALS = ['SAFETY', 'PROHIBITED_CONTENT', 'BLOCKLIST', 'SPII', 'IMAGE_SAFETY'];

function requestOf({ instructions, content, answer, webSearch }: AiQuestion) {
  const parts: object[] = content.map((part) =>
    typeof part === 'string'
      ? { text: part }
      : { inlineData: { mimeType: part.type, data: base64(part.bytes) } },
  );
  if (webSearch) {
    // A search can't be combined with a schema: the model is told the form instead.
    const domains = webSearch.domains?.map((domain) => `site:${domain}`).join(' OR ');
    // The domains `a.fr` and `b.fr` give `site:a.fr OR site:b.fr`. An empty list joins to an empty
    // string, and no text is added.
    if (domains) parts.push({ text: `Limite la recherche à : ${domains}` });
    parts.push({
      text: `Réponds par un seul objet JSON conforme à ce schéma, sans autre texte :\n${JSON.stringify(answer.schema)}`,
    });
  }
  return {
    // People's photos are not kept there.
    store: false,
    ...(instructions && { systemInstruction: { parts: [{ text: instructions }] } }),
    contents: [{ role: 'user', parts }],
    ...(webSearch
      ? { tools: [{ googleSearch: {} }] }
      : {
          generationConfig: {
            responseMimeType: 'application/json',
            responseJsonSchema: answer.schema,
          },
        }),
  };
}

export function gemini(
  key: string,
  address = 'https://generativelanguage.googleapis.com/v1beta',
  pricing?: ModelPricing,
): AiModels {
  return {
    async ask(question, signal) {
      const url = `${address}/models/${encodeURIComponent(question.model)}:generateContent`;
      const reply = await post<Response>(
        url,
        { 'x-goog-api-key': key },
        requestOf(question),
        signal,
      );
      const [candidate] = reply.candidates ?? [];
      const tokens = reply.usageMetadata;
      // Made before the checks below, since their failures carry it. Thinking counts as output:
      // 200 tokens of answer and 300 of thought make 500.
      const usage = {
        promptTokens: tokens?.promptTokenCount ?? 0,
        cachedTokens: tokens?.cachedContentTokenCount ?? 0,
        completionTokens: (tokens?.candidatesTokenCount ?? 0) + (tokens?.thoughtsTokenCount ?? 0),
        webSearches: candidate?.groundingMetadata?.webSearchQueries?.length ?? 0,
      };
      const blocked = reply.promptFeedback?.blockReason;
      const ended = candidate?.finishReason ?? '';
      // Has to come before the check for `STOP`: a blocked prompt may bring no candidate, and
      // would then pass for `busy` and be sent again.
      if (blocked || REFUSALS.includes(ended)) {
        throw new AiFailure('refused', blocked ?? ended, usage);
      }
      if (ended !== 'STOP') throw new AiFailure('busy', `ended with ${ended || 'nothing'}`, usage);
      // Thoughts are left out, as they would break the JSON.
      const said = candidate?.content?.parts?.filter(({ thought }) => !thought) ?? [];
      const text = said.map((part) => part.text ?? '').join('');
      // After a search, words may surround the object, so the text is cut from the first brace to
      // the last. Without braces this is `slice(-1, 0)`, an empty string, which `askAgent` reports
      // as `malformed`.
      return {
        text: question.webSearch ? text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1) : text,
        usage,
      };
    },
    // Null means that the cost isn't known; `askAgent` then adds nothing to its total.
    costUsd: (_, usage) => (pricing ? tokenCostUsd(pricing, usage) : null),
  };
}
