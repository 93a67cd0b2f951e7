import { z } from 'zod';
import { NO_USAGE } from '../_shared/ai/model.ts';
import { endpoint } from '../_shared/endpoint.ts';
import type { Env } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';

/** What the functions have no secrets for. */
const missingSecrets = ({ ai, aggregator, identity, mail, unsubscribeSecret, webOrigin }: Env) =>
  [
    !ai.openai && !ai.gemini && 'OPENAI_API_KEY or GEMINI_API_KEY: no scans and no assistant',
    ai.gemini?.costUsd('', NO_USAGE) === null &&
      'GEMINI_PRICE: what Gemini answers counts in no daily cost cap',
    !aggregator && 'SASPAY_URL, SASPAY_API_KEY, SASPAY_CALLBACK_SECRET: no Mobile Money',
    !identity && 'DIDIT_API_KEY, DIDIT_WORKFLOW_ID, DIDIT_WEBHOOK_SECRET: no identity checks',
    !mail && 'MAIL_URL, MAIL_API_KEY, MAIL_FROM: no e-mails but those with codes',
    !unsubscribeSecret && 'UNSUBSCRIBE_SECRET: no e-mails but those with codes',
    !webOrigin &&
      'WEB_ORIGIN: no e-mails but those with codes, and links from outside lead nowhere',
  ].filter((lack) => lack !== false);

async function hashOf(key: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(key));
  return [...new Uint8Array(hash)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * All that a deployment still lacks. The authentication service tells nobody which hooks it calls, so
 * somebody signs in with a wrong password, which one hook counts, and signs up with an address that the
 * other refuses.
 */
export const handler = endpoint(z.object({}), async (_, { caller, service, env }) => {
  const password = `${crypto.randomUUID()}aA1`;
  const email = `check-${crypto.randomUUID()}@example.com`;
  const tried = await caller.auth.admin.createUser({ email, password, email_confirm: true });
  if (tried.error) throw new Refusal('this takes a secret key', 403);
  try {
    // Signed in with a key of ours, which spares the bot check.
    await service.auth.signInWithPassword({ email, password: `${password}-wrong` });
    const lacks = unwrap(
      await caller.rpc('list_missing_setup', {
        p_tried: tried.data.user.id,
        p_url: env.url,
        p_key_hashes: await Promise.all(env.serviceKeys.map(hashOf)),
      }),
    );
    const refused = await caller.auth.signUp({ email: email.replace('@', '+@'), password });
    if (refused.data.user) await service.auth.admin.deleteUser(refused.data.user.id);
    if (!refused.error?.message.includes('ERR-SIGNUP-006')) {
      lacks.push('the hook hook_before_user_created: throw-away and banned addresses sign up');
    }
    return { lacks: [...lacks, ...missingSecrets(env)] };
  } finally {
    await service.auth.admin.deleteUser(tried.data.user.id);
  }
});
