import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { createScannerImageUrls } from '#/ui/media/upload';
import { ownerColumn } from '../credits';
import type { ScanAction } from '../requests';

export interface PastScan {
  id: string;
  action: ScanAction;
  created_at: string;
  storage_path: string;
  /** Of a skin analysis. */
  zone?: string;
}

/** Of two scans at the same moment, a product's comes first. */
export const newestFirst = (products: readonly PastScan[], skins: readonly PastScan[]) =>
  [...products, ...skins].sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));

async function fetchHistory(actor: ActiveActor, limit: number | undefined) {
  const [column, id] = ownerColumn({ accountId: actor.accountId, pageId: actorPageId(actor) });
  const products = supabase
    .from('product_authenticity_scans')
    .select('id, storage_path, created_at')
    .eq(column, id)
    .order('created_at', { ascending: false });
  const skins = supabase
    .from('skin_analyses')
    .select('id, zone, storage_path, created_at')
    .eq(column, id)
    .order('created_at', { ascending: false });
  const [ofProducts, ofSkin] = await Promise.all(
    limit ? [products.limit(limit), skins.limit(limit)] : [products, skins],
  );
  return newestFirst(
    unwrap(ofProducts).map((row) => ({ ...row, action: 'PRODUCT_AUTHENTICITY' })),
    unwrap(ofSkin).map((row) => ({ ...row, action: 'SKIN_ANALYSIS' })),
  ).slice(0, limit);
}

/** Begins the key of every list of past scans. */
export const SCAN_HISTORY = ['scan-history'];

/** The scans of whoever acts, of both kinds, the newest first. */
export const scanHistoryQuery = (actor: ActiveActor, limit?: number) =>
  queryOptions({
    queryKey: [...SCAN_HISTORY, actorKey(actor), limit ?? 'all'],
    queryFn: () => fetchHistory(actor, limit),
  });

/** The addresses of private scan photos, by their paths; `width` as for `createScannerImageUrls`. */
export const scanPhotosQuery = (paths: readonly string[], width?: number) =>
  queryOptions({
    queryKey: ['scan-photos', paths, width],
    queryFn: () => createScannerImageUrls(paths, width),
    // They are good for an hour.
    staleTime: 30 * 60_000,
    gcTime: 30 * 60_000,
  });

export async function deleteScan({ action, id }: Pick<PastScan, 'action' | 'id'>): Promise<void> {
  unwrap(
    action === 'SKIN_ANALYSIS'
      ? await supabase.rpc('delete_skin_analysis', { p_id: id })
      : await supabase.rpc('delete_product_authenticity_scan', { p_id: id }),
  );
  queryClient.setQueriesData<PastScan[]>({ queryKey: SCAN_HISTORY }, (scans) =>
    scans?.filter((scan) => scan.id !== id || scan.action !== action),
  );
}
