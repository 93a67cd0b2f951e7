import {
  createClient,
  isAuthApiError,
  isAuthSessionMissingError,
  type SupabaseClient,
} from '@supabase/supabase-js';
import type { Query } from '@tanstack/react-query';
import { httpFetch } from '#/platform/http';
import { refreshTokensInFront } from '#/platform/lifecycle';
import { platformName } from '#/platform/platform-name';
import { secureStore } from '#/platform/secure-store';
import { config } from '../config';
import type { Database } from './database.gen';
import { withoutKeyAsToken } from './network/api-key';
import { NetworkHealthAggregator } from './network/network-health';
import { createColoProbe, createReporter } from './network/network-report';
import { createPatientFetch } from './network/patient-fetch';
import { resolveApiBaseUrl, sessionStorageKey } from './network/relay';
import { createRelayAwareFetch } from './network/relay-fetch';
import {
  createResilientFetch,
  DEFAULT_RESILIENT_FETCH_OPTIONS,
  isSafeToHedge,
  type NetworkEvent,
} from './network/resilient-fetch';
import { createSessionFetch } from './network/session-replies';
import { createStaleSessionFetch } from './network/stale-session';
import { withStorableText } from './network/storable-text';
import { queryClient } from './query';

const apiBase = resolveApiBaseUrl(config.backendUrl, config.relayUrl);

const networkHealth = new NetworkHealthAggregator();
const readColo = createColoProbe(httpFetch, `${config.publicOrigin}/cdn-cgi/trace`);
const keepReporting = createReporter(networkHealth, {
  isSignedIn: async () => (await supabase.auth.getSession()).data.session !== null,
  send: async (buckets) => {
    const { error } = await supabase.rpc('record_network_health', {
      p_platform: platformName,
      p_colo: await readColo(),
      p_buckets: buckets,
    });
    return !error;
  },
});

function recordNetworkEvent(event: NetworkEvent) {
  networkHealth.record(event);
  keepReporting();
}

const relayAwareFetch = createRelayAwareFetch(
  withoutKeyAsToken(httpFetch),
  apiBase,
  config.backendUrl,
);
const resilient = createResilientFetch(relayAwareFetch, {
  ...DEFAULT_RESILIENT_FETCH_OPTIONS,
  isHedgeable: isSafeToHedge,
  onSettled: recordNetworkEvent,
});

/**
 * Ends the session if the sign-in service says that it is over. The same words may come from a row that has gone
 * in the meantime, or from a token that only has to be renewed.
 */
async function endSessionIfOver(): Promise<void> {
  const { error } = await supabase.auth.getUser();
  if (!isFinal(error)) return;
  const renewal = await supabase.auth.refreshSession();
  if (isFinal(renewal.error)) await supabase.auth.signOut({ scope: 'local' });
  // After a clock was set back, a token has run out unseen: what failed by it shows now.
  else if (!renewal.error)
    void queryClient.refetchQueries({ predicate: hasFailed, type: 'active' });
}

const hasFailed = ({ state }: Query) => state.status === 'error';

const isFinal = (error: unknown) => isAuthApiError(error) || isAuthSessionMissingError(error);

// Beneath those that read a reply themselves: its body may never end.
const patientFetch = createPatientFetch(resilient.fetch);

const fetchWithStaleSessionDetection = createStaleSessionFetch(
  patientFetch,
  async (authorization) => {
    const { data } = await supabase.auth.getSession();
    return authorization === `Bearer ${data.session?.access_token ?? config.anonKey}`;
  },
  endSessionIfOver,
);

const sessionFetch = createSessionFetch(fetchWithStaleSessionDetection);

const storageKey = sessionStorageKey(config.backendUrl);

/**
 * While a session can't be renewed, the client library asks as a visitor. What a person may read would then look
 * empty or forbidden, so it fails as what it is: not reached.
 */
async function requireOwnToken(url: string, headers: HeadersInit | undefined): Promise<void> {
  const isVisitor = new Headers(headers).get('authorization') === `Bearer ${config.anonKey}`;
  if (!isVisitor || url.includes('/auth/v1/')) return;
  const isSignedIn = await secureStore.getItem(storageKey).catch(() => null);
  if (!isSignedIn) return;
  // The library would go on answering so for a minute, though the network may be back the next moment.
  // biome-ignore lint/complexity/useLiteralKeys: the property is not public, and there is no option
  supabase.auth['lastRefreshFailure'] = null;
  throw new Error('Network request failed: the session could not be renewed');
}

/** Call when something has changed on the server, before reading it again. */
export const { forgetReads } = resilient;

/** The client for all requests to the backend. */
export const supabase: SupabaseClient<Database> = createClient<Database>(apiBase, config.anonKey, {
  auth: {
    storageKey,
    storage: secureStore,
    autoRefreshToken: true,
    persistSession: true,
    detectSessionInUrl: false,
    flowType: 'pkce',
  },
  global: {
    fetch: async (input, init) => {
      await requireOwnToken(String(input), init?.headers);
      return sessionFetch(input, withStorableText(init));
    },
  },
});

// Our own transport retries already; the library would add three more attempts to each of those.
// biome-ignore lint/complexity/useLiteralKeys: the property is not public, and there is no option
supabase['rest'].retry = false;

refreshTokensInFront(supabase.auth);

// The library hands the live channels every new token but the one that a second factor brings.
supabase.auth.onAuthStateChange((event, session) => {
  if (event === 'MFA_CHALLENGE_VERIFIED') void supabase.realtime.setAuth(session?.access_token);
});
