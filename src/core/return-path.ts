/**
 * Whether a path that came with a link may be opened after sign-in: only one inside the app, and none that asks
 * to sign in once more.
 */
export function isSafeReturnPath(path: string | null | undefined): path is string {
  if (!path?.startsWith('/') || path.startsWith('//') || path.includes('\\')) return false;
  if (/^\/+(\(auth\)\/+)?(signin|signup)(?![^/?#])/.test(path)) return false;
  // Browsers drop control characters, so "/\t/host" would become an address elsewhere.
  return ![...path].some((character) => character < ' ');
}

/**
 * An address as the router tells it, without what a phone's navigator has added to the parameters of a screen that a
 * link opened. Sent back to the router, those would break it.
 */
export function plainAddress(address: string): string {
  const [path = '', query = ''] = address.split('?');
  const own = query.split('&').filter((part) => part && !/^(pop|initial|state|path)=/.test(part));
  return [path, own.join('&')].filter(Boolean).join('?');
}
