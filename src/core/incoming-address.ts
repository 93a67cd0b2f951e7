import { isId } from './ids';

/** The first segments of addresses that are open without a session. */
const OPEN = new Set([
  ...['(auth)', 'signin', 'signup', 'onboarding-profile', 'suspended', 'account-deleted'],
  ...['(public)', 'privacy-policy', 'desabonnement', 'dev-components'],
  ...['otp', 'email-reverify', 'device-reverify', 'auth-callback'],
  ...['forgot-password', 'account-recovery'],
]);

/** What the links that people share begin with. */
const SHARED = new Set(['page', 'boutique', 'produit']);

/**
 * The route for an address from outside. Route groups are not part of an address, so "/page/…" and
 * "/produit/…" match two screens: visitors get the public one, signed-in people their own. A shop's shared
 * link leads those to its Page. For a screen that needs a session, visitors get the sign-in screen with a
 * return path, because the router would drop the address.
 */
export function settleAddress(address: string, signedIn: boolean): string {
  const [path = '', ...query] = address.split('?');
  const segments = path.split('/').filter(Boolean);
  const [area, value] = segments;
  // The sign-in service's word on a visit to Google that it no longer remembers.
  if (!area && query.join('?').includes('error_code=')) return `/auth-callback?${query.join('?')}`;
  // The start page's own code is for strangers.
  if (!area) return signedIn ? ['/(app)/(feed)', ...query].join('?') : address;
  const signIn = `/(auth)/signin?returnTo=${encodeURIComponent(address)}`;
  if (segments.length === 2 && SHARED.has(area)) {
    // Visitors see a Page by its handle; its id stands in the addresses of those who are signed in.
    if (!signedIn && area !== 'produit' && isId(value)) return signIn;
    const route = signedIn ? `(app)/${area === 'boutique' ? 'page' : area}` : `(public)/${area}`;
    return [`/${route}/${value}`, ...query].join('?');
  }
  if (signedIn || OPEN.has(area)) return address;
  return signIn;
}
