export const opensAppLinks = false;

export const callbackAddress = () => `${location.origin}/auth-callback`;

/**
 * Leaves the app for the sign-in page, whose reply opens the app anew. Resolves only when the person
 * comes back to this very page instead, by the browser's back button.
 */
export function openSignInPage(page: string, _returnAddress: string): Promise<string | null> {
  return new Promise((resolve) => {
    addEventListener('pageshow', () => resolve(null), { once: true });
    location.assign(page);
  });
}
