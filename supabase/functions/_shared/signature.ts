/**
 * Signs messages and checks such signatures, with a key made from the secret's UTF-8 bytes each
 * time.
 */
export const SIGNATURE_HEADER = 'x-signature';

const text = new TextEncoder();

const keyOf = (secret: string) =>
  crypto.subtle.importKey('raw', text.encode(secret), { name: 'HMAC', hash: 'SHA-256' }, false, [
    'sign',
    'verify',
  ]);

/** HMAC-SHA256 of a message, in hexadecimal. */
export async function sign(message: string, secret: string): Promise<string> {
  const signature = await crypto.subtle.sign('HMAC', await keyOf(secret), text.encode(message));
  return Array.from(new Uint8Array(signature), (byte) => byte.toString(16).padStart(2, '0')).join(
    '',
  );
}

export async function isSigned(
  message: string,
  signature: string | null,
  secret: string,
): Promise<boolean> {
  // Capitals or another length are refused before a key is made. What passes splits into 32 full
  // pairs, such as '0a' for 10.
  if (!signature || !/^[0-9a-f]{64}$/.test(signature)) return false;
  const bytes = Uint8Array.from(signature.match(/../g)!, (pair) => Number.parseInt(pair, 16));
  return crypto.subtle.verify('HMAC', await keyOf(secret), bytes, text.encode(message));
}
