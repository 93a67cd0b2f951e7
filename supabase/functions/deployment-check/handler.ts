/*
 * Lists what a deployment still lacks, one line of text for each gap. The handler makes a passing
 * account, sets off both sign-in hooks, and gathers the findings of the database, the sign-up, the
 * rates table and the environment. The wrong password has to come before `list_missing_setup`,
 * which is given the id of the account that tried it. The account is deleted at the end, even
 * after an error.
 */
import { z } from 'zod';
import { NO_USAGE } from '../_shared/ai/model.ts';
import { endpoint } from '../_shared/endpoint.ts';
import type { Env } from '../_shared/env.ts';
import { Refusal, unwrap } from '../_shared/errors.ts';

/** What becomes of it without these secrets. */
const NEEDED: [names: string[], without: string][] = [
  [['SASPAY_URL', 'SASPAY_API_KEY', 'SASPAY_CALLBACK_SECRET'], 'no Mobile Money'],
  [['DIDIT_API_KEY', 'DIDIT_WORKFLOW_ID', 'DIDIT_WEBHOOK_SECRET'], 'no identity checks'],
  [
    ['MAIL_URL', 'MAIL_API_KEY', 'MAIL_FROM', 'UNSUBSCRIBE_SECRET'],
    'no e-mails but those with codes',
  ],
  [['WEB_ORIGIN'], 'no e-mails but those with codes, and the identity check leads nowhere'],
];

/**
 * True of `MAIL_URL` and `WEB_ORIGIN`, not of `MAIL_FROM`.
 */
const isAddress = (name: string) => /_(URL|ORIGIN)$/.test(name);

/**
 * A secret is missing when it is empty, or when it is an address without https. Only the missing
 * names of a group are listed: without `SASPAY_API_KEY` alone, the line is "SASPAY_API_KEY: no
 * Mobile Money".
 */
function missingSecrets({ ai, setting = () => undefined }: Env): string[] {
  const lacks = NEEDED.flatMap(([names, without]) => {
    const missing = names.filter((name) => {
      const value = setting(name);
      return !value || (isAddress(name) && !value.startsWith('https://'));
    });
    const named = missing.map((name) => (isAddress(name) ? `${name} (https://…)` : name));
    return named.length > 0 ? [`${named.join(', ')}: ${without}`] : [];
  });
  // One of the two is enough. The price matters only where Gemini is set up: without it, the
  // comparison is of undefined with null and adds nothing.
  if (!ai.openai && !ai.gemini) {
    lacks.push('OPENAI_API_KEY or GEMINI_API_KEY: no scans and no assistant');
  } else if (ai.gemini?.costUsd('', NO_USAGE) === null) {
    lacks.push('GEMINI_PRICE ("0.3 2.5"): what Gemini answers counts in no daily cost cap');
  }
  return lacks;
}

/**
 * Writes the hash as 64 lower-case hex digits; the padding keeps a byte such as 10 at two, "0a".
 * The database thus gets hashes and not the keys.
 */
async function hashOf(key: string): Promise<string> {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(key));
  return [...new Uint8Array(hash)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * All that a deployment still lacks. The authentication service tells nobody which hooks it calls, so
 * somebody signs in with a wrong password, which one hook counts, and signs up with an address that the
 * other refuses. The caller's secret key spares both the bot check.
 */
export const handler = endpoint(z.object({}), async (_, { caller, service, env }) => {
  // The ending ensures a small letter, a capital and a digit, whatever the UUID holds.
  const password = `${crypto.randomUUID()}aA1`;
  const email = `check-${crypto.randomUUID()}@example.com`;
  const tried = await caller.auth.admin.createUser({ email, password, email_confirm: true });
  // Stands before the `try`, as there is no account to delete yet.
  if (tried.error) throw new Refusal('this takes a secret key', 403);
  try {
    await caller.auth.signInWithPassword({ email, password: `${password}-wrong` });
    const lacks = unwrap(
      await caller.rpc('list_missing_setup', {
        p_tried: tried.data.user.id,
        p_url: env.url,
        p_key_hashes: await Promise.all(env.serviceKeys.map(hashOf)),
      }),
    );
    // The plus sign makes this another address than that of the account above, so a refusal cannot
    // come from its being taken.
    const refused = await caller.auth.signUp({ email: email.replace('@', '+@'), password });
    // Without the hook a second account may now exist, and the `finally` below deletes only the
    // first.
    if (refused.data.user) await caller.auth.admin.deleteUser(refused.data.user.id);
    if (!refused.error?.message.includes('ERR-SIGNUP-006')) {
      lacks.push('the hook hook_before_user_created: throw-away and banned addresses sign up');
    }
    // Also a trial of the service's own key: an error in reading this row is reported as a key
    // that is not in force.
    const rates = await service.from('payment_rate_sync_state').select().single();
    if (rates.error) {
      lacks.push('a secret key in force for the functions: deploy them again');
    } else if (env.aggregator && rates.data.last_status === 'FAILED') {
      lacks.push(`the Mobile Money operators, which did not come: ${rates.data.last_error}`);
    }
    return { lacks: [...lacks, ...missingSecrets(env)] };
  } finally {
    await caller.auth.admin.deleteUser(tried.data.user.id);
  }
});
