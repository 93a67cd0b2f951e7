/*
 * Reads and changes the prompt versions of a fixed set of agents through database functions. The
 * active version and the paged history of an agent have keys with a common beginning, and the
 * writes pass that beginning to sendChange, so that it covers both queries.
 */
import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { sendChange } from '../kit/send-change';

export const PROMPT_AGENT_CODES = ['AGENT-013', 'AGENT-014', 'AGENT-016'] as const;
export type PromptAgentCode = (typeof PROMPT_AGENT_CODES)[number];

const PAGE_SIZE = 10;

/**
 * Query keys match by their beginning, so this one stands for both 'active' and 'history' of the
 * agent.
 */
const promptsKey = (agent: string) => ['admin', 'ai', 'prompts', agent];

/** The version that an agent is told now; null where it is told what stands in the code. */
export const activePromptQuery = (agent: PromptAgentCode) =>
  queryOptions({
    queryKey: [...promptsKey(agent), 'active'],
    // The function answers with a list; an empty one becomes null, because a query function may
    // not resolve to undefined.
    queryFn: async () =>
      unwrap(await supabase.rpc('admin_get_active_prompt_version', { p_agent_code: agent }))[0] ??
      null,
  });

export type PromptVersion = NonNullable<
  Awaited<ReturnType<NonNullable<ReturnType<typeof activePromptQuery>['queryFn']>>>
>;

/** All versions, the newest first. */
export const promptHistoryQuery = (agent: PromptAgentCode) =>
  infiniteQueryOptions({
    queryKey: [...promptsKey(agent), 'history'],
    initialPageParam: null as number | null,
    queryFn: async ({ pageParam }) =>
      unwrap(
        await supabase.rpc('admin_list_prompt_versions', {
          p_agent_code: agent,
          p_limit: PAGE_SIZE,
          p_before_version: pageParam,
        }),
      ),
    // A short page is the last. With 20 versions the second page is still full, so a third is
    // asked for, comes back empty and ends the list.
    getNextPageParam: (page) => (page.length < PAGE_SIZE ? undefined : page.at(-1)!.version),
  });

export const createPromptVersion = (agent: PromptAgentCode, content: string) =>
  sendChange(
    supabase.rpc('admin_create_prompt_version', { p_agent_code: agent, p_content: content }),
    promptsKey(agent),
  );

export const activatePromptVersion = ({ id, agent_code }: PromptVersion) =>
  sendChange(supabase.rpc('admin_activate_prompt_version', { p_id: id }), promptsKey(agent_code));

export const deletePromptVersion = ({ id, agent_code }: PromptVersion) =>
  sendChange(supabase.rpc('admin_delete_prompt_version', { p_id: id }), promptsKey(agent_code));
