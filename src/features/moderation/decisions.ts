import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { isId } from '#/core/ids';
import { queryClient } from '#/core/query';

/** After an answer to an appeal, which may have undone the decision. */
export const decisionsChanged = () =>
  void queryClient.invalidateQueries({ queryKey: ['moderation'] });

// The database shows a decision to those it concerns. For all others, and for no id, there is none.

export const decisionQuery = (id: string) =>
  queryOptions({
    queryKey: ['moderation', 'decision', id],
    queryFn: async () => {
      if (!isId(id)) return null;
      return unwrap(
        await supabase
          .from('moderation_decisions')
          .select('id, action, policy_code, rationale, duration_days, created_at')
          .eq('id', id)
          .maybeSingle(),
      );
    },
  });

export const warningQuery = (id: string) =>
  queryOptions({
    queryKey: ['moderation', 'warning', id],
    queryFn: async () => {
      if (!isId(id)) return null;
      return unwrap(
        await supabase
          .from('moderation_decisions')
          .select('id, rationale, severity, created_at')
          .eq('id', id)
          .eq('action', 'WARN')
          .maybeSingle(),
      );
    },
  });

/** A removal, of a whole Page too, with what was removed if that still exists. */
export const removalQuery = (id: string) =>
  queryOptions({
    queryKey: ['moderation', 'removal', id],
    queryFn: async () => {
      if (!isId(id)) return null;
      const [decision, contents] = await Promise.all([
        supabase
          .from('moderation_decisions')
          .select('id, rationale, created_at, restored_at')
          .eq('id', id)
          .in('action', ['REMOVE_CONTENT', 'DELETE'])
          .maybeSingle(),
        supabase.rpc('get_removal_context_batch', { p_decision_ids: [id] }),
      ]);
      const found = unwrap(decision);
      return found && { ...found, content: unwrap(contents)[0] };
    },
  });

/** The person's own appeal against a decision, or null. */
export const appealQuery = (decisionId: string, accountId: string) =>
  queryOptions({
    queryKey: ['moderation', 'appeal', decisionId, accountId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('ai_appeals')
          .select('status, outcome')
          .eq('decision_id', decisionId)
          .eq('account_id', accountId)
          .maybeSingle(),
      ),
  });

/** It comes from the person, also while they act as a Page. */
export async function sendAppeal(
  decisionId: string,
  accountId: string,
  argument: string,
): Promise<void> {
  unwrap(
    await supabase.from('ai_appeals').insert({
      decision_id: decisionId,
      account_id: accountId,
      argument,
      evidence: [],
      status: 'PENDING',
    }),
  );
  void queryClient.invalidateQueries(appealQuery(decisionId, accountId));
}
