/*
 * Registers an address with a password and sends a code to confirm it. Input is checked and the
 * password hashed before the transaction, which then either creates the account, sends another
 * code to an unconfirmed one, or answers for a confirmed one without writing anything.
 */
import { readAddress } from './addresses.ts';
import { type Call, record, text } from './call.ts';
import { requirePause, sendCode } from './codes.ts';
import { AuthError } from './errors.ts';
import { hashPassword, requireStrongPassword } from './passwords.ts';
import { createUser, describeUser, findUser, publicFields } from './users.ts';

/** Makes an account that a code must confirm. A taken address gets the same reply, and no code. */
export async function signUp(call: Call) {
  const { key, value } = readAddress(call);
  const password = text(call, 'password');
  if (!password) {
    throw new AuthError(400, 'validation_failed', 'Signup requires a valid password');
  }
  requireStrongPassword(password);
  // Hashing comes before the lookup, so a taken address costs this time as well.
  const passwordHash = await hashPassword(password);
  const metadata = record(call.body.data);
  return call.backend.db.run(null, async (tx) => {
    let user = await findUser(tx, key, value);
    if (user?.[`${key}_confirmed_at`]) return lookalike(call, key, value, metadata);
    // Only an existing unconfirmed account can have been sent a code earlier, so a new one skips
    // the pause.
    if (user) requirePause(call, user, 'confirmation_token', value);
    // An unconfirmed account keeps its first password: who asks now has not shown to be its owner.
    user ??= await createUser(tx, call, { [key]: value, passwordHash, provider: key, metadata });
    await sendCode(tx, call, user, 'confirmation_token', value);
    return describeUser(tx, user.id);
  });
}

/**
 * Builds the reply from a random id and the caller's own input; nothing of the real account enters
 * it.
 */
function lookalike(
  call: Call,
  key: 'email' | 'phone',
  value: string,
  metadata: Record<string, unknown>,
) {
  // Going through publicFields gives the same field names and blanks as a real user. The computed
  // key stands last so that it replaces the null email or phone above it.
  const fields = publicFields({
    id: crypto.randomUUID(),
    aud: 'authenticated',
    role: '',
    email: null,
    encrypted_password: null,
    email_confirmed_at: null,
    confirmation_sent_at: call.at,
    recovery_sent_at: null,
    email_change: null,
    email_change_sent_at: null,
    email_change_confirm_status: 0,
    phone: null,
    phone_confirmed_at: null,
    phone_change: null,
    phone_change_sent_at: null,
    reauthentication_sent_at: null,
    confirmed_at: null,
    last_sign_in_at: null,
    raw_app_meta_data: { provider: key, providers: [key] },
    raw_user_meta_data: metadata,
    banned_until: null,
    is_anonymous: false,
    created_at: call.at,
    updated_at: call.at,
    [key]: value,
  });
  return { ...fields, identities: [] };
}
