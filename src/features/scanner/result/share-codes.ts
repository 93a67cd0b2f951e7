/*
 * Reads, creates, changes and revokes the share code of one scan, and keeps the cached share in
 * step with the backend. The mutations send their request through `change` and, once it succeeds,
 * write the outcome into the cache entry of `scanShareQuery`, so no second read is needed. When it
 * fails, `change` invalidates that entry and passes the error on. The list of Pages that opened a
 * share is a separate paged query, which the mutations leave alone.
 */
import { queryOptions } from '@tanstack/react-query';
import { supabase } from '#/core/client';
import type { Row } from '#/core/database.gen';
import { unwrap } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { queryClient } from '#/core/query';
import type { ScanAction } from '../requests';

export type Share = Pick<
  Row<'scanner_share_codes'>,
  'id' | 'code' | 'include_photos' | 'is_enabled' | 'allow_ai_chat' | 'expires_at'
>;

export interface SharedScan {
  action: ScanAction;
  id: string;
}

export const SHARE_DAYS = [1, 7, 30] as const;
/**
 * The union 1 | 7 | 30, taken from the list, so a new duration has to be added there alone.
 */
export type ShareDays = (typeof SHARE_DAYS)[number];

/** The code with which a scan is shared; null for none. */
export const scanShareQuery = ({ action, id }: SharedScan) =>
  queryOptions({
    queryKey: ['scan-share', action, id],
    // The kind decides which column holds the scan's id. `maybeSingle` turns no row into null but
    // more than one into an error, so this read counts on at most one row per scan.
    queryFn: async (): Promise<Share | null> =>
      unwrap(
        await supabase
          .from('scanner_share_codes')
          .select('id, code, include_photos, is_enabled, allow_ai_chat, expires_at')
          .eq(action === 'SKIN_ANALYSIS' ? 'skin_analysis_id' : 'authenticity_scan_id', id)
          .maybeSingle(),
      ),
  });

/** The Pages that opened a shared result, the latest first. */
export const shareViewsQuery = (shareId: string) =>
  procedurePages({
    queryKey: ['scan-share-views', shareId],
    size: 10,
    read: async (page) =>
      unwrap(await supabase.rpc('list_scan_share_views', { p_share_id: shareId, ...page })),
  });

/** Reads the share again after a failure: the change may have been made and only its answer lost. */
async function change<T>(scan: SharedScan, request: PromiseLike<T>): Promise<T> {
  try {
    // The `await` matters: if the promise were returned as it is, its rejection would get past the
    // `catch`.
    return await request;
  } catch (error) {
    // Not awaited, so the caller gets the error without waiting for the new read.
    void queryClient.invalidateQueries({ queryKey: scanShareQuery(scan).queryKey });
    throw error;
  }
}

export async function createScanShare(
  scan: SharedScan,
  settings: { includePhotos: boolean; days: ShareDays; consent: boolean },
): Promise<void> {
  // Unwrapped inside the request, not after it: Supabase puts a backend error into the reply, and
  // `change` reacts only to a rejection.
  const share = await change(
    scan,
    supabase
      .rpc('create_scan_share', {
        p_kind: scan.action,
        p_scan_id: scan.id,
        p_include_photos: settings.includePhotos,
        p_expires_in_days: settings.days,
        p_consent: settings.consent,
      })
      .then(unwrap),
  );
  queryClient.setQueryData(scanShareQuery(scan).queryKey, share);
}

// One field at a time: the other may be changing, too.
const keep = (scan: SharedScan, changed: Partial<Share>) =>
  queryClient.setQueryData(
    scanShareQuery(scan).queryKey,
    (share) => share && { ...share, ...changed },
  );

export async function enableScanShare(scan: SharedScan, shareId: string, enabled: boolean) {
  const { is_enabled } = await change(
    scan,
    supabase
      .rpc('set_scan_share_enabled', { p_share_id: shareId, p_enabled: enabled })
      .then(unwrap),
  );
  // Stores the value from the reply, not the one asked for. If no share is cached, `keep` does not
  // make one up.
  keep(scan, { is_enabled });
}

export async function allowShareChat(scan: SharedScan, shareId: string, allowed: boolean) {
  const { allow_ai_chat } = await change(
    scan,
    supabase
      .rpc('set_scan_share_ai_chat', { p_share_id: shareId, p_allowed: allowed })
      .then(unwrap),
  );
  keep(scan, { allow_ai_chat });
}

export async function revokeScanShare(scan: SharedScan, shareId: string): Promise<void> {
  await change(scan, supabase.rpc('revoke_scan_share', { p_share_id: shareId }).then(unwrap));
  // Null is also what the query gives for a scan without a code. It is set only after the call has
  // succeeded.
  queryClient.setQueryData(scanShareQuery(scan).queryKey, null);
}
