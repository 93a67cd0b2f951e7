import { lookup } from 'node:dns/promises';
import type { Env } from '../../supabase/functions/_shared/env.ts';
import { guardedWeb } from '../../supabase/functions/_shared/web.ts';
import type { Backend } from '../backend.ts';
import { hasRealAi, localAi } from './ai/stand-in.ts';
import { localIdentity } from './identity.ts';
import { localMail } from './mail.ts';
import { localAggregator } from './payments/stand-in.ts';
import { localPush } from './push.ts';
import { demoWeb } from './scanner/web.ts';

const resolve = async (host: string) =>
  (await lookup(host, { all: true })).map(({ address }) => address);

/** What functions get here: this backend, and stand-ins for the outside services. */
export const localEnv = (backend: Backend): Env => ({
  url: backend.url,
  anonKey: backend.anonKey,
  serviceKeys: [backend.serviceKey],
  // The stand-ins need none.
  setting: () => 'https://stand-in.test',
  ai: localAi,
  web: hasRealAi ? guardedWeb({ resolve, fetch }) : demoWeb,
  aggregator: localAggregator(backend),
  push: localPush(backend),
  mail: localMail(backend),
  identity: localIdentity(backend),
  brandName: 'Orvelle',
  webOrigin: backend.url,
  unsubscribeSecret: backend.unsubscribeSecret,
});
