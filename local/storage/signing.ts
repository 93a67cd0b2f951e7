import type { Backend } from '../backend.ts';
import { signToken, TokenError, verifyToken } from '../tokens.ts';
import { StorageError } from './errors.ts';

// No caller's role, so that an address that is passed on never serves as a login.
const ROLE = 'signed_url';

export function signedAddress(backend: Backend, key: string, expiresIn: number): string {
  const now = Math.floor(backend.now() / 1000);
  const claims = { role: ROLE, url: key, iat: now, exp: now + expiresIn };
  return `/object/sign/${key}?token=${signToken(claims, backend.jwtSecret)}`;
}

export function checkSignature(backend: Backend, key: string, token: string | null) {
  try {
    const claims = verifyToken(token ?? '', backend.jwtSecret, backend.now());
    if (claims.role === ROLE && claims.url === key) return;
  } catch (error) {
    if (!(error instanceof TokenError)) throw error;
    throw new StorageError(400, 'InvalidJWT', error.message);
  }
  throw new StorageError(400, 'InvalidSignature', 'Invalid signature');
}
