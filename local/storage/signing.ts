import type { Backend } from '../backend.ts';
import { signToken, TokenError, verifyToken } from '../tokens.ts';
import { StorageError } from './errors.ts';
import { Transform } from './render.ts';

// No caller's role, so that an address that is passed on never serves as a login.
const ROLE = 'signed_url';

/** The address holds what is to be made of the picture, too: its receiver can't ask for more. */
export function signedAddress(
  backend: Backend,
  key: string,
  expiresIn: number,
  transform?: Transform,
): string {
  const now = Math.floor(backend.now() / 1000);
  const claims = { role: ROLE, url: key, iat: now, exp: now + expiresIn, transform };
  return `/${transform ? 'render/image' : 'object'}/sign/${key}?token=${signToken(claims, backend.jwtSecret)}`;
}

export function checkSignature(backend: Backend, key: string, token: string | null): Transform {
  try {
    const claims = verifyToken(token ?? '', backend.jwtSecret, backend.now());
    if (claims.role === ROLE && claims.url === key) {
      return Transform.parse(claims.transform ?? {});
    }
  } catch (error) {
    if (!(error instanceof TokenError)) throw error;
    throw new StorageError(400, 'InvalidJWT', error.message);
  }
  throw new StorageError(400, 'InvalidSignature', 'Invalid signature');
}
