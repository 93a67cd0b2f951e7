import { create } from 'zustand';
import { storage } from '#/platform/storage';
import { onPersonLeaves } from './sign-out';

const STORAGE_KEY = 'dedevav:activeIdentity';

/** Whom a person acts as: themselves, or one of their Pages. */
export type ActiveIdentity =
  | { type: 'PROFILE' }
  | { type: 'PAGE'; pageId: string; pageName: string; pageAvatarUrl: string | null };

interface IdentityStore {
  active: ActiveIdentity;
  /** Whether the stored identity has been read. */
  hydrated: boolean;
  setActive: (identity: ActiveIdentity) => void;
  reset: () => void;
}

// Without a validation library, which would be loaded before the first screen.
function isIdentity(value: unknown): value is ActiveIdentity {
  const { type, pageId, pageName, pageAvatarUrl } = (value ?? {}) as Record<string, unknown>;
  if (type === 'PROFILE') return true;
  const hasPage = typeof pageId === 'string' && typeof pageName === 'string';
  return (
    type === 'PAGE' && hasPage && (pageAvatarUrl === null || typeof pageAvatarUrl === 'string')
  );
}

const PROFILE: ActiveIdentity = { type: 'PROFILE' };
let chosen = false;

export const useIdentityStore = create<IdentityStore>((set) => ({
  active: PROFILE,
  hydrated: false,
  setActive(identity) {
    chosen = true;
    set({ active: identity });
    storage.setItem(STORAGE_KEY, JSON.stringify(identity)).catch(() => undefined);
  },
  reset() {
    chosen = true;
    set({ active: PROFILE });
    storage.removeItem(STORAGE_KEY).catch(() => undefined);
  },
}));

onPersonLeaves(() => useIdentityStore.getState().reset());

async function restoreIdentity() {
  let stored: unknown;
  try {
    stored = JSON.parse((await storage.getItem(STORAGE_KEY)) ?? 'null');
  } catch {
    // Unreadable: start as the person.
  }
  // A choice made while the storage was being read is the newer one.
  useIdentityStore.setState(
    isIdentity(stored) && !chosen ? { active: stored, hydrated: true } : { hydrated: true },
  );
}
void restoreIdentity();
