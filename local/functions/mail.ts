import type { MailService } from '../../supabase/functions/_shared/mail/service.ts';
import type { Backend } from '../backend.ts';

/** Stands in for the mail service: letters land in the outbox. */
export const localMail = ({ outbox }: Backend): MailService => ({
  async send({ to, subject, text }) {
    outbox.send({ kind: 'email', to, subject, body: text });
  },
});
