import { isId } from './ids';

/** First segments that anybody may open. */
const OPEN = new Set([
  ...['(auth)', 'signin', 'signup', 'onboarding-profile', 'suspended', 'account-deleted'],
  ...['(public)', 'privacy-policy', 'desabonnement', 'boutique', 'dev-components'],
  ...['otp', 'email-reverify', 'device-reverify', 'auth-callback'],
  ...['forgot-password', 'account-recovery'],
]);

/**
 * The route that an address from outside means. Groups are no part of an address, so some name two
 * screens: a Page or product is shown to visitors by its public screen and to signed-in people by
 * their own, which knows Pages by id and not by handle. What is closed to visitors becomes the
 * sign-in screen that leads back to it: the router forgets an address that it may not open.
 */
export function settleAddress(address: string, signedIn: boolean): string {
  const [path = '', ...query] = address.split('?');
  const segments = path.split('/').filter(Boolean);
  const [area, value] = segments;
  if (!area) return address;
  if (segments.length === 2 && (area === 'page' || area === 'produit')) {
    const group = signedIn && isId(value) ? '(app)' : '(public)';
    return [`/${group}/${area}/${value}`, ...query].join('?');
  }
  if (signedIn || OPEN.has(area)) return address;
  return `/(auth)/signin?returnTo=${encodeURIComponent(address)}`;
}
