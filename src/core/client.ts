import { createClient } from '@supabase/supabase-js';
import { secureStore } from '#/platform/secure-store';
import { config } from './config';
import { resolveApiBaseUrl, sessionStorageKey } from './relay';

const apiBase = resolveApiBaseUrl({
  directUrl: config.backendUrl,
  configuredRelayUrl: config.relayUrl,
  web: globalThis.location,
});

export const supabase = createClient(apiBase, config.anonKey, {
  auth: {
    storageKey: sessionStorageKey(config.backendUrl),
    storage: secureStore,
    autoRefreshToken: true,
    persistSession: true,
    detectSessionInUrl: false,
    flowType: 'pkce',
  },
});
