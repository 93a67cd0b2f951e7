import { z } from 'zod';
import { type Call, endpoint } from '../_shared/endpoint.ts';
import type { Env } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';

/** What the functions have no secrets for. */
const missingSecrets = ({ ai, aggregator, identity, mail, unsubscribeSecret, webOrigin }: Env) =>
  [
    !ai.openai && !ai.gemini && 'OPENAI_API_KEY or GEMINI_API_KEY: no scans and no assistant',
    !aggregator && 'SASPAY_URL, SASPAY_API_KEY, SASPAY_CALLBACK_SECRET: no Mobile Money',
    !identity && 'DIDIT_API_KEY, DIDIT_WORKFLOW_ID, DIDIT_WEBHOOK_SECRET: no identity checks',
    !mail && 'MAIL_URL, MAIL_API_KEY, MAIL_FROM: no e-mails but those with codes',
    !webOrigin && 'WEB_ORIGIN: no e-mails but those with codes',
    !mail && 'MAIL_URL, MAIL_API_KEY, MAIL_FROM: no e-mails from the team',
    !webOrigin && 'WEB_ORIGIN: links from outside lead nowhere',
    !unsubscribeSecret && 'UNSUBSCRIBE_SECRET: no e-mails but those with codes',
  ].filter((lack) => lack !== false);

/** Asks the authentication service, with the service key: that spares the bot check. */
async function ask({ env }: Call, path: string, body: object): Promise<Record<string, unknown>> {
  const response = await fetch(`${env.url}/auth/v1/${path}`, {
    method: 'POST',
    headers: {
      apikey: env.serviceKey,
      authorization: `Bearer ${env.serviceKey}`,
      'content-type': 'application/json',
    },
    body: JSON.stringify(body),
  });
  return response.json();
}

/**
 * All that a deployment still lacks. The authentication service tells nobody which hooks it calls, so
 * somebody signs in with a wrong password, which one hook counts, and signs up with an address that the
 * other refuses.
 */
export const handler = endpoint(z.object({}), async (_, call) => {
  const { caller, service, env } = call;
  const password = `${crypto.randomUUID()}aA1`;
  const email = `check-${crypto.randomUUID()}@example.com`;
  const tried = await caller.auth.admin.createUser({ email, password, email_confirm: true });
  if (tried.error) throw new Refusal('this takes the service key', 403);
  try {
    await ask(call, 'token?grant_type=password', { email, password: `${password}-wrong` });
    const lacks = unwrap(await caller.rpc('list_missing_setup', { p_tried: tried.data.user.id }));
    const { id, ...refusal } = await ask(call, 'signup', {
      email: email.replace('@', '+@'),
      password,
    });
    if (typeof id === 'string') await service.auth.admin.deleteUser(id);
    if (!JSON.stringify(refusal).includes('ERR-SIGNUP-006')) {
      lacks.push('the hook hook_before_user_created: throw-away and banned addresses sign up');
    }
    return { lacks: [...lacks, ...missingSecrets(env)] };
  } finally {
    await service.auth.admin.deleteUser(tried.data.user.id);
  }
});
