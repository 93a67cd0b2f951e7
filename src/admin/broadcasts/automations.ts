/*
 * Reads, creates, switches and deletes the automations that send notifications again and again.
 * Rows are read straight from one table, while changes go through database functions. Each change
 * invalidates the one query key they share, so that a list on screen is read again; creating does
 * not wait for that, switching and deleting do.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAsStaff } from '../roles';
import { audienceArgs, type Broadcast, recommendationArgs } from './broadcasts';

/**
 * `created_by` is left out because COLUMNS does not ask for it; the two have to change together.
 */
export type NotificationAutomation = Omit<Row<'admin_notification_automations'>, 'created_by'>;

/**
 * Kept as one literal, from which the Supabase client infers the type of the rows.
 */
const COLUMNS =
  'id, name, notification_kind, prospection_type, source_page_id, source_page_name, source_product_id, source_product_name, source_post_id, source_post_excerpt, reminder_criterion, target_tab, target_scope, target_id, target_label, subscription_filter, message, cycle_minutes, status, pause_reason, last_run_at, last_recipient_count, next_run_at, created_at, deleted_at, run_cursor_created_at, run_sent_count';

const queryKey = ['admin', 'notification automations'];

/**
 * Two reads, so that each group has its own order and its own limit of 100: many deleted
 * automations cannot crowd out the current ones.
 */
async function readAutomations() {
  // Gives a new builder each time, as the filters of one read must not end up in the other.
  const read = () => supabase.from('admin_notification_automations').select(COLUMNS).limit(100);
  const replies = await Promise.all([
    read().is('deleted_at', null).order('created_at', { ascending: false }),
    read().not('deleted_at', 'is', null).order('deleted_at', { ascending: false }),
  ]);
  return replies.flatMap(unwrap);
}

/** Those that run or could, and those that were deleted, the newest first. */
export const automationsQuery = queryOptions({
  queryKey,
  queryFn: async () => {
    const rows = await readAsStaff(readAutomations(), 'PERM-BROADCASTS');
    // Filtering keeps the order of the reads: current ones by creation, archived ones by deletion.
    return {
      current: rows.filter(({ deleted_at }) => deleted_at === null),
      archived: rows.filter(({ deleted_at }) => deleted_at !== null),
    };
  },
});

const reload = () => queryClient.invalidateQueries({ queryKey });

/** `id` is the same for each try, so that a lost reply saves nothing twice. */
export async function createAutomation(
  { kind, audience, message, recommendation }: Broadcast,
  { id, name, cycleMinutes }: { id: string; name: string; cycleMinutes: number },
): Promise<void> {
  unwrap(
    await supabase.rpc('admin_create_notification_automation', {
      ...audienceArgs(audience),
      ...recommendationArgs(recommendation),
      p_prospection_type: recommendation?.type ?? null,
      p_name: name.trim(),
      p_message: message.trim(),
      p_cycle_minutes: cycleMinutes,
      p_notification_kind: kind,
      p_id: id,
    }),
  );
  // Not awaited, so the caller need not wait for the list once the automation is saved.
  void reload();
}

/** Whatever came of it, the list then shows what is stored. */
export const setAutomationEnabled = async (id: string, enabled: boolean) =>
  unwrap(
    await supabase
      .rpc('admin_set_notification_automation_enabled', { p_id: id, p_enabled: enabled })
      .then(reloaded),
  );

export const deleteAutomation = async (id: string) =>
  unwrap(await supabase.rpc('admin_delete_notification_automation', { p_id: id }).then(reloaded));

/**
 * Stands between the reply and `unwrap`: Supabase hands errors back inside the reply, so the list
 * is read again after a refused change, too, before the error is dealt with.
 */
async function reloaded<Reply>(reply: Reply): Promise<Reply> {
  await reload();
  return reply;
}
