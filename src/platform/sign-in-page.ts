import { createURL } from 'expo-linking';
import { openAuthSessionAsync } from 'expo-web-browser';

/** Whether another site's page can lead back into the app by its own link. */
export const opensAppLinks = true;

export const callbackAddress = () => createURL('auth-callback');

/** Shows a sign-in page over the app; the address it ended at, or null when it was closed. */
export async function openSignInPage(page: string, returnAddress: string): Promise<string | null> {
  const result = await openAuthSessionAsync(page, returnAddress);
  return result.type === 'success' ? result.url : null;
}
