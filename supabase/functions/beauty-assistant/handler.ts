/*
 * Answers one question put to the assistant and returns the stored answer with the id of its
 * conversation. The exported handler first looks for an answer to a question id that the app
 * already holds. Failing that, `ask_assistant` records the question, `answer` gets a reply from
 * the model, and `save_assistant_answer` stores it. Recording comes first because the later steps
 * all go by the question's id, and an error after it must end in `fail_assistant_question`.
 */
import { z } from 'zod';
import {
  ASSISTANT_CONTEXT_KINDS,
  type AssistantAnswer,
  type BeautyAssistantRequest,
} from '../../../src/features/assistant/requests.ts';
import { type AnswerQuality, askAgent } from '../_shared/ai/ask.ts';
import { AiFailure } from '../_shared/ai/model.ts';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';
import { mentionsMedicine } from '../_shared/medicines.ts';
import { storable } from '../_shared/scan-run.ts';
import { BEAUTY_ASSISTANT_DEFAULT_PROMPT } from './prompt.ts';
import { type AssistantPromptInput, buildAssistantUserText } from './question-text.ts';
import {
  BEAUTY_ASSISTANT_JSON_SCHEMA,
  BEAUTY_ASSISTANT_SCHEMA_NAME,
  parseAssistantReply,
} from './reply.ts';

const Request: z.ZodType<BeautyAssistantRequest> = z.object({
  conversationId: z.uuid().nullable(),
  pageId: z.uuid().nullable(),
  message: z.string(),
  contextKind: z.enum(ASSISTANT_CONTEXT_KINDS),
  contextId: z.uuid().nullable(),
  questionId: z.uuid().optional(),
});

/**
 * Also sets how long `findAnswer` waits for another request's answer: this time and 10 seconds
 * more.
 */
const ANSWER_MS = 90_000;

interface Question {
  id: string;
  conversation_id: string;
  quality: AnswerQuality;
}

/** Its lines are clean; a medicine's name may still run over two of them. */
function readReply(answer: unknown) {
  const reply = parseAssistantReply(answer);
  return reply && !mentionsMedicine(reply.answer) ? reply : null;
}

async function answer(call: Call, question: Question): Promise<AssistantAnswer> {
  // The cast checks nothing at run time: the shape rests on what the database function returns.
  const input = unwrap(
    await call.service.rpc('get_assistant_prompt', { p_question_id: question.id }),
  ) as unknown as AssistantPromptInput;
  // Shops may sell what the assistant must neither name nor recommend.
  const catalog = input.catalog.filter(({ name, brand }) => !mentionsMedicine(`${name} ${brand}`));
  // The filtered catalog replaces the one in `input`, so the model never sees the products left
  // out. The deadline counts from here, after the prompt has been loaded.
  const { answer: reply } = await askAgent(call, {
    agent: 'AGENT-016',
    quality: question.quality,
    prompt: BEAUTY_ASSISTANT_DEFAULT_PROMPT,
    content: [buildAssistantUserText({ ...input, catalog })],
    answer: { name: BEAUTY_ASSISTANT_SCHEMA_NAME, schema: BEAUTY_ASSISTANT_JSON_SCHEMA },
    read: readReply,
    deadline: Date.now() + ANSWER_MS,
  });
  // Only products that the model was shown may be saved; an id it made up is dropped without an
  // error. `parseAssistantReply` also lets capital letters through, so ids are lower-cased before
  // the lookup.
  const offered = new Set(catalog.map(({ id }) => id));
  const { id, content, off_topic, product_ids, created_at } = unwrap(
    await call.service.rpc('save_assistant_answer', {
      p_question_id: question.id,
      p_answer: storable(reply.answer),
      p_off_topic: !reply.onTopic,
      p_product_ids: reply.productIds
        .map((product) => product.toLowerCase())
        .filter((product) => offered.has(product)),
    }),
  );
  return { id, content, off_topic, product_ids, created_at };
}

/**
 * The answer to a question that came before: on a poor network it gets lost, and the app asks again.
 * Waits while it is being written; null when there is none to come.
 */
async function findAnswer({ caller, service }: Call, questionId: string) {
  // Asks again every second until there is an answer, the question is no longer pending, or it has
  // become too old.
  for (;;) {
    const messages = unwrap(
      await caller
        .from('assistant_messages')
        .select('id, conversation_id, status, content, off_topic, product_ids, created_at')
        .or(`id.eq.${questionId},answers.eq.${questionId}`),
    );
    // The query matches the question itself and what answers it, so a row with another id is the
    // answer.
    const question = messages.find(({ id }) => id === questionId);
    const found = messages.find(({ id }) => id !== questionId);
    if (found) {
      const { conversation_id: conversationId, status: _, ...answer } = found;
      return { conversationId, answer: answer as AssistantAnswer };
    }
    // Holds for a question that was not found, too: `undefined` is not 'PENDING', and the handler
    // goes on to ask it.
    if (question?.status !== 'PENDING') return null;
    // The limit is 90 + 10 = 100 seconds after the question was created. At 95 seconds it is still
    // waited for; at 101 it is marked as failed and null is returned.
    if (Date.now() - Date.parse(question.created_at) > ANSWER_MS + 10_000) {
      unwrap(await service.rpc('fail_assistant_question', { p_question_id: questionId }));
      return null;
    }
    await new Promise((resolve) => setTimeout(resolve, 1000));
  }
}

/** Answers a question about beauty. One without an answer is not counted. */
export const handler = endpoint(Request, async (request, call) => {
  // Without a question id nothing is looked up. When null comes back, the same id goes on to
  // `ask_assistant`.
  const known = request.questionId && (await findAnswer(call, request.questionId));
  if (known) return known;
  const question = unwrap(
    await call.caller.rpc('ask_assistant', {
      p_conversation_id: request.conversationId,
      p_page_id: request.pageId,
      p_message: storable(request.message),
      p_context_kind: request.contextKind,
      p_context_id: request.contextId,
      p_question_id: request.questionId,
    }),
  ) as Question;
  const conversationId = question.conversation_id;
  try {
    // The `await` has to stay inside the `try`: without it, a failing answer would never reach the
    // `catch` below.
    return { conversationId, answer: await answer(call, question) };
  } catch (error) {
    // Should this fail, too, the scheduler gives the question back some minutes later.
    const { error: failure } = await call.service.rpc('fail_assistant_question', {
      p_question_id: question.id,
    });
    // Logged and not thrown, so that the first error still decides what the app is told.
    if (failure) console.error(`Question ${question.id} not given back:`, failure.message);
    if (!(error instanceof AiFailure)) throw error;
    // Both messages go out as a 503 with the conversation's id; only these two reasons get the one
    // with a code.
    const isBusy = error.reason === 'busy' || error.reason === 'quota';
    throw new Refusal(
      isBusy ? "ERR-ASSIST-010: l'assistant est très demandé" : "L'assistant n'a pas pu répondre",
      503,
      { conversationId },
    );
  }
});
