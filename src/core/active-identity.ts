import { z } from 'zod';
import { create } from 'zustand';
import { storage } from '#/platform/storage';
import { onPersonLeaves } from './sign-out';

const STORAGE_KEY = 'dedevav:activeIdentity';

const identitySchema = z.discriminatedUnion('type', [
  z.looseObject({ type: z.literal('PROFILE') }),
  z.looseObject({
    type: z.literal('PAGE'),
    pageId: z.string(),
    pageName: z.string(),
    pageAvatarUrl: z.string().nullable(),
  }),
]);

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
  let stored: ActiveIdentity | undefined;
  try {
    const text = await storage.getItem(STORAGE_KEY);
    if (text) stored = identitySchema.safeParse(JSON.parse(text)).data as ActiveIdentity;
  } catch {
    // Unreadable is as good as never chosen.
  }
  // A choice made while the storage was being read is the newer one.
  useIdentityStore.setState(
    stored && !chosen ? { active: stored, hydrated: true } : { hydrated: true },
  );
}
void restoreIdentity();
