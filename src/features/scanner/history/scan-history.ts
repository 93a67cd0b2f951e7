import { queryOptions } from '@tanstack/react-query';
import { type ActiveActor, actorKey, actorPageId } from '#/core/actor';
import { supabase } from '#/core/client';
import { unwrap } from '#/core/errors';
import { queryClient } from '#/core/query';
import { readAll } from '#/core/read-all';
import { onPersonLeaves } from '#/core/sign-out';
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
const newestFirst = (products: readonly PastScan[], skins: readonly PastScan[]) =>
  [...products, ...skins].sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));

const newest = { ascending: false };

async function fetchHistory(actor: ActiveActor, limit: number | undefined) {
  const [column, id] = ownerColumn({ accountId: actor.accountId, pageId: actorPageId(actor) });
  const products = () =>
    supabase
      .from('product_authenticity_scans')
      .select('id, storage_path, created_at')
      .eq(column, id)
      .order('created_at', newest)
      .order('id');
  const skins = () =>
    supabase
      .from('skin_analyses')
      .select('id, zone, storage_path, created_at')
      .eq(column, id)
      .order('created_at', newest)
      .order('id');
  const [ofProducts, ofSkin] = await Promise.all([
    limit ? products().limit(limit).then(unwrap) : readAll(products),
    limit ? skins().limit(limit).then(unwrap) : readAll(skins),
  ]);
  return newestFirst(
    ofProducts.map((row) => ({ ...row, action: 'PRODUCT_AUTHENTICITY' })),
    ofSkin.map((row) => ({ ...row, action: 'SKIN_ANALYSIS' })),
  ).slice(0, limit);
}

/** Begins the key of every list of past scans. */
export const SCAN_HISTORY = ['scan-history'];

/** The acting identity's scans of both kinds, the newest first. */
export const scanHistoryQuery = (actor: ActiveActor, limit?: number) =>
  queryOptions({
    queryKey: [...SCAN_HISTORY, actorKey(actor), limit ?? 'all'],
    queryFn: () => fetchHistory(actor, limit),
  });

/** Addresses are good for an hour. */
const REUSED_MS = 25 * 60_000;
/** The function that signs them takes no more. */
const MOST_AT_ONCE = 100;
const addresses = new Map<string, { url: string; at: number }>();
onPersonLeaves(() => addresses.clear());

/** A photo keeps its address for a while: under another, it would be loaded once more. */
async function readPhotoAddresses(paths: readonly string[], width?: number) {
  const now = Date.now();
  const keyOf = (path: string) => `${path} ${width}`;
  const isKnown = (path: string) => now - (addresses.get(keyOf(path))?.at ?? 0) < REUSED_MS;
  const unknown = paths.filter((path) => !isKnown(path));
  for (let first = 0; first < unknown.length; first += MOST_AT_ONCE) {
    const read = await createScannerImageUrls(unknown.slice(first, first + MOST_AT_ONCE), width);
    for (const [path, url] of Object.entries(read)) {
      if (url) addresses.set(keyOf(path), { url, at: now });
      else addresses.delete(keyOf(path));
    }
  }
  return Object.fromEntries(paths.map((path) => [path, addresses.get(keyOf(path))?.url ?? null]));
}

/** The addresses of private scan photos, by their paths; `width` as for `createScannerImageUrls`. */
export const scanPhotosQuery = (paths: readonly string[], width?: number) =>
  queryOptions({
    queryKey: ['scan-photos', paths, width],
    queryFn: () => readPhotoAddresses(paths, width),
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
