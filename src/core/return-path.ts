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
