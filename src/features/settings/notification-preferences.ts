import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient, showWhileSaving } from '#/core/query';

/** The pushes that a person turns on and off together. */
const PUSH_GROUPS = {
  messages: ['MESSAGE', 'MESSAGE_REQUEST', 'MESSAGE_REQUEST_ACCEPTED'],
  friends: ['FRIEND_REQUEST', 'FRIEND_ACCEPTED'],
  comments: ['COMMENT_POST', 'COMMENT_REPLY'],
  shop: ['PRODUCT_INTEREST', 'REVIEW', 'REVIEW_REPLY'],
  moderation: [
    'WARNING',
    'SANCTION_LIFTED',
    'CONTENT_REMOVED',
    'APPEAL_ACCEPTED',
    'APPEAL_REJECTED',
  ],
  messageReactions: ['REACTION_MESSAGE'],
} as const;

export type PushGroup = keyof typeof PUSH_GROUPS;
export const PUSH_GROUP_NAMES = Object.keys(PUSH_GROUPS) as PushGroup[];

interface Preference {
  category: string;
  enabled: boolean;
}

/** A group is on while none of its pushes is off. Reactions to messages are off until asked for. */
export const isGroupOn = (preferences: readonly Preference[], group: PushGroup): boolean =>
  PUSH_GROUPS[group].every(
    (category) =>
      preferences.find((one) => one.category === category)?.enabled ??
      category !== 'REACTION_MESSAGE',
  );

/** What the account has chosen of pushes; a category without a row is as usual. */
export const pushPreferencesQuery = (accountId: string) =>
  queryOptions({
    queryKey: ['push-preferences', accountId],
    queryFn: async (): Promise<Preference[]> =>
      unwrap(
        await supabase
          .from('notification_preferences')
          .select('category, enabled')
          .eq('account_id', accountId)
          .eq('channel', 'push')
          .in('category', Object.values(PUSH_GROUPS).flat()),
      ),
  });

/** Turns a group on or off. It shows at once, and goes back if it fails. */
export async function savePushGroup(accountId: string, group: PushGroup, enabled: boolean) {
  const { queryKey } = pushPreferencesQuery(accountId);
  const chosen = PUSH_GROUPS[group].map((category) => ({ category, enabled }));
  const save = async () =>
    unwrap(
      await supabase.from('notification_preferences').upsert(
        chosen.map((row) => ({ ...row, account_id: accountId, channel: 'push' })),
        { onConflict: 'account_id,channel,category' },
      ),
    );
  try {
    await showWhileSaving<Preference[]>(queryKey, (shown) => [...chosen, ...shown], save);
  } finally {
    void queryClient.invalidateQueries({ queryKey });
  }
}
