/*
 * Runs `askAgent` against a local HTTP server that plays both OpenAI and Gemini, with a test
 * database behind it. A test lines up `answers`, asks, and then checks the result, the requests
 * kept in `asked` and the rows written to `ai_calls`. Both lists are shared with the server and
 * consumed in order, so the tests must run one after another. Agent settings are changed straight
 * in the database, and `beforeEach` puts back only some of them.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { demoWeb } from '../../../../local/functions/scanner/web.ts';
import { clientOf } from '../../../../tests/backend.ts';
import { testBackend } from '../../../../tests/test-backend.ts';
import { type AgentQuestion, askAgent } from './ask.ts';
import { gemini } from './gemini.ts';
import type { Providers } from './model.ts';
import { openAi } from './openai.ts';

/** A server in the providers' form, which answers what the test lines up. */
type Answer = { status?: number; body: unknown } | 'silence';
let answers: Answer[];
let asked: { url: string; headers: Record<string, unknown>; body: Record<string, unknown> }[];
const server = createServer(async (request, response) => {
  let text = '';
  for await (const chunk of request) text += chunk;
  asked.push({ url: request.url!, headers: request.headers, body: JSON.parse(text) });
  // One answer is used up per request. A request beyond those lined up gets a 500, so it fails
  // instead of hanging.
  const answer = answers.shift() ?? { status: 500, body: {} };
  // The response is never ended, so the caller has to give up by itself.
  if (answer === 'silence') return;
  response.writeHead(answer.status ?? 200, { 'content-type': 'application/json' });
  response.end(JSON.stringify(answer.body));
});

/**
 * `more` replaces whole keys of the body: passing `output` drops the text and the search call
 * along with it.
 */
const openAiSays = (text: string, more = {}) => ({
  body: {
    status: 'completed',
    output: [
      { type: 'reasoning' },
      { type: 'web_search_call' },
      { type: 'message', content: [{ type: 'output_text', text }] },
    ],
    usage: { input_tokens: 1000, input_tokens_details: { cached_tokens: 0 }, output_tokens: 100 },
    ...more,
  },
});
/**
 * The three counts add up to 17 tokens, from which the price test below works out its cost.
 */
const geminiSays = (text: string, more = {}) => ({
  body: {
    candidates: [{ finishReason: 'STOP', content: { parts: [{ text }] } }],
    usageMetadata: { promptTokenCount: 10, candidatesTokenCount: 5, thoughtsTokenCount: 2 },
    ...more,
  },
});

