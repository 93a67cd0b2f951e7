import { randomBytes } from 'node:crypto';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { GOOGLE_MOBILE_CALLBACK_PATH } from '../src/features/auth/google/rules.ts';
import { handler as forwardToApp } from '../supabase/functions/google-mobile/handler.ts';
import { handleAuth } from './auth/index.ts';
import { defaultAuthSettings } from './auth/settings.ts';
import { type Backend, json, type Service } from './backend.ts';
import { Database, type OpenOptions } from './db.ts';
import { IDENTITY_PAGE, identityPage } from './functions/identity.ts';
import { handleFunctions } from './functions/index.ts';
import { behindGateway, keysOf } from './keys.ts';
import { Outbox } from './outbox.ts';
import { outboxPage } from './outbox-page.ts';
import { attachRealtime } from './realtime/index.ts';
import { handleRelay, handleTrace, settleCallerAddress } from './relay.ts';
import { handleRest } from './rest/index.ts';
import { handleStorage } from './storage/index.ts';

const SERVICES: [prefix: string, service: Service][] = [
  ['/rest/v1/', behindGateway(handleRest)],
  ['/auth/v1/', behindGateway(handleAuth)],
  ['/storage/v1/', behindGateway(handleStorage)],
  ['/functions/v1/', handleFunctions],
  ['/outbox', outboxPage],
  [IDENTITY_PAGE, identityPage],
  ['/sb/', handleRelay],
  [GOOGLE_MOBILE_CALLBACK_PATH, forwardToApp],
  ['/cdn-cgi/trace', handleTrace],
];

const MAX_BODY_BYTES = 60 * 1024 * 1024;

const CORS = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*, authorization',
  'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE, OPTIONS',
  'access-control-expose-headers': '*',
  'access-control-max-age': '3600',
};

export interface StartOptions extends OpenOptions {
  port?: number;
  host?: string;
  jwtSecret?: string;
  maxRows?: number;
  /** Answers what no service claims: the web app. */
  site?: Service;
}

export interface RunningBackend extends Backend {
  close(): Promise<void>;
  /** Moves the clock for this backend only. */
  advance(milliseconds: number): void;
}

async function readBody(incoming: IncomingMessage): Promise<Buffer | null> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of incoming) {
    size += chunk.length;
    if (size > MAX_BODY_BYTES) return null;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

/** The request in web-standard terms; null where its address or method has no such form. */
function readRequest(backend: Backend, incoming: IncomingMessage, body: Buffer): Request | null {
  const { method = 'GET', url = '/' } = incoming;
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (value !== undefined) headers.set(name, String(value));
  }
  settleCallerAddress(headers, incoming.socket.remoteAddress ?? '', backend.relaySecret);
  try {
    return new Request(new URL(url, backend.url), {
      method,
      headers,
      body: method === 'GET' || method === 'HEAD' ? undefined : new Uint8Array(body),
    });
  } catch {
    return null;
  }
}

async function answer(backend: Backend, site: Service | undefined, incoming: IncomingMessage) {
  const body = await readBody(incoming);
  if (!body) return json({ message: 'Payload too large' }, 413, { connection: 'close' });
  if (incoming.method === 'OPTIONS') return new Response(null, { status: 204 });
  const request = readRequest(backend, incoming, body);
  if (!request) return json({ message: 'Bad request' }, 400);
  const { pathname } = new URL(request.url);
  const service = SERVICES.find(([prefix]) => pathname.startsWith(prefix))?.[1] ?? site;
  return service ? service(request, backend) : json({ message: 'Not found' }, 404);
}

async function reply(response: Response, outgoing: ServerResponse, head: boolean) {
  outgoing.writeHead(response.status, { ...CORS, ...Object.fromEntries(response.headers) });
  outgoing.end(head ? undefined : Buffer.from(await response.arrayBuffer()));
}

/** Starts a whole backend: database, services and websocket, on one port of this machine. */
export async function startBackend(options: StartOptions = {}): Promise<RunningBackend> {
  const db = await Database.open({
    ...options,
    dataDir: options.dataDir && join(options.dataDir, 'database'),
  });
  const jwtSecret = options.jwtSecret ?? randomBytes(32).toString('hex');
  let shift = 0;
  const server = createServer((incoming, outgoing) => {
    answer(backend, options.site, incoming)
      .catch((error) => {
        // Nothing went wrong here when a caller hangs up halfway.
        if (incoming.complete) console.error(error);
        return json({ message: 'Internal server error' }, 500);
      })
      .then((response) => reply(response, outgoing, incoming.method === 'HEAD'))
      .catch(() => outgoing.destroy());
  });
  // Clients end idle connections sooner. A busy database holds up this process, which would end one just as it is used.
  server.keepAliveTimeout = 3_600_000;
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    server.listen(options.port ?? 0, options.host ?? '127.0.0.1', resolve);
  });
  const backend: RunningBackend = {
    db,
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    jwtSecret,
    ...keysOf(jwtSecret),
    relaySecret: randomBytes(32).toString('hex'),
    unsubscribeSecret: randomBytes(32).toString('hex'),
    outbox: new Outbox(),
    now: () => Date.now() + shift,
    advance: (milliseconds) => {
      shift += milliseconds;
    },
    dataDir: options.dataDir,
    settings: {
      maxRows: options.maxRows ?? 1000,
      auth: defaultAuthSettings(),
      paymentSeconds: 6,
    },
    close: async () => {
      realtime.close();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
      await db.close();
    },
  };
  const realtime = attachRealtime(server, backend);
  return backend;
}
