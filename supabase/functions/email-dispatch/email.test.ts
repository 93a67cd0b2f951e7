/*
 * Checks `emailOf` twice: on a message to many with a way out, and on one to a single account
 * without. Between them they cover the escaping, the choice of subject and the footer.
 */
import { expect, it } from 'vitest';
import { emailOf } from './email.ts';

it('shows a text as it was typed, and ends a message to many with the way out', () => {
  const queued = {
    ...{ id: 'e1', account_id: 'a1', address: 'ana@example.com', language: 'en' },
    ...{
      subject: null,
      body: '<img src=x onerror="a()"> & more',
      broadcast_type: 'ADMIN_INFO' as const,
    },
  };
  const email = emailOf(queued, 'Orvelle', 'https://x/desabonnement?u=a&t=b');
  expect(email.subject).toBe('The Orvelle team has a message for you');
  expect(email.html).toContain('&#60;img src=x onerror=&#34;a()&#34;&#62; &#38; more');
  // In HTML the link's ampersand is escaped, too; the plain text keeps the link as it is.
  expect(email.html).toContain('href="https://x/desabonnement?u=a&#38;t=b"');
  expect(email.text).toMatch(/^<img .*\n.*Stop receiving these emails : https:/s);
  // Without a link the text is the bare body, with no footer.
  const own = emailOf({ ...queued, subject: 'Yours', broadcast_type: null }, 'Orvelle');
  expect([own.subject, own.text]).toEqual(['Yours', queued.body]);
});
