/*
 * Lists the scans given to an account or a Page and gives new ones. Both calls name the owner
 * through the same pair of parameters, and a new gift marks that owner's list as stale. The list's
 * key lies below entityKey, so refreshEntity reaches it too.
 */
import { supabase } from '#/core/client';
import { unwrapJson } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import type { ScanAction, ScanQuality } from '#/features/scanner/scan-kinds';
import type { Channel } from '../broadcasts/broadcasts';
import { type Entity, entityKey } from './entities';

export const MOST_SCANS = 10;

export interface ScanGift {
  action: ScanAction;
  quality: ScanQuality;
  count: number;
  channel: Channel;
}

export interface ScanGiftRecord extends Pick<ScanGift, 'action' | 'quality'> {
  id: string;
  createdAt: string;
  expiresAt: string | null;
  status: 'AVAILABLE' | 'CONSUMED' | 'EXPIRED' | 'REFUNDED';
}

/**
 * One id is set and the other null: a Page "p1" gives p_account_id null and p_page_id "p1".
 */
const ownerOf = ({ type, id }: Entity) => ({
  p_account_id: type === 'account' ? id : null,
  p_page_id: type === 'page' ? id : null,
});

export const scanGiftsQuery = (entity: Entity) =>
  procedurePages({
    queryKey: [...entityKey(entity), 'scan gifts'],
    size: 10,
    read: async (page) =>
      unwrapJson<{ items: ScanGiftRecord[] }>(
        await supabase.rpc('admin_list_scan_gifts', { ...ownerOf(entity), ...page }),
      ).items,
  });

/** `id` is chosen for each gift: sent again after a lost answer, it is given once. */
export async function giveScans(
  entity: Entity,
  id: string,
  { action, quality, count, channel }: ScanGift,
) {
  const given = unwrapJson<{ expiresAt: string; emailQueued: boolean }>(
    await supabase.rpc('admin_grant_scan_passes', {
      ...ownerOf(entity),
      p_gift_id: id,
      p_action: action,
      p_quality: quality,
      p_count: count,
      p_channel: channel,
    }),
  );
  // Not awaited, so the caller has the answer without waiting for the list to be read again.
  void queryClient.invalidateQueries({ queryKey: scanGiftsQuery(entity).queryKey });
  return given;
}
