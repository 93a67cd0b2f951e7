import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { errorText, unwrap, unwrapJson } from '#/core/errors';

export const ADMIN_NOTIFICATION_CHANNELS = ['APP', 'EMAIL', 'BOTH'] as const;

/** What people and Pages can be reminded to complete. */
export const REMINDER_CRITERIA = {
  PAGES: [
    ...(['PHONE_EMPTY', 'AVATAR_EMPTY', 'COVER_EMPTY', 'DESCRIPTION_EMPTY'] as const),
    ...(['ADDRESS_EMPTY', 'UNVERIFIED', 'NO_PASSWORD'] as const),
  ],
  PROFILES: [
    ...(['PHONE_EMPTY', 'EMAIL_EMPTY', 'EMAIL_UNVERIFIED', 'AVATAR_EMPTY'] as const),
    ...(['COVER_EMPTY', 'BIO_EMPTY', 'UNVERIFIED', 'NO_PASSWORD'] as const),
  ],
} as const;

export type TargetTab = Row<'admin_broadcasts'>['target_tab'];
export type TargetScope = Row<'admin_broadcasts'>['target_scope'];
export type NotificationKind = Row<'admin_broadcasts'>['type'];
export type Channel = (typeof ADMIN_NOTIFICATION_CHANNELS)[number];
export type ReminderCriterion = (typeof REMINDER_CRITERIA)[TargetTab][number];
export type ProspectionType = 'SHOP' | 'PRODUCT' | 'POST';

/** The texts of the plans that an audience can be cut down to. */
export const filterKey = {
  ALL: 'subscriptionAll',
  FREE: 'subscriptionFree',
  PREMIUM: 'subscriptionPremium',
} as const;

/** Who is meant. */
export interface BroadcastAudience {
  targetTab: TargetTab;
  targetScope: TargetScope;
  reminderCriterion: ReminderCriterion | null;
  /** The one Page or account, where only one is. */
  targetId: string | null;
  subscriptionFilter: 'ALL' | 'FREE' | 'PREMIUM';
}

/** What of a Page is recommended. */
export interface Recommendation {
  type: ProspectionType;
  pageId: string;
  productId: string | null;
  postId: string | null;
}

/** All that is sent at once, or again and again. */
export interface Broadcast {
  kind: NotificationKind;
  audience: BroadcastAudience;
  message: string;
  channel: Channel;
  recommendation: Recommendation | null;
}

/** Whether it says for whom it is, and what it is about. */
export function isAddressed({ kind, audience, recommendation }: Broadcast): boolean {
  if (audience.targetScope === 'SINGLE' && !audience.targetId) return false;
  if (kind === 'ADMIN_REMINDER') return audience.reminderCriterion !== null;
  if (kind === 'ADMIN_INFO') return true;
  if (!recommendation || recommendation.pageId === audience.targetId) return false;
  const { type, productId, postId } = recommendation;
  return type === 'SHOP' || (type === 'PRODUCT' ? productId : postId) !== null;
}

export const isSendable = (broadcast: Broadcast) =>
  isAddressed(broadcast) && broadcast.message.trim() !== '';

export const audienceArgs = (audience: BroadcastAudience) => ({
  p_target_tab: audience.targetTab,
  p_target_scope: audience.targetScope,
  p_reminder_criterion: audience.reminderCriterion,
  p_target_id: audience.targetId,
  p_subscription_filter: audience.subscriptionFilter,
});

export const recommendationArgs = (recommendation: Recommendation | null) => ({
  p_source_page_id: recommendation?.pageId ?? null,
  p_source_product_id: recommendation?.productId ?? null,
  p_source_post_id: recommendation?.postId ?? null,
});

/** What the e-mails to an audience come to within the daily limit. */
export interface BroadcastEmailReach {
  count: number;
  dailyCap: number;
  pending: number;
  expiryDays: number;
}

/** How many would hear of it; and by e-mail, where it goes out that way, too. */
export async function previewBroadcast({ audience, channel, recommendation }: Broadcast) {
  const args = audienceArgs(audience);
  const [count, reach] = await Promise.all([
    supabase.rpc('admin_preview_notification_recipients', {
      ...args,
      p_source_page_id: recommendation?.pageId ?? null,
    }),
    channel === 'APP' ? null : supabase.rpc('admin_preview_broadcast_email_reach', args),
  ]);
  return { count: unwrap(count), reach: reach && unwrapJson<BroadcastEmailReach>(reach) };
}

/** `id` is the same for each try, so that a lost reply sends nothing twice. */
export async function sendBroadcast(broadcast: Broadcast, id: string) {
  const { kind, audience, message, channel, recommendation } = broadcast;
  if (!recommendation) {
    const [sent] = unwrap(
      await supabase.rpc('admin_send_notification', {
        ...audienceArgs(audience),
        p_notification_type: kind,
        p_message: message.trim(),
        p_channel: channel,
        p_id: id,
      }),
    );
    return { count: sent!.recipient_count, emailCount: sent!.email_count };
  }
  const { p_reminder_criterion: _, ...recipients } = audienceArgs(audience);
  const [sent] = unwrap(
    await supabase.rpc('admin_send_prospection_notification', {
      ...recipients,
      ...recommendationArgs(recommendation),
      p_source_page_id: recommendation.pageId,
      p_prospection_type: recommendation.type,
      p_message: message.trim(),
      p_id: id,
    }),
  );
  return { count: sent!.recipient_count, emailCount: 0 };
}

/** Why it was not sent or saved. What the settings lack is told by the screen's own text. */
export const sendErrorMessage = (error: unknown, fallback: string) =>
  String(error).includes('ERR-ADMIN-090') ? fallback : errorText(error, fallback);

export const targetDetailsQuery = (tab: TargetTab, id: string) =>
  queryOptions({
    queryKey: ['admin', 'broadcast target', tab, id],
    queryFn: async () => {
      const args = { p_target_tab: tab, p_target_id: id };
      return unwrap(await supabase.rpc('admin_get_notification_target_details', args))[0] ?? null;
    },
  });
