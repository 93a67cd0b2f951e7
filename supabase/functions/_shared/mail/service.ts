export interface Email {
  /** The same for every try, by which a mail service knows a repeated one. */
  id: string;
  to: string;
  subject: string;
  text: string;
  html: string;
  /** Where its reader ends such e-mails. */
  unsubscribeLink?: string;
}

/** Brings e-mails to people, one at a time. Whatever it throws, the e-mail is worth another try. */
export interface MailService {
  send(email: Email): Promise<void>;
}
