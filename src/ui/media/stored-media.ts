let baseUrls = new Map<string, string>();
let storageResizes = false;

/** Names the public address of each bucket. Until then no stored picture has an address. */
export function configureMediaBaseUrls(urls: Record<string, string>, resizes = false): void {
  baseUrls = new Map(Object.entries(urls));
  storageResizes = resizes;
}

// Few, so that devices and the storage keep few forms of each picture.
const WIDTHS = [96, 160, 320, 480, 640, 800, 1200];
/** So much less than the screen could show is not seen. */
const SLACK = 0.95;
const PUBLIC_FILE = /^(https?:\/\/[^/?#]+(?:\/sb)?\/storage\/v1)\/object(\/public\/[^?#]+)$/;

/** Whether the storage can make the picture smaller before it is sent. */
export const isResizable = (address: string) => storageResizes && PUBLIC_FILE.test(address);

/** The least width that fills this many pixels of the screen; none where the storage can't resize. */
export const resizedWidth = (pixels: number) =>
  storageResizes ? WIDTHS.find((each) => each >= pixels * SLACK) : undefined;

/** The address of a picture in the least size that fills this many pixels of the screen. */
export function resizedImageUrl(address: string, pixels: number): string {
  const width = resizedWidth(pixels);
  if (!width || !isResizable(address)) return address;
  // Without "contain" the picture would keep its height, and be cut.
  return address.replace(PUBLIC_FILE, `$1/render/image$2?width=${width}&quality=75&resize=contain`);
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
    // Throws for half a surrogate pair.
    return undefined;
  }
}

// The local backend has no certificate; browsers count this machine as secure, too.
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