const backend = await testBackend();
let ai: Providers;
beforeAll(async () => {
  // Port 0 lets the system choose a free one, which can be read only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  ai = { openai: openAi('key-o', address), gemini: gemini('key-g', address) };
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterAll(async () => {
  vi.restoreAllMocks();
  // Silent answers leave their connections open, and `close` alone would wait for them.
  server.closeAllConnections();
  server.close();
});
beforeEach(async () => {
  answers = [];
  asked = [];
  // `calls` reads the whole table, so rows of an earlier test would turn up in the next one.
  await backend.db.query('delete from ai_calls');
  // One retry means two tries at the first provider before the fallback. `provider_primary` and
  // the prompt versions are not reset here.
  await backend.db.query(
    `update ai_agents set max_retries = 1, timeout_ms = 1000, daily_cost_cap = 1, enabled = true`,
  );
});

/**
 * The bytes 1, 2, 3 are `AQID` in base64, which is what the request checks look for.
 */
const question: AgentQuestion<string> = {
  agent: 'AGENT-013',
  prompt: 'Regarde.',
  content: ['PHOTO 1', { bytes: new Uint8Array([1, 2, 3]), type: 'image/jpeg' }],
  answer: {
    name: 'colour',
    schema: { type: 'object', properties: { colour: { type: 'string' } }, required: ['colour'] },
  },
  read: (json) => (json as { colour?: string }).colour ?? null,
};
/**
 * `models` defaults to `ai` at the time of the call, after `beforeAll` has filled it.
 */
const ask = (more: Partial<AgentQuestion<string>> = {}, models = ai) =>
  askAgent(
    {
      service: clientOf(backend, backend.serviceKey),
      env: { url: '', anonKey: '', serviceKeys: [], ai: models, web: demoWeb },
    },
    { ...question, ...more },
  );
/**
 * In order of `id`, so the outcomes read as the sequence of tries. The cast makes the cost a plain
 * number to compare.
 */
const calls = async () =>
  (
    await backend.db.query<{ outcome: string }>(
      'select model, outcome, cost_usd::float from ai_calls order by id',
    )
  ).rows;

describe('asking an agent', () => {
  it('asks OpenAI in its form, and counts tokens and searches', async () => {
    answers = [openAiSays('{"colour":"red"}')];
    const domains = ['example.com'];
    expect(await ask({ webSearch: { domains } })).toEqual({
      answer: 'red',
      costUsd: expect.closeTo(0.01032),
    });
    // Only the listed keys are compared. `additionalProperties` is not in the question's schema:
    // it is added on the way, next to `strict`.
    expect(asked[0]).toMatchObject({
      url: '/responses',
      headers: { authorization: 'Bearer key-o' },
      body: {
        model: 'gpt-5.6-luna',
        instructions: 'Regarde.',
        input: [
          {
            content: [
              { type: 'input_text', text: 'PHOTO 1' },
              { type: 'input_image', image_url: 'data:image/jpeg;base64,AQID' },
            ],
          },
        ],
        text: { format: { name: 'colour', strict: true, schema: { additionalProperties: false } } },
        tools: [{ type: 'web_search', filters: { allowed_domains: domains } }],
        store: false,
      },
    });
    expect(await calls()).toEqual([
      { model: 'gpt-5.6-luna', outcome: 'ok', cost_usd: expect.closeTo(0.01032) },
    ]);
  });

  it('tries again, then asks the fallback model in its own form', async () => {
    // A 503 and an answer that is no JSON each use up one of OpenAI's two tries, so the third
    // request is Gemini's.
    answers = [{ status: 503, body: {} }, openAiSays('nonsense'), geminiSays('{"colour":"blue"}')];
    expect((await ask()).answer).toBe('blue');
    expect(asked[2]).toMatchObject({
      url: '/models/gemini-flash-latest:generateContent',
      headers: { 'x-goog-api-key': 'key-g' },
      body: {
        store: false,
        systemInstruction: { parts: [{ text: 'Regarde.' }] },
        contents: [{ parts: [{ text: 'PHOTO 1' }, { inlineData: { data: 'AQID' } }] }],
        generationConfig: { responseJsonSchema: question.answer.schema },
      },
    });
    expect((await calls()).map(({ outcome }) => outcome)).toEqual(['busy', 'malformed', 'ok']);
  });

  it('finds the answer among the words around it when Gemini searched', async () => {
    // A 401 is not tried again: the second request already goes to Gemini.
    answers = [{ status: 401, body: {} }, geminiSays('Voici :\n```json\n{"colour":"green"}\n```')];
    expect((await ask({ webSearch: {} })).answer).toBe('green');
    expect(asked[1]!.body.tools).toEqual([{ googleSearch: {} }]);
  });

  it('stops waiting for a silent provider', async () => {
    // Two waits of `timeout_ms`, about two seconds together, come before the fallback answers.
    answers = ['silence', 'silence', geminiSays('{"colour":"blue"}')];
    expect((await ask()).answer).toBe('blue');
    answers = ['silence', 'silence', 'silence'];
    // The deadline of 300 ms runs out before the first timeout of 1000 ms could.
    await expect(ask({ deadline: Date.now() + 300 })).rejects.toThrow('out of time');
  });

  it('says that the photos were refused, whoever else was out of reach', async () => {
    const refusal = { type: 'message', content: [{ type: 'refusal', refusal: 'no' }] };
    // The refusal wins over the other provider's 403, whichever of them comes first. Neither is
    // tried again, so two answers are enough.
    answers = [openAiSays('', { output: [refusal] }), { status: 403, body: {} }];
    await expect(ask()).rejects.toMatchObject({ reason: 'refused' });
    answers = [{ status: 403, body: {} }, { body: { promptFeedback: { blockReason: 'SAFETY' } } }];
    await expect(ask()).rejects.toMatchObject({ reason: 'refused' });
  });

  it('counts what Gemini answers, at the price that the deployment names', async () => {
    await backend.db.query(
      `update ai_agents set daily_cost_cap = 0.01, provider_primary = 'gemini'`,
    );
    const { address, port } = server.address() as AddressInfo;
    // At 1000 dollars per million a token costs 0.001, so 17 tokens make 0.017.
    const price = { inputPerMillionUsd: 1000, outputPerMillionUsd: 1000 };
    const priced = { gemini: gemini('key-g', `http://${address}:${port}`, price) };
    answers = [geminiSays('{"colour":"red"}')];
    expect((await ask({}, priced)).costUsd).toBe(0.017);
    // The first call was let through with nothing spent yet; its 0.017 is over the cap of 0.01, so
    // the second is turned down.
    await expect(ask({}, priced)).rejects.toMatchObject({ reason: 'quota' });
    // The next test expects OpenAI to be asked first, and `beforeEach` does not restore this
    // column.
    await backend.db.query(`update ai_agents set provider_primary = 'openai'`);
  });

  it('follows what staff configured: model by quality, prompt, budget, switch', async () => {
    await backend.db.query(
      `insert into ai_prompt_versions (agent_code, version, content, is_active)
       values ('AGENT-013', 1, 'Regarde mieux.', true)`,
    );
    answers = [openAiSays('{"colour":"red"}')];
    await ask({ quality: 'GO_DEEP' });
    // Both the model and the instructions differ from the first test: `quality` chooses the one,
    // the active prompt version replaces the question's own `prompt`.
    expect(asked[0]!.body).toMatchObject({ model: 'gpt-5.6-sol', instructions: 'Regarde mieux.' });

    await backend.db.query('update ai_agents set daily_cost_cap = 0.001');
    await expect(ask()).rejects.toMatchObject({ reason: 'quota' });
    // The budget is still used up here, yet the reason is `unavailable`: the switch counts before
    // the cap.
    await backend.db.query('update ai_agents set enabled = false');
    await expect(ask()).rejects.toMatchObject({ reason: 'unavailable' });
    // Neither rejected question reached a provider; the one request is that of the first `ask`.
    expect(asked).toHaveLength(1);
  });
});
