import { queryOptions } from '@tanstack/react-query';
import { create } from 'zustand';
import { supabase } from '#/core/client';
import type { Json } from '#/core/database.gen';
import { unwrap, unwrapFunction, unwrapJson } from '#/core/errors';
import { procedurePages } from '#/core/paging';
import { onPersonLeaves } from '#/core/sign-out';
import { useNow } from '#/ui/use-now';

/** A result that its owner let a Page see. */
export interface SharedScanResult {
  kind: 'PRODUCT_AUTHENTICITY' | 'SKIN_ANALYSIS';
  shareId: string;
  /** The code that opened it, and the Page that did. */
  code: string;
  viewerPageId: string;
  scannedAt: string;
  decision: string;
  confidence: number;
  /** Of a skin analysis. */
  zone?: string;
  templateCode: string | null;
  /** Of a product's check. */
  verificationTier?: string;
  report: Json;
  photosIncluded: boolean;
  aiChatAllowed: boolean;
  expiresAt: string;
}

interface SharedScanStore {
  current: SharedScanResult | null;
  open: (result: SharedScanResult) => void;
  clear: () => void;
}

/** The scan result that somebody shared and this person is looking at. */
export const useSharedScanResultStore = create<SharedScanStore>((set) => ({
  current: null,
  open: (current) => set({ current }),
  clear: () => set({ current: null }),
}));

/** The shared result of this kind that was opened last, while access to it lasts. */
export function useSharedScan(kind: SharedScanResult['kind']): SharedScanResult | null {
  const current = useSharedScanResultStore((state) => state.current);
  const lasts = useNow((now) => !!current && Date.parse(current.expiresAt) > now);
  return current?.kind === kind && lasts ? current : null;
}

onPersonLeaves(() => useSharedScanResultStore.getState().clear());

export type ShareConsultStatus = 'OK' | 'UNAVAILABLE' | 'RATE_LIMITED' | 'FORBIDDEN';

/** Opens a shared result as a Page; its owner is told. A failure to reach the backend is thrown. */
export async function consultSharedScan(
  code: string,
  pageId: string,
): Promise<{ status: ShareConsultStatus; result?: SharedScanResult }> {
  const reply = unwrapJson<{ status: ShareConsultStatus } & SharedScanResult>(
    await supabase.rpc('consult_scan_share', { p_code: code, p_page_id: pageId }),
  );
  const { status, ...result } = reply;
  if (status !== 'OK') return { status };
  const confidence = Number(result.confidence);
  return { status, result: { ...result, confidence, code, viewerPageId: pageId } };
}

/** The shared results that a Page opened, the latest first. */
export const proShareHistoryQuery = (pageId: string) =>
  procedurePages({
    queryKey: ['pro-shares', pageId],
    size: 10,
    read: async (page) =>
      unwrap(await supabase.rpc('list_page_scan_share_history', { p_page_id: pageId, ...page })),
  });

/** The addresses of the photos that came with a shared result. */
export const sharedPhotosQuery = ({ code, viewerPageId: pageId }: SharedScanResult) =>
  queryOptions({
    queryKey: ['shared-scan-photos', code, pageId],
    queryFn: async () => {
      const body = { code, pageId };
      const reply = await unwrapFunction<{ urls?: unknown[] }>(
        await supabase.functions.invoke('scan-share-photos', { body }),
      );
      return (reply.urls ?? []).filter((url) => typeof url === 'string');
    },
    // They are good for an hour, and each reading counts as a try of the code.
    staleTime: 30 * 60_000,
  });
