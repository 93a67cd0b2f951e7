/*
 * Signs and checks the backend's JSON Web Tokens and finds out who sends a request. A token is
 * header, claims and an HMAC over both; callerOf takes it from the request, has verifyToken check
 * it, and accepts only the roles of the database. Failed checks raise TokenError, so that callers
 * can tell them from other errors.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';
import type { Caller } from './db.ts';

export type Claims = Record<string, unknown> & { role: string; sub?: string; exp?: number };

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

export function signToken(claims: Claims, secret: string): string {
  const body = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`;
  return `${body}.${createHmac('sha256', secret).update(body).digest('base64url')}`;
}

export class TokenError extends Error {}

/** The claims of a token that this backend signed and that has not expired. */
export function verifyToken(token: string, secret: string, now: number): Claims {
  const [header, payload, signature, ...rest] = token.split('.');
  if (!header || !payload || !signature || rest.length > 0) throw new TokenError('invalid JWT');
  // The header's algorithm is never consulted: the signature must be HMAC with SHA-256, whatever
  // the token says.
  const expected = createHmac('sha256', secret).update(`${header}.${payload}`).digest();
  const given = Buffer.from(signature, 'base64url');
  // The lengths come first because timingSafeEqual throws on unequal ones.
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
    throw new TokenError('invalid JWT signature');
  }
  let claims: Claims;
  try {
    claims = JSON.parse(Buffer.from(payload, 'base64url').toString());
  } catch {
    throw new TokenError('invalid JWT');
  }
  // Claims count in seconds, the clock in milliseconds: exp 100 has expired at exactly 100000.
  // Without exp a token doesn't expire.
  if (typeof claims.exp === 'number' && claims.exp * 1000 <= now) {
    throw new TokenError('JWT expired');
  }
  return claims;
}

const ROLES = ['anon', 'authenticated', 'service_role'];

export const bearerOf = (request: Request) =>
  request.headers.get('authorization')?.match(/^Bearer\s+(.+)$/i)?.[1];

/** Who sends a request: a visitor, or whom its bearer token names. Raises `TokenError`. */
export function callerOf(request: Request, secret: string, now: number): Caller {
  const token = bearerOf(request);
  const headers = Object.fromEntries(request.headers);
  const url = new URL(request.url);
  const common = { headers, method: request.method, path: url.pathname };
  // Only a missing token makes a visitor; a bad one raises an error.
  if (!token) return { role: 'anon', ...common };
  const claims = verifyToken(token, secret, now);
  // Turns away signed addresses' tokens, whose role "signed_url" isn't listed.
  if (!ROLES.includes(claims.role)) throw new TokenError(`role "${claims.role}" does not exist`);
  return { role: claims.role as Caller['role'], claims, ...common };
}
