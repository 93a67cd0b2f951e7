/*
 * Runs the mail sender against a stubbed `fetch` that records each request and answers with a
 * status the test can change midway.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { httpMail } from './http.ts';

afterEach(() => vi.unstubAllGlobals());

const EMAIL = {
  id: 'e1',
  to: 'ana@example.com',
  subject: 'Sujet',
  text: 'Texte',
  html: '<p>Texte',
};

it('hands an e-mail over once, however often it is tried, and says when it was not taken', async () => {
  const settings: Record<string, string> = {
    MAIL_URL: 'https://mail.example/emails',
    MAIL_API_KEY: 'key',
    MAIL_FROM: 'Orvelle <bonjour@orvelle.example>',
  };
  const requests: Request[] = [];
  let status = 200;
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => {
    // Built as a real `Request`, so that its headers and JSON body can be read back below.
    requests.push(new Request(url, options));
    return new Response('{}', { status });
  });
  const mail = httpMail((name) => settings[name])!;
  await mail.send({ ...EMAIL, unsubscribeLink: 'https://x/desabonnement' });
  expect(requests[0]!.headers.get('idempotency-key')).toBe('e1');
  expect(await requests[0]!.json()).toMatchObject({
    from: settings.MAIL_FROM,
    to: ['ana@example.com'],
    headers: { 'List-Unsubscribe': '<https://x/desabonnement>' },
  });
  // The stub reads `status` at each call, so the same `mail` now meets a 503, whose number must
  // turn up in the error.
  status = 503;
  await expect(mail.send(EMAIL)).rejects.toThrow('503');
  expect(httpMail(() => undefined)).toBeUndefined();
});
