import { isSigned, sign } from './signature.ts';

// So that the signature is good for nothing else that is signed with this secret.
const purpose = (accountId: string) => `email-announcements:${accountId}`;

/** The link at the end of an announcement e-mail, by which its reader ends them without signing in. */
export async function unsubscribeLink(webOrigin: string, accountId: string, secret: string) {
  const t = await sign(purpose(accountId), secret);
  return `${webOrigin}/desabonnement?${new URLSearchParams({ u: accountId, t })}`;
}

export const isUnsubscribeToken = (accountId: string, t: string, secret: string) =>
  isSigned(purpose(accountId), t, secret);
