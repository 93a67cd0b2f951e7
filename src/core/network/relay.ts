// Shared by the app and the relay service, so that they agree on which requests pass.

export const RELAY_PATH_PREFIX = '/sb';
export const RELAY_MARKER_HEADER = 'x-orv-relay';

const API_PREFIXES = ['/rest/v1/', '/auth/v1/', '/storage/v1/', '/functions/v1/', '/realtime/v1/'];
const MAX_PATH_LENGTH = 2048;

const NEVER_FORWARDED = [
  'cookie',
  'host',
  'sb-forwarded-for',
  'x-forwarded-for',
  'x-forwarded-host',
  'x-forwarded-proto',
  'x-real-ip',
  'forwarded',
  'cf-connecting-ip',
  'true-client-ip',
];

const withoutTrailingSlashes = (url: string) => url.replace(/\/+$/, '');

function parse(url: string): URL | null {
  try {
    return new URL(url);
  } catch {
    return null;
  }
}

export function stripRelayPrefix(path: string): string {
  if (path === RELAY_PATH_PREFIX) return '/';
  return path.startsWith(`${RELAY_PATH_PREFIX}/`) ? path.slice(RELAY_PATH_PREFIX.length) : path;
}

/** Encrypted, or on this machine. */
const SECURE_ADDRESS = /^(https:|http:\/\/(localhost|127\.0\.0\.1)[:/])/;

/** The base address of all requests: the relay's, or the backend's where a deployment has none. */
export const resolveApiBaseUrl = (directUrl: string, relayUrl: string): string =>
  SECURE_ADDRESS.test(relayUrl) ? relayUrl : directUrl;

/** The direct address of a request meant for the relay; null for any other request. */
export function toDirectUrl(url: string, relayBase: string, directBase: string): string | null {
  const relay = withoutTrailingSlashes(relayBase);
  if (!url.startsWith(`${relay}/`)) return null;
  return withoutTrailingSlashes(directBase) + url.slice(relay.length);
}

/** Named after the backend and not the relay, so that a session outlives a change of relay. */
export function sessionStorageKey(url: string): string {
  return `sb-${new URL(url).hostname.split('.')[0]}-auth-token`;
}

export function isAllowedApiPath(path: string): boolean {
  if (path.length > MAX_PATH_LENGTH) return false;
  if (/\.\.|%2e|%2f|%5c|\\/i.test(path)) return false;
  return API_PREFIXES.some((prefix) => path.startsWith(prefix));
}

export function buildUpstreamUrl(requestUrl: string, upstreamBase: string): string | null {
  const request = parse(requestUrl);
  const upstream = parse(upstreamBase);
  if (!request || !upstream || !/^https?:$/.test(upstream.protocol)) return null;
  const path = stripRelayPrefix(request.pathname);
  return isAllowedApiPath(path) ? `${upstream.origin}${path}${request.search}` : null;
}

export function isAllowedRelayOrigin(origin: string | null | undefined, allowedUrl: string) {
  return !origin || origin === parse(allowedUrl)?.origin;
}

/**
 * Stored files come from users and are served from the app's own origin: opened as a page, they must
 * not run scripts or read what the app stores there.
 */
export function protectionFor(path: string): Record<string, string> {
  if (!stripRelayPrefix(path).startsWith('/storage/v1/')) return {};
  return {
    'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'; sandbox",
    'x-content-type-options': 'nosniff',
  };
}

/** Drops the client address headers that the caller sent: the relay sets them itself. */
export function buildUpstreamHeaders(headers: Headers, clientAddress?: string | null): Headers {
  const upstream = new Headers(headers);
  for (const name of NEVER_FORWARDED) upstream.delete(name);
  if (clientAddress && /^[0-9a-f:.]{2,45}$/i.test(clientAddress)) {
    upstream.set('sb-forwarded-for', clientAddress);
    upstream.set('x-forwarded-for', clientAddress);
  }
  return upstream;
}
