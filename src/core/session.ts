import type { Session } from '@supabase/supabase-js';
import type { Href, ImperativeRouter } from 'expo-router';
import { create } from 'zustand';
import { setBadgeCount } from '#/platform/badge';
import { secureStore } from '#/platform/secure-store';
import { storage } from '#/platform/storage';
import { checkWokenPage } from '#/platform/woken-page';
import { config } from '../config';
import { supabase } from './client';
import { settleAddress } from './incoming-address';
import { sessionStorageKey } from './network/relay';
import { isSafeReturnPath } from './return-path';
import { type AccountStatus, applyAccountSettings, resolveAccountStatus } from './session-status';
import { forgetPerson, forgetStoredContent } from './sign-out';
// Registers the identity to be forgotten, before anybody can leave.
import './active-identity';

const LOCK_KEY = 'dedevav:sessionLocked:v1';
const SESSION_KEY = sessionStorageKey(config.backendUrl);

interface SessionStore {
  session: Session | null;
  accountStatus: AccountStatus;
  /**
   * The last status that is known of the signed-in person, while `accountStatus` is being asked
   * again. `pending` from a sign-in until its status is known.
   */
  knownStatus: AccountStatus | 'pending';
  /** True from a sign-in until the next screen is open; keeps the sign-in screen mounted. */
  isArriving: boolean;
  /** Until the stored session has been read. */
  isLoading: boolean;
  /** A locked session counts as none. */
  locked: boolean;
  welcomeName: string | null;
  setSession: (session: Session | null) => void;
  setAccountStatus: (status: AccountStatus) => void;
  showWelcome: (name: string) => void;
  clearWelcome: () => void;
  init: () => Promise<void>;
  lock: () => void;
  unlock: () => void;
  signOut: () => Promise<void>;
}

export const useSessionStore = create<SessionStore>((set) => ({
  session: null,
  accountStatus: 'unknown',
  knownStatus: 'unknown',
  isArriving: false,
  isLoading: true,
  locked: false,
  welcomeName: null,
  setSession: (session) => set({ session }),
  setAccountStatus(accountStatus) {
    latestResolution++;
    publishStatus(accountStatus);
  },
  showWelcome: (welcomeName) => set({ welcomeName }),
  clearWelcome: () => set({ welcomeName: null }),
  init() {
    started ??= start();
    return started;
  },
  lock() {
    set({ locked: true });
    storage.setItem(LOCK_KEY, 'true').catch(() => undefined);
  },
  unlock() {
    set({ locked: false });
    storage.setItem(LOCK_KEY, 'false').catch(() => undefined);
  },
  async signOut() {
    await endSession();
    set({ session: null, accountStatus: 'unknown', locked: false });
    storage.removeItem(LOCK_KEY).catch(() => undefined);
    forgetPerson();
    setBadgeCount(0).catch(() => undefined);
  },
}));

/** The signed-in person's account, whomever they act as; undefined when nobody is signed in. */
export const useAccountId = () => useSessionStore((state) => state.session?.user.id);

const CLOSING = ['pending', 'missing', 'email_locked', 'device_locked', 'onboarding'];
const SANCTIONED = ['suspended', 'deleted'];

/** Whether the signed-in area is open. */
export const mayEnterApp = ({ session, locked, knownStatus }: SessionStore) =>
  !!session && !locked && ![...CLOSING, ...SANCTIONED].includes(knownStatus);

/** Whether the sign-in screens are open: until the app is, and while a sign-in is finishing. */
export const maySignIn = (state: SessionStore) => state.isArriving || !mayEnterApp(state);

/** Suspended and deleted accounts may still read the moderation decision on them. */
export const mayReadDecisions = ({ session, locked, knownStatus }: SessionStore) =>
  !!session && !locked && SANCTIONED.includes(knownStatus);

let started: Promise<void> | undefined;
let lastUserId: string | null = null;
let latestResolution = 0;

