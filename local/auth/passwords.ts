/*
 * Turns passwords into salted scrypt strings and checks later attempts against them. The stored
 * string carries scheme, salt and key between dollar signs, so a check can derive a key from the
 * same salt and compare. Hashing does not test strength, so callers run that check first.
 */
import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { AuthError } from './errors.ts';

/**
 * The stored string does not record these numbers, so changing them makes the existing hashes stop
 * matching.
 */
const COST: ScryptOptions = { N: 2 ** 14, r: 8, p: 1 };
const KEY_BYTES = 32;

const derive = (password: string, salt: Buffer) =>
  new Promise<Buffer>((resolve, reject) =>
    scrypt(password, salt, KEY_BYTES, COST, (error, key) => (error ? reject(error) : resolve(key))),
  );

/** Hashed off the main thread, as the database has only one. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(password, salt);
  return `scrypt$${salt.toString('base64')}$${key.toString('base64')}`;
}

const NOBODY = `scrypt$${randomBytes(16).toString('base64')}$${randomBytes(KEY_BYTES).toString('base64')}`;

/** Takes as long for an account that does not exist, so that time tells nobody which do. */
export async function passwordMatches(password: string, stored: string | null): Promise<boolean> {
  const [scheme, salt, key] = (stored || NOBODY).split('$');
  if (scheme !== 'scrypt' || !salt || !key) return false;
  // timingSafeEqual throws on unequal lengths, so a stored key must decode to KEY_BYTES bytes.
  return timingSafeEqual(
    await derive(password, Buffer.from(salt, 'base64')),
    Buffer.from(key, 'base64'),
  );
}

export function requireStrongPassword(password: string): void {
  const refuse = (reason: string, message: string) => {
    throw new AuthError(422, 'weak_password', message, { weak_password: { reasons: [reason] } });
  };
  // Spreading counts code points, while the upper limit counts UTF-8 bytes: 40 two-byte letters
  // pass here but make 80 bytes and are refused below.
  if ([...password].length < 10) refuse('length', 'Password should be at least 10 characters.');
  if (Buffer.byteLength(password) > 72) refuse('length', 'Password should be at most 72 bytes.');
  if (!/\p{L}/u.test(password) || !/\d/.test(password)) {
    refuse('characters', 'Password should contain at least one letter and one digit.');
  }
}
