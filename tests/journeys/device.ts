/*
 * Builds the session that a sign-in would leave from a person's token and writes it into the
 * page's localStorage, so a journey can start signed in.
 */
import type { Page } from 'playwright-core';
import type { Person } from '../person.ts';

/** What a sign-in answers. */
export function sessionOf(person: Person) {
  const claims = JSON.parse(Buffer.from(person.token.split('.')[1]!, 'base64url').toString());
  return {
    access_token: person.token,
    refresh_token: 'none',
    token_type: 'bearer',
    expires_in: 3600,
    expires_at: claims.exp,
    user: { id: person.id, email: claims.email, aud: 'authenticated', app_metadata: {} },
  };
}

/** Puts a person's session on the device, as a sign-in leaves it. */
export async function rememberSession(page: Page, person: Person, address = '/'): Promise<void> {
  // localStorage belongs to an origin, so the page must be on the site before the write.
  await page.goto('/privacy-policy');
  await page.evaluate(
    (text) => {
      const host = location.hostname.split('.')[0];
      localStorage.setItem(`sb-${host}-auth-token`, text);
    },
    JSON.stringify(sessionOf(person)),
  );
  await page.goto(address);
}
