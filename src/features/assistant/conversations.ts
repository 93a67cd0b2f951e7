import { keepPreviousData, queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction, unwrapJson } from '#/core/errors';
import { pagesQuery, removeFromPages } from '#/core/paging';
import { queryClient } from '#/core/query';
import { withTimeout } from '#/core/with-timeout';
import type { Subject } from '#/features/billing/subject';
import { ownerColumn } from '#/features/scanner/credits';
import type {
  AssistantAnswer,
  AssistantContextKind,
  BeautyAssistantReply,
  BeautyAssistantRequest,
} from './requests';

/** The result of a scan that is talked about. */
export interface AssistantTopic {
  kind: Exclude<AssistantContextKind, 'NONE'>;
  id: string;
}

/** The conversations of a Page or a person, the latest first. */
export function conversationsQuery(owner: Subject) {
  const [column, id] = ownerColumn(owner);
  return pagesQuery({
    queryKey: ['assistant-conversations', id],
    size: 10,
    read: async (first, last) =>
      unwrap(
        await supabase
          .from('assistant_conversations')
          .select('id, title, context_kind, updated_at')
          .eq(column, id)
          .order('updated_at', { ascending: false })
          .order('id')
          .range(first, last),
      ),
  });
}

export type Conversation = Awaited<
  ReturnType<Extract<ReturnType<typeof conversationsQuery>['queryFn'], CallableFunction>>
>[number];

const TOPIC_COLUMN = {
  SKIN_ANALYSIS: 'skin_analysis_id',
  PRODUCT_AUTHENTICITY: 'authenticity_scan_id',
  SHARE: 'share_id',
} as const;

/** The latest conversation about a result; null for none yet. */
export function conversationAboutQuery(owner: Subject, topic: AssistantTopic | null) {
  const [column, id] = ownerColumn(owner);
  return queryOptions({
    queryKey: ['assistant-conversation-about', id, topic],
    queryFn: async () => {
      if (!topic) return null;
      const conversation = unwrap(
        await supabase
          .from('assistant_conversations')
          .select('id')
          .eq(TOPIC_COLUMN[topic.kind], topic.id)
          .eq(column, id)
          .order('updated_at', { ascending: false })
          .limit(1)
          .maybeSingle(),
      );
      return conversation?.id ?? null;
    },
  });
}

export interface AssistantMessage extends AssistantAnswer {
  role: 'USER' | 'ASSISTANT';
  status: 'PENDING' | 'DONE' | 'FAILED';
}

export const messagesQuery = (conversationId: string | null) =>
  queryOptions({
    queryKey: ['assistant-messages', conversationId],
    queryFn: async (): Promise<AssistantMessage[]> =>
      conversationId
        ? unwrap(
            await supabase
              .from('assistant_messages')
              .select('id, role, status, content, off_topic, product_ids, created_at')
              .eq('conversation_id', conversationId)
              .neq('status', 'FAILED')
              .order('created_at')
              .limit(100),
          )
        : [],
    // Whoever left while a question waited comes back for its answer.
    refetchInterval: ({ state }) =>
      state.data?.some(({ status }) => status === 'PENDING') ? 4000 : false,
  });

interface AssistantQuota {
  remaining: number;
  /** Questions per day that come with the plan. */
  includedLimit: number;
  includedRemaining: number;
  purchasedRemaining: number;
  /** When the first bought ones lapse. */
  nextExpiry: string | null;
}

export const assistantQuotaQuery = (pageId: string | null) =>
  queryOptions({
    queryKey: ['assistant-quota', pageId],
    queryFn: async () =>
      unwrapJson<AssistantQuota>(
        await supabase.rpc('get_assistant_quota', { p_page_id: pageId ?? undefined }),
      ),
  });

/** The names of products that the assistant suggests; those that are gone, or found unhealthy since, have none. */
export const suggestedProductsQuery = (ids: readonly string[]) =>
  queryOptions({
    queryKey: ['assistant-products', ids],
    queryFn: async () => {
      if (ids.length === 0) return {};
      const products = unwrap(
        await supabase
          .from('products')
          .select('id, name')
          .in('id', ids)
          .is('deleted_at', null)
          .eq('safety_status', 'SAFE'),
      );
      return Object.fromEntries(products.map(({ id, name }) => [id, name]));
    },
    placeholderData: keepPreviousData,
    staleTime: Number.POSITIVE_INFINITY,
  });

/** A question without an answer; it may have begun its conversation all the same. */
export class UnansweredQuestion extends Error {
  constructor(
    message: string,
    readonly conversationId: string | null,
  ) {
    super(message);
  }
}

async function conversationOf(error: unknown): Promise<string | null> {
  const reply = (error as { context?: Partial<Response> } | null)?.context;
  const body = await reply?.json?.().catch(() => null);
  return typeof body?.conversationId === 'string' ? body.conversationId : null;
}

/** Somewhat longer than the backend tries to answer. */
const PATIENCE_MS = 110_000;

async function send(body: BeautyAssistantRequest): Promise<BeautyAssistantReply> {
  const reply = await withTimeout(
    supabase.functions.invoke('beauty-assistant', { body }),
    PATIENCE_MS,
    () => new Error('ERR-NET-TIMEOUT'),
  );
  try {
    const data = await unwrapFunction<Partial<BeautyAssistantReply>>(reply);
    if (!data?.ok) throw new Error('no answer');
    return data as BeautyAssistantReply;
  } catch (error) {
    throw new UnansweredQuestion(String(error), await conversationOf(reply.error));
  }
}

export interface Question {
  /** The same when it is sent again. */
  id: string;
  text: string;
}

/** Adds a question with its answer to the conversation, wherever the person has gone meanwhile. */
function addExchange(isNew: boolean, { id, text }: Question, reply: BeautyAssistantReply) {
  const question: AssistantMessage = {
    id,
    role: 'USER',
    status: 'DONE',
    content: text,
    off_topic: false,
    product_ids: [],
    created_at: new Date().toISOString(),
  };
  const answer: AssistantMessage = { ...reply.answer, role: 'ASSISTANT', status: 'DONE' };
  queryClient.setQueryData(messagesQuery(reply.conversationId).queryKey, (before) => {
    const messages = before ?? (isNew ? [] : undefined);
    // A reload in the meantime may have brought both already.
    const others = messages?.filter((row) => row.id !== id && row.id !== answer.id);
    return others && [...others, question, answer];
  });
}

/** Asks a question, and adds it with its answer to the conversation. */
export async function askAssistant(
  pageId: string | null,
  conversationId: string | null,
  topic: AssistantTopic | null,
  question: Question,
): Promise<BeautyAssistantReply> {
  const about = conversationId ? null : topic;
  try {
    const reply = await send({
      conversationId,
      pageId,
      message: question.text,
      questionId: question.id,
      contextKind: about?.kind ?? 'NONE',
      contextId: about?.id ?? null,
    });
    addExchange(conversationId === null, question, reply);
    return reply;
  } finally {
    void queryClient.invalidateQueries({ queryKey: ['assistant-quota'] });
    void queryClient.invalidateQueries({ queryKey: ['assistant-conversations'] });
    void queryClient.invalidateQueries({ queryKey: ['assistant-conversation-about'] });
  }
}

export async function deleteConversation(owner: Subject, id: string): Promise<void> {
  unwrap(await supabase.rpc('delete_assistant_conversation', { p_conversation_id: id }));
  removeFromPages<Conversation>(conversationsQuery(owner).queryKey, (row) => row.id === id);
  queryClient.removeQueries({ queryKey: ['assistant-conversation-about'] });
}
