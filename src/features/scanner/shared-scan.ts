import { create } from 'zustand';
import { onPersonLeaves } from '#/core/sign-out';

export interface SharedScanResult {
  kind: 'PRODUCT_AUTHENTICITY' | 'SKIN_ANALYSIS';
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

onPersonLeaves(() => useSharedScanResultStore.getState().clear());
