import type { Env } from '../../supabase/functions/_shared/env.ts';
import type { Backend } from '../backend.ts';
import { localAi } from './ai/stand-in.ts';

/** What functions get here: this backend, and stand-ins for the outside services. */
export const localEnv = ({ url, anonKey, serviceKey }: Backend): Env => ({
  url,
  anonKey,
  serviceKey,
  ai: localAi(),
});
