/*
 * Signs a person in by e-mail or phone and password. The account is read, the password checked,
 * the hook asked and the session opened in separate database runs, so the slow hashing holds no
 * transaction open.
 */
import { readAddress } from './addresses.ts';
import { type Call, text } from './call.ts';
import { AuthError } from './errors.ts';
import { runHook } from './hooks.ts';
import { passwordMatches } from './passwords.ts';
import { openSession } from './sessions.ts';
import { findUser, requireNotBanned } from './users.ts';

export async function signInWithPassword(call: Call) {
  const { key, value } = readAddress(call);
  const { db } = call.backend;
  const known = await db.run(null, (tx) => findUser(tx, key, value));
  // An unknown address and an account without a password both pass null, and still cost a full
  // derivation.
  const valid = await passwordMatches(text(call, 'password'), known?.encrypted_password ?? null);
  const refused = new AuthError(400, 'invalid_credentials', 'Invalid login credentials');
  if (!known) throw refused;
  requireNotBanned(known, call.at);
  // The hook hears of wrong passwords too, so the result is acted on only after its verdict.
  const verdict = await db.run(null, (tx) =>
    runHook(tx, 'hook_password_verification_attempt', { user_id: known.id, valid }),
  );
  if (verdict?.decision === 'reject') {
    throw new AuthError(403, 'invalid_credentials', String(verdict.message || refused.message));
  }
  if (!valid) throw refused;
  // Reached only with the right password, so a guesser does not learn that the address is
  // unconfirmed.
  if (!known[`${key}_confirmed_at`]) {
    const name = key === 'email' ? 'Email' : 'Phone';
    throw new AuthError(400, `${key}_not_confirmed`, `${name} not confirmed`);
  }
  return db.run(null, async (tx) => {
    const user = await findUser(tx, 'id', known.id);
    // The password may have been changed while this one was being checked.
    if (user?.encrypted_password !== known.encrypted_password) throw refused;
    return openSession(tx, call, user!, 'password');
  });
}
