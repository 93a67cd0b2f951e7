import type { Env } from '../../supabase/functions/_shared/env.ts';
import type { Backend } from '../backend.ts';
import { localAi } from './ai/stand-in.ts';
import { localAggregator } from './payments/stand-in.ts';

/** What functions get here: this backend, and stand-ins for the outside services. */
export const localEnv = (backend: Backend): Env => ({
  url: backend.url,
  anonKey: backend.anonKey,
  serviceKey: backend.serviceKey,
  ai: localAi(),
  aggregator: localAggregator(backend),
});
