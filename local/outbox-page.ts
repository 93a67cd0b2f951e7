/*
 * Renders the outbox as one HTML page: stored messages become articles, and so do verified
 * authenticator factors, each with its code of the moment. Both lists are built anew per request,
 * from memory and from the database, and the page reloads itself every five seconds, so a new
 * message or code appears without a script.
 */
import { totpCode } from './auth/totp.ts';
import type { Service } from './backend.ts';
import type { SentMessage } from './outbox.ts';

/**
 * One pass replaces the ampersand along with the rest, so the references it writes aren't escaped
 * again: a < becomes &#60;.
 */
const escapeHtml = (text: string) =>
  text.replace(/[&<>"]/g, (character) => `&#${character.codePointAt(0)};`);

/**
 * Characters 11 to 18 of an ISO timestamp are the time of day in UTC, such as 09:30:15.
 */
const entry = ({ kind, to, subject, body, code, sentAt }: SentMessage) => `
  <article>
    <header><b>${escapeHtml(subject)}</b><time>${sentAt.slice(11, 19)}</time></header>
    <small>${kind} → ${escapeHtml(to)}</small>
    ${code ? `<output>${escapeHtml(code)}</output>` : ''}
    <p>${escapeHtml(body)}</p>
  </article>`;

/**
 * What the system has sent, newest first: on one machine this is everybody's letterbox. And what the
 * authenticator apps of those who have one show right now.
 */
export const outboxPage: Service = async (_request, { db, now, outbox, url }) => {
  // toReversed copies: the outbox itself must stay oldest first, since it drops from the front and
  // searches from the back.
  const messages = outbox.messages.toReversed().map(entry).join('');
  const { rows } = await db.query<{ email: string; secret: string }>(
    `select u.email, f.secret from auth.mfa_factors f join auth.users u on u.id = f.user_id
     where f.status = 'verified' order by u.email`,
  );
  const authenticators = rows.map(
    ({ email, secret }) => `
  <article>
    <header><b>Application d’authentification</b></header>
    <small>${escapeHtml(email)}</small>
    <output>${totpCode(secret, now())}</output>
  </article>`,
  );
  return new Response(
    `<!doctype html><html lang="fr"><meta charset="utf-8"><meta http-equiv="refresh" content="5">
    <meta name="viewport" content="width=device-width"><title>Messages envoyés</title>
    <style>
      :root { color-scheme: light dark; font: 16px/1.5 system-ui }
      body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem }
      article { padding: 1rem 0; border-top: 1px solid #8884 }
      header { display: flex; justify-content: space-between }
      output { display: block; font: 700 2rem/1.5 ui-monospace, monospace; letter-spacing: .2em }
      p { white-space: pre-line; margin: .5rem 0 0 }
    </style>
    <h1>Messages envoyés</h1>${authenticators.join('')}${messages || '<p>Rien n’a encore été envoyé.</p>'}</html>`,
    {
      headers: {
        'content-type': 'text/html; charset=utf-8',
        // The codes in it are no other site's to read.
        'access-control-allow-origin': url,
      },
    },
  );
};
