import type { AuthSettings } from './auth/settings.ts';
import type { Database } from './db.ts';
import type { Outbox } from './outbox.ts';

/** What every local service works with. */
export interface Backend {
  db: Database;
  /** The address that callers reach the backend under, without a trailing slash. */
  url: string;
  jwtSecret: string;
  anonKey: string;
  serviceKey: string;
  /** Shared with the relay: see `settleCallerAddress`. */
  relaySecret: string;
  /** Signs the links that end announcement e-mails. */
  unsubscribeSecret: string;
  outbox: Outbox;
  /** The clock in milliseconds; tests move it. */
  now(): number;
  /** Where stored objects' bytes live; in memory without a data folder. */
  dataDir?: string;
  settings: {
    /** Most rows that one REST read returns. */
    maxRows: number;
    auth: AuthSettings;
    /** How long people take to confirm a payment on their phone. */
    paymentSeconds: number;
  };
}

/** Answers the requests below one path prefix, in web-standard terms. */
export type Service = (request: Request, backend: Backend) => Promise<Response>;

export const json = (body: unknown, status = 200, headers: Record<string, string> = {}) =>
  new Response(JSON.stringify(body), {
    status,
    headers: { 'content-type': 'application/json; charset=utf-8', ...headers },
  });
