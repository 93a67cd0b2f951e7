/** Whether a path that came with a link may be opened after sign-in: only one inside the app. */
export function isSafeReturnPath(path: string | null | undefined): path is string {
  if (!path?.startsWith('/') || path.startsWith('//') || path.includes('\\')) return false;
  // Browsers drop control characters, so "/\t/host" would become an address elsewhere.
  return ![...path].some((character) => character < ' ');
}
