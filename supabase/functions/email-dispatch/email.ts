/*
 * Turns a queued row into the letter that the mail service sends, once as plain text and once as
 * HTML. `emailOf` picks the language, settles the subject and, when given a link, adds to both
 * forms why the reader gets this and how to stop it.
 */
import en from '../../../src/i18n/en/notifications.ts';
import fr from '../../../src/i18n/fr/notifications.ts';
import { languageOf } from '../../../src/i18n/languages.ts';
import type { Email } from '../_shared/mail/service.ts';

export interface QueuedEmail {
  id: string;
  account_id: string;
  address: string;
  language: string;
  subject: string | null;
  body: string;
  /** Of a message to many, whose subject is that of its notification. */
  broadcast_type: 'ADMIN_INFO' | 'ADMIN_REMINDER' | null;
}

const FOOTERS = {
  fr: {
    why: (brandName: string) => `Tu reçois cet e-mail parce que tu as un compte ${brandName}.`,
    unsubscribe: 'Ne plus recevoir ces e-mails',
  },
  en: {
    why: (brandName: string) => `You get this email because you have a ${brandName} account.`,
    unsubscribe: 'Stop receiving these emails',
  },
};

/**
 * Writes each special character as its number: '<' becomes `&#60;`. Quotes are included because
 * the link stands inside an attribute. One pass does it all, so the new ampersands are not escaped
 * again.
 */
const escapeHtml = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.codePointAt(0)};`);

/** The letter as its reader gets it. Texts are plain, so whatever looks like HTML in them is shown as typed. */
export function emailOf(email: QueuedEmail, brandName: string, link?: string | null): Email {
  const language = languageOf(email.language);
  const texts = { en, fr }[language];
  // The row's own subject wins. Without one, the title of its kind of notification is used, and
  // that of 'ADMIN_INFO' when it has no kind either.
  const subject =
    email.subject ??
    texts.types[email.broadcast_type ?? 'ADMIN_INFO'].replace('{{brandName}}', brandName);
  const why = FOOTERS[language].why(brandName);
  const { unsubscribe } = FOOTERS[language];
  // No link, no footer: the reason for the e-mail appears only together with the way out.
  const footer = link
    ? `<p style="color:#666;font-size:13px">${escapeHtml(why)} <a href="${escapeHtml(link)}">${escapeHtml(unsubscribe)}</a></p>`
    : '';
  return {
    id: email.id,
    to: email.address,
    subject,
    text: link ? `${email.body}\n\n—\n${why}\n${unsubscribe} : ${link}` : email.body,
    html: `<!doctype html><html lang="${language}"><meta charset="utf-8">
<body style="margin:0 auto;max-width:560px;padding:24px;font:16px/1.5 sans-serif">
<p style="font-weight:bold">${escapeHtml(brandName)}</p>
<p style="white-space:pre-line">${escapeHtml(email.body)}</p>
${footer}</body></html>`,
    ...(link && { unsubscribeLink: link }),
  };
}
