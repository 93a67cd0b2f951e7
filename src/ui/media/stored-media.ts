let baseUrls = new Map<string, string>();

/** Names the public address of each bucket. Until then no stored picture has an address. */
export function configureMediaBaseUrls(urls: Record<string, string>): void {
  baseUrls = new Map(Object.entries(urls));
}

/** The public address of a stored picture ("bucket/path"), or nothing. */
export function resolveStoredImageUrl(value: unknown): string | undefined {
  if (typeof value !== 'string') return undefined;
  const [bucket = '', ...path] = value.trim().split('/');
  const base = baseUrls.get(bucket);
  if (!base || path.length === 0 || value.includes('://')) return undefined;
  try {
    return `${base.replace(/\/+$/, '')}/${path.map(encodeURIComponent).join('/')}`;
  } catch {
    // Half a character has no encoding.
    return undefined;
  }
}

// The local backend has no certificate, and browsers hold this machine to be secure, too.
const SECURE_ADDRESS = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)[:/])\S+$/i;

/** A signed address of a private picture, if it is safe to load; else nothing. */
export function resolveSignedImageUrl(value: unknown): string | undefined {
  const address = typeof value === 'string' ? value.trim() : '';
  return SECURE_ADDRESS.test(address) ? address : undefined;
}

/** The address of any picture: a stored one, a signed address, or one on this device; or nothing. */
export function resolveImageUrl(value: unknown): string | undefined {
  if (typeof value === 'string' && /^(blob|file|data):/i.test(value.trim())) return value.trim();
  return resolveStoredImageUrl(value) ?? resolveSignedImageUrl(value);
}

/** Whether a text has the form in which pictures are stored: "bucket/path". */
export function isStoredMediaValue(value: string): boolean {
  return /^[a-z][a-z0-9-]*\/\S+$/.test(value) && !/\.\.|:\/\//.test(value);
}
