import { timingSafeEqual } from 'node:crypto';
import {
  buildUpstreamHeaders,
  buildUpstreamUrl,
  isAllowedRelayOrigin,
  protectionFor,
  RELAY_MARKER_HEADER,
} from '../src/core/network/relay.ts';
import { type Backend, json } from './backend.ts';

/** Proves that a request comes from the relay, whose word on the caller's address then counts. */
const RELAY_SECRET_HEADER = 'x-orv-relay-secret';

const FORWARDED = ['x-forwarded-for', 'sb-forwarded-for'];

/** What belongs to one connection and not to the message that it carries. */
const PER_CONNECTION = [
  'connection',
  'content-encoding',
  'content-length',
  'expect',
  'keep-alive',
  'transfer-encoding',
  'upgrade',
];

function withoutConnectionHeaders(headers: Headers): Headers {
  const kept = new Headers(headers);
  for (const name of PER_CONNECTION) kept.delete(name);
  return kept;
}

/**
 * Makes `x-forwarded-for` the true address of the caller: the services may count requests by it,
 * for anybody can send such a header to the backend's public address.
 */
export function settleCallerAddress(headers: Headers, peer: string, relaySecret: string): void {
  const given = Buffer.from(headers.get(RELAY_SECRET_HEADER) ?? '');
  const secret = Buffer.from(relaySecret);
  const isRelay = given.length === secret.length && timingSafeEqual(given, secret);
  headers.delete(RELAY_SECRET_HEADER);
  if (isRelay && headers.has('x-forwarded-for')) return;
  for (const name of FORWARDED) headers.delete(name);
  headers.set('x-forwarded-for', peer);
}

/** The relay on the public web origin, in front of this same backend. */
export async function handleRelay(request: Request, backend: Backend): Promise<Response> {
  if (!isAllowedRelayOrigin(request.headers.get('origin'), backend.url)) {
    return json({ message: 'Origin not allowed' }, 403);
  }
  const url = buildUpstreamUrl(request.url, backend.url);
  if (!url) return json({ message: 'Not found' }, 404);
  const headers = withoutConnectionHeaders(
    buildUpstreamHeaders(request.headers, request.headers.get('x-forwarded-for')),
  );
  headers.set(RELAY_SECRET_HEADER, backend.relaySecret);
  const hasBody = request.method !== 'GET' && request.method !== 'HEAD';
  const answer = await fetch(url, {
    method: request.method,
    headers,
    body: hasBody ? await request.arrayBuffer() : undefined,
    redirect: 'manual',
  });
  const reply = new Response(answer.body, {
    status: answer.status,
    statusText: answer.statusText,
    headers: withoutConnectionHeaders(answer.headers),
  });
  reply.headers.set(RELAY_MARKER_HEADER, '1');
  for (const [name, value] of Object.entries(protectionFor(new URL(request.url).pathname))) {
    reply.headers.set(name, value);
  }
  return reply;
}

/** The page by which the network edge in front of the public origin tells where it stands. */
export async function handleTrace(request: Request): Promise<Response> {
  const lines = [`ip=${request.headers.get('x-forwarded-for')}`, 'colo=LOC', 'loc=XX'];
  return new Response(`${lines.join('\n')}\n`, { headers: { 'content-type': 'text/plain' } });
}
