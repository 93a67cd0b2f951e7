/*
 * Holds the theme preference, `light` until the stored one has been read, which starts once on
 * import. A choice shows at once and is then written, and a failed write reaches the caller.
 */
import { create } from 'zustand';
import { storage } from '#/platform/storage';

const STORAGE_KEY = 'dedevav:theme';
const PREFERENCES = ['light', 'dark', 'system'] as const;

export type ThemePreference = (typeof PREFERENCES)[number];

interface ThemeStore {
  preference: ThemePreference;
  setPreference: (preference: ThemePreference) => Promise<void>;
}

let chosen = false;

export const useThemeStore = create<ThemeStore>((set) => ({
  preference: 'light',
  async setPreference(preference) {
    chosen = true;
    set({ preference });
    await storage.setItem(STORAGE_KEY, preference);
  },
}));

async function restorePreference() {
  const stored = await storage.getItem(STORAGE_KEY).catch(() => null);
  // A missing or unrecognised value finds nothing here, and the current preference stays.
  const preference = PREFERENCES.find((known) => known === stored);
  // A choice made while the storage was being read is the newer one.
  if (preference && !chosen) useThemeStore.setState({ preference });
}
void restorePreference();
