/*
 * Puts a question in the form of OpenAI's Responses call and turns the reply into JSON text with
 * its usage. `requestOf` builds the body, with the answer's schema passed through `closed`, and
 * `post` sends it and throws on a bad status. `ask` then tells refusals from unfinished replies
 * before it joins the text. `costUsd` prices the usage that `ask` returns or attaches to its
 * failures.
 */
import { computeOpenAICostUsd, openAIWebSearchCallUsd } from '../../../../src/core/ai-models.ts';
import { AiFailure, type AiModels, type AiQuestion, base64, post } from './model.ts';

interface Response {
  status: string;
  error?: { message: string } | null;
  incomplete_details?: { reason: string } | null;
  output: {
    type: string;
    content?: { type: string; text?: string; refusal?: string }[];
  }[];
  usage?: {
    input_tokens: number;
    input_tokens_details?: { cached_tokens?: number };
    output_tokens: number;
  };
}

type Schema = { [key: string]: unknown };

/** Objects without further members: only such schemas are kept to the letter. */
function closed(schema: unknown): unknown {
  // Lists are walked too, since keywords such as `anyOf` hold their schemas in one.
  if (Array.isArray(schema)) return schema.map(closed);
  if (typeof schema !== 'object' || schema === null) return schema;
  // A copy, so that the schema in the caller's question stays as it was.
  const copy: Schema = Object.fromEntries(
    Object.entries(schema).map(([key, value]) => [key, closed(value)]),
  );
  // `{ properties: { a: { type: 'string' } } }` gains `additionalProperties: false` at the top,
  // while `a` has no `properties` and stays as it is.
  return 'properties' in copy ? { ...copy, additionalProperties: false } : copy;
}

const requestOf = ({ model, instructions, content, answer, webSearch }: AiQuestion) => ({
  model,
  instructions,
  input: [
    {
      role: 'user',
      content: content.map((part) =>
        typeof part === 'string'
          ? { type: 'input_text', text: part }
          : {
              type: 'input_image',
              image_url: `data:${part.type};base64,${base64(part.bytes)}`,
              detail: 'high',
            },
      ),
    },
  ],
  text: {
    format: {
      type: 'json_schema',
      name: answer.name,
      schema: closed(answer.schema),
      strict: true,
    },
  },
  ...(webSearch && {
    tools: [
      {
        type: 'web_search',
        ...(webSearch.domains?.length && { filters: { allowed_domains: webSearch.domains } }),
      },
    ],
  }),
  // People's photos are not kept there.
  store: false,
});

export function openAi(key: string, address = 'https://api.openai.com/v1'): AiModels {
  return {
    async ask(question, signal) {
      const headers = { authorization: `Bearer ${key}` };
      const reply = await post<Response>(
        `${address}/responses`,
        headers,
        requestOf(question),
        signal,
      );
      // Made before the checks, so that a refused or unfinished reply is still paid for in the
      // books. Searches are output items of their own type and are counted one by one.
      const usage = {
        promptTokens: reply.usage?.input_tokens ?? 0,
        cachedTokens: reply.usage?.input_tokens_details?.cached_tokens ?? 0,
        completionTokens: reply.usage?.output_tokens ?? 0,
        webSearches: reply.output.filter(({ type }) => type === 'web_search_call').length,
      };
      // Items without content, such as the searches, add nothing here.
      const said = reply.output.flatMap(({ content }) => content ?? []);
      const refusal = said.find(({ type }) => type === 'refusal')?.refusal;
      // Stands before the check of the status: a reply cut off by the filter isn't `completed`
      // either, and as `busy` it would be asked again.
      if (refusal !== undefined || reply.incomplete_details?.reason === 'content_filter') {
        throw new AiFailure('refused', refusal ?? 'content filter', usage);
      }
      // A reply that ran out of room gives a message like `incomplete max_output_tokens`; as
      // `busy` it may be retried.
      if (reply.status !== 'completed') {
        const why = reply.error?.message ?? reply.incomplete_details?.reason ?? '';
        throw new AiFailure('busy', `${reply.status} ${why}`, usage);
      }
      return { text: said.map(({ text }) => text ?? '').join(''), usage };
    },
    costUsd(model, usage) {
      const tokens = computeOpenAICostUsd(model, usage);
      const searches = usage.webSearches * openAIWebSearchCallUsd(model);
      // Without a price for the tokens the whole cost is unknown, rather than that of the searches
      // alone. Tokens for 0.02 and two searches at 0.01 make 0.04.
      return tokens === null ? null : tokens + searches;
    },
  };
}
