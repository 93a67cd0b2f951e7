import type { MailService } from './service.ts';

/**
 * A mail service that takes e-mails as JSON over HTTPS, as most do in this form; none while the settings
 * don't name one.
 */
export function httpMail(setting: (name: string) => string | undefined): MailService | undefined {
  const url = setting('MAIL_URL');
  const key = setting('MAIL_API_KEY');
  const from = setting('MAIL_FROM');
  if (!url || !key || !from) return undefined;
  return {
    async send({ id, to, subject, text, html, unsubscribeLink }) {
      const response = await fetch(url, {
        method: 'POST',
        headers: {
          authorization: `Bearer ${key}`,
          'content-type': 'application/json',
          'idempotency-key': id,
        },
        body: JSON.stringify({
          ...{ from, to: [to], subject, text, html },
          ...(unsubscribeLink && { headers: { 'List-Unsubscribe': `<${unsubscribeLink}>` } }),
        }),
        signal: AbortSignal.timeout(10_000),
      });
      if (!response.ok) throw new Error(`mail: ${response.status}`);
    },
  };
}
