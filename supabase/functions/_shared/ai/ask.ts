import type { AiProvider } from '../../../../src/core/ai-models.ts';
import type { Call } from '../endpoint.ts';
import { unwrap } from '../errors.ts';
import {
  AiFailure,
  type AiModels,
  type AiQuestion,
  type AiReply,
  type AiUsage,
  NO_USAGE,
} from './model.ts';

export type AnswerQuality = 'GO' | 'GO_PLUS' | 'GO_DEEP';

export interface AgentQuestion<Answer> extends Omit<AiQuestion, 'model' | 'instructions'> {
  agent: 'AGENT-013' | 'AGENT-014' | 'AGENT-015' | 'AGENT-016' | 'AGENT-017';
  quality?: AnswerQuality;
  /** What the agent is told of its task, unless staff have put a version of their own in force. */
  prompt?: string;
  /** The answer of the parsed JSON, or null when it isn't one: then the model is asked again. */
  read: (json: unknown) => Answer | null;
  /** When the answer is of no use any more (`Date.now()` milliseconds). */
  deadline?: number;
}

interface Settings {
  enabled: boolean;
  provider_primary: AiProvider | null;
  model_primary: string | null;
  provider_fallback: AiProvider | null;
  model_fallback: string | null;
  provider_go_plus: AiProvider | null;
  model_go_plus: string | null;
  provider_go_deep: AiProvider | null;
  model_go_deep: string | null;
  daily_cost_cap: number | null;
  timeout_ms: number;
  max_retries: number;
  prompt: string | null;
  spent_today: number;
}

interface Choice {
  provider: AiProvider;
  models: AiModels;
  model: string;
}

/** The models to ask, the preferred one first. */
function choicesOf(settings: Settings, quality: AnswerQuality, env: Call['env']): Choice[] {
  const better = {
    GO: [null, null],
    GO_PLUS: [settings.provider_go_plus, settings.model_go_plus],
    GO_DEEP: [settings.provider_go_deep, settings.model_go_deep],
  }[quality];
  const first = better[0] ? better : [settings.provider_primary, settings.model_primary];
  return [first, [settings.provider_fallback, settings.model_fallback]].flatMap(
    ([provider, model]) => {
      const models = provider && env.ai[provider as AiProvider];
      return models && model ? [{ provider: provider as AiProvider, models, model }] : [];
    },
  );
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

function read<Answer>({ text, usage }: AiReply, question: AgentQuestion<Answer>): Answer {
  let answer: Answer | null = null;
  try {
    answer = question.read(JSON.parse(text));
  } catch (error) {
    if (!(error instanceof SyntaxError)) throw error;
  }
  if (answer === null) throw new AiFailure('malformed', text.slice(0, 200), usage);
  return answer;
}

/**
 * Asks an agent as staff have configured it: its model, again after a failure, then its fallback,
 * each within the time allowed. Every call is written down with its cost. Throws an `AiFailure`
 * when nobody answers.
 */
export async function askAgent<Answer>(
  { service, env }: Pick<Call, 'service' | 'env'>,
  question: AgentQuestion<Answer>,
): Promise<{ answer: Answer; costUsd: number }> {
  const { agent, quality = 'GO', deadline = Number.POSITIVE_INFINITY } = question;
  const settings = unwrap(
    await service.rpc('ai_agent_settings', { p_code: agent }),
  ) as Settings | null;
  if (!settings?.enabled) throw new AiFailure('unavailable', `${agent} is switched off`);
  let costUsd = 0;
  let failure = new AiFailure('unavailable', `${agent} has no model that can be reached`);

  const attempt = async ({ provider, models, model }: Choice): Promise<Answer> => {
    const started = Date.now();
    const limit = Math.min(settings.timeout_ms, deadline - started);
    if (limit <= 0) throw new AiFailure('unavailable', 'out of time');
    let usage: AiUsage = NO_USAGE;
    let outcome = 'ok';
    try {
      const reply = await models.ask(
        {
          model,
          instructions: question.prompt && (settings.prompt ?? question.prompt),
          content: question.content,
          answer: question.answer,
          webSearch: question.webSearch,
        },
        AbortSignal.timeout(limit),
      );
      usage = reply.usage;
      return read(reply, question);
    } catch (error) {
      const known =
        error instanceof AiFailure ? error : new AiFailure('busy', `no reply: ${error}`);
      usage = known.usage ?? usage;
      outcome = known.reason;
      throw known;
    } finally {
      const cost = models.costUsd(model, usage);
      costUsd += cost ?? 0;
      const { error } = await service.from('ai_calls').insert({
        agent_code: agent,
        provider,
        model,
        outcome,
        prompt_tokens: usage.promptTokens,
        cached_tokens: usage.cachedTokens,
        completion_tokens: usage.completionTokens,
        web_searches: usage.webSearches,
        cost_usd: cost,
        duration_ms: Date.now() - started,
      });
      // An answer that was paid for is not lost over its bookkeeping.
      if (error) console.error('AI call not written down:', error.message);
    }
  };

  for (const choice of choicesOf(settings, quality, env)) {
    for (let retry = 0; retry <= settings.max_retries; retry++) {
      if (
        settings.daily_cost_cap !== null &&
        settings.spent_today + costUsd >= settings.daily_cost_cap
      ) {
        throw new AiFailure('quota', `${agent} has spent its daily budget`);
      }
      if (retry > 0) await wait(250 * 2 ** retry);
      try {
        return { answer: await attempt(choice), costUsd };
      } catch (error) {
        if (!(error instanceof AiFailure)) throw error;
        console.error(`${agent}, ${choice.model}: ${error.reason}`);
        // That the content was refused says more than that another model was out of reach.
        if (failure.reason !== 'refused') failure = error;
        if (error.reason !== 'busy' && error.reason !== 'malformed') break;
      }
    }
  }
  throw failure;
}
