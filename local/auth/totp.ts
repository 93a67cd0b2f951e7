/*
 * Computes and checks time-based one-time codes, with secrets kept as base32 text. A code is an
 * HMAC over the number of the current 30-second step.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';
const STEP_MS = 30_000;

/**
 * The last group is filled with zero bits and no '=' is added: the byte 255 becomes 11111 and
 * 11100, giving '74'. Decoding drops the two spare bits.
 */
export function toBase32(bytes: Uint8Array): string {
  const bits = [...bytes].map((byte) => byte.toString(2).padStart(8, '0')).join('');
  return bits.replace(/.{1,5}/g, (five) => ALPHABET[Number.parseInt(five.padEnd(5, '0'), 2)]!);
}

function fromBase32(text: string): Buffer {
  const bits = [...text]
    .map((sign) => ALPHABET.indexOf(sign).toString(2).padStart(5, '0'))
    .join('');
  return Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => Number.parseInt(byte, 2)));
}

/** The six digits that an authenticator app shows at a time for a secret. */
export function totpCode(secret: string, now: number): string {
  const step = Buffer.alloc(8);
  step.writeBigUInt64BE(BigInt(Math.floor(now / STEP_MS)));
  const hash = createHmac('sha1', fromBase32(secret)).update(step).digest();
  // The low four bits of the last byte choose an offset from 0 to 15, so four bytes always fit in
  // the 20-byte digest. Clearing the top bit leaves 31 bits.
  const number = hash.readUInt32BE(hash.at(-1)! & 0xf) & 0x7fffffff;
  return String(number % 1_000_000).padStart(6, '0');
}

/** Takes the neighbouring codes too, as clocks differ and people type slowly. */
export function totpMatches(secret: string, code: string, now: number): boolean {
  return [0, -STEP_MS, STEP_MS].some((shift) => {
    const expected = Buffer.from(totpCode(secret, now + shift));
    const given = Buffer.from(code);
    return given.length === expected.length && timingSafeEqual(given, expected);
  });
}
