/*
 * Reads and changes what the image moderation agent does for each signal and whom it alerts. The
 * query loads the agent first, because its id selects the rules and the recipients, and then looks
 * up the profiles that give the recipients their names. Writes go through one helper that turns an
 * empty reply into an error and hands on the key of this query.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { postgresArray } from '#/core/search-text';
import { sendChange } from '../kit/send-change';

export const IMAGE_MODERATION_SIGNALS = ['NORMAL', 'ACCEPTABLE', 'SENSITIVE', 'VIOLATION'] as const;
export type ImageModerationSignal = (typeof IMAGE_MODERATION_SIGNALS)[number];
export type ImageModerationAction = 'BLUR' | 'MASK';

const AGENT = 'IMAGE_MOD_1';

/** What happens to new pictures by the signal that each is given, and who hears of it. */
export const imageModerationQuery = queryOptions({
  queryKey: ['admin', 'ai', 'images'],
  queryFn: async () => {
    const agent = unwrap(
      await supabase
        .from('image_moderation_agents')
        .select('id, name, is_active')
        .eq('code', AGENT)
        // It always exists: whoever gets none has lost the right to see it.
        .single(),
    );
    // Neither of these needs the other, so they run side by side; the profiles have to wait for
    // the account ids found here.
    const [rules, recipients] = await Promise.all([
      supabase
        .from('image_moderation_signal_rules')
        .select('signal, actions')
        .eq('agent_id', agent.id),
      supabase
        .from('image_moderation_alert_recipients')
        .select('id, account_id')
        .eq('agent_id', agent.id)
        .order('created_at')
        .order('id'),
    ]);
    const actionsOf = new Map(unwrap(rules).map(({ signal, actions }) => [signal, actions]));
    const ids = unwrap(recipients).map(({ account_id }) => account_id);
    const profiles = unwrap(
      await supabase
        .from('profiles')
        .select('account_id, display_name, handle')
        .in('account_id', ids),
    );
    // The rules follow the order of the signals above, not that of the rows, and a signal without
    // a row gets an empty list of actions.
    return {
      ...agent,
      rules: IMAGE_MODERATION_SIGNALS.map((signal) => ({
        signal,
        actions: actionsOf.get(signal) ?? [],
      })),
      recipients: unwrap(recipients).map(({ id, account_id }) => {
        // A recipient whose profile does not come back stays in the list under a dash, with the id
        // that its removal needs.
        const profile = profiles.find((one) => one.account_id === account_id);
        return { id, name: profile?.display_name ?? '—', handle: profile?.handle };
      }),
    };
  },
});

/** Row rules hide what may not be changed, without an error: then no row comes back. */
async function change(
  reply: PromiseLike<{ data: object[] | null; error: { message: string } | null }>,
): Promise<void> {
  // Awaiting a Supabase request is what sends it, so the settled answer is wrapped in a new
  // promise below instead of handing on the request itself.
  const { data, error } = await reply;
  const answer = { data, error: error ?? (data?.length ? null : { message: 'no such row' }) };
  await sendChange(Promise.resolve(answer), imageModerationQuery.queryKey);
}

/**
 * The closing select makes the update return its rows. Without it data would be null, and a change
 * that worked would count as failed.
 */
export const switchImageModeration = (is_active: boolean) =>
  change(
    supabase.from('image_moderation_agents').update({ is_active }).eq('code', AGENT).select('id'),
  );

/** Fails where the actions are no longer those that were `seen`. */
export const saveSignalActions = (
  agentId: string,
  signal: ImageModerationSignal,
  actions: string[],
  seen: string[],
) =>
  change(
    supabase
      .from('image_moderation_signal_rules')
      .update({ actions })
      .eq('agent_id', agentId)
      .eq('signal', signal)
      .filter('actions', 'eq', postgresArray(seen))
      .select('signal'),
  );

export const addAlertRecipient = (agent_id: string, account_id: string) =>
  change(
    supabase
      .from('image_moderation_alert_recipients')
      .insert({ agent_id, account_id })
      .select('id'),
  );

export const removeAlertRecipient = (id: string) =>
  change(supabase.from('image_moderation_alert_recipients').delete().eq('id', id).select('id'));