async function start() {
  const locked = await storage.getItem(LOCK_KEY).catch(() => null);
  let session: Session | null = null;
  try {
    if (locked === 'true') {
      await endSession();
      storage.removeItem(LOCK_KEY).catch(() => undefined);
    }
    session = await readStoredSession();
  } catch {
    // A damaged store, or a locked session that could not be ended: nobody is signed in.
  }
  useSessionStore.setState({ session, locked: false, isLoading: false });
  lastUserId = session?.user.id ?? null;
  if (session) void refreshAccountStatus();
  // The next person to sign in may be somebody else.
  else forgetPerson();
  checkWokenPage(async () => {
    const stored = await readStoredSession().catch(() => null);
    return stored?.user.id === useSessionStore.getState().session?.user.id;
  });
  supabase.auth.onAuthStateChange((event, next) => {
    if (event === 'INITIAL_SESSION') void confirmStoredSession(next);
    else followSession(next);
  });
}

/**
 * The session as the auth client keeps it. Asking the client itself would wait for the network when
 * the token has expired, and return null without one.
 */
async function readStoredSession(): Promise<Session | null> {
  const stored = JSON.parse((await secureStore.getItem(SESSION_KEY)) ?? 'null');
  return typeof stored?.user?.id === 'string' ? stored : null;
}

/** Handles the client's first event: the same session, perhaps with a newer token, or none. */
async function confirmStoredSession(session: Session | null) {
  const before = useSessionStore.getState().session;
  const now = session ?? (await readStoredSession().catch(() => null));
  if (useSessionStore.getState().session !== before) return;
  if (now?.user.id === before?.user.id) useSessionStore.setState({ session: now });
  else followSession(now);
}

function followSession(session: Session | null) {
  const userId = session?.user.id;
  if (userId && lastUserId && userId !== lastUserId) forgetPerson();
  const samePerson = userId === useSessionStore.getState().session?.user.id;
  if (userId) lastUserId = userId;
  useSessionStore.setState({
    session,
    accountStatus: 'unknown',
    ...(samePerson ? {} : { knownStatus: 'pending' }),
  });
  if (session) void refreshAccountStatus();
  // Another tab has signed out, or the backend ended the session.
  else forgetStoredContent();
}

function publishStatus(accountStatus: AccountStatus) {
  const { knownStatus } = useSessionStore.getState();
  const learnt = accountStatus !== 'unknown' || knownStatus === 'pending';
  useSessionStore.setState({ accountStatus, ...(learnt ? { knownStatus: accountStatus } : {}) });
}

/** Asks for the signed-in account's status again; only the newest result is used. */
export async function refreshAccountStatus(): Promise<void> {
  const userId = useSessionStore.getState().session?.user.id;
  if (!userId) return;
  const own = ++latestResolution;
  const isCurrent = () =>
    own === latestResolution && useSessionStore.getState().session?.user.id === userId;
  const status = await resolveAccountStatus();
  if (!isCurrent()) return;
  publishStatus(status);
  if (status === 'ready') void applyAccountSettings(userId, isCurrent);
}

/** Ends the session on this device, whatever the network says. */
async function endSession() {
  const { error } = await supabase.auth.signOut({ scope: 'local' });
  if (!error) return;
  // The client keeps a session that it could not end at the server, and would sign the person in
  // again later. With nothing stored, its second sign-out needs no network.
  for (const key of [SESSION_KEY, `${SESSION_KEY}-code-verifier`])
    await secureStore.removeItem(key);
  await supabase.auth.signOut({ scope: 'local' });
}

const ROUTE_OF: Partial<Record<AccountStatus, string>> = {
  suspended: '/(auth)/suspended',
  deleted: '/(auth)/account-deleted',
  email_locked: '/email-reverify',
  device_locked: '/device-reverify',
  onboarding: '/(auth)/onboarding-profile',
  missing: '/(auth)/signin',
} satisfies Partial<Record<AccountStatus, Href>>;

/** The last step of every sign-in: opens the screen that fits the account. */
export async function routeAfterAuthenticated(
  session: Session,
  returnTo: string | null | undefined,
  router: Pick<ImperativeRouter, 'replace'>,
): Promise<void> {
  const { unlock, setAccountStatus } = useSessionStore.getState();
  unlock();
  useSessionStore.setState({ isArriving: true });
  const status = await resolveAccountStatus();
  setAccountStatus(status);
  if (status === 'ready') void applyAccountSettings(session.user.id, () => isSignedIn(session));
  const wanted = isSafeReturnPath(returnTo) ? settleAddress(returnTo, true) : '/(app)/(feed)';
  router.replace((ROUTE_OF[status] ?? wanted) as Href);
}

const isSignedIn = ({ user }: Session) => useSessionStore.getState().session?.user.id === user.id;
