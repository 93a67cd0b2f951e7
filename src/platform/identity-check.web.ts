import { openSignInPage } from './sign-in-page';

/** Leaves the app for the page of the identity service, which leads back to the app and names the check there. */
export async function openIdentityCheck(
  _clientToken: string,
  page: string | null,
  _language: 'fr' | 'en',
): Promise<string | null> {
  if (!page) throw new Error('The identity service has named no page');
  await openSignInPage(page, '');
  return null;
}
