import type { Tx } from '../db.ts';
import { readEmail, readPhone } from './addresses.ts';
import { type Call, record, secondsAfter, text } from './call.ts';
import { dropCodes, redeemCode, requirePause, sendCode } from './codes.ts';
import { AuthError } from './errors.ts';
import { CONFIRMS } from './one-time.ts';
import { hashPassword, passwordMatches, requireStrongPassword } from './passwords.ts';
import { endSessions, methodsOf, requireUser, type SessionRow } from './sessions.ts';
import { changeUser, describeUser, findUser, type UserRow } from './users.ts';

/** How long after a one-time code a password may be set without giving the old one. */
const CODE_PROOF_SECONDS = 20 * 60;
/** How long after signing in an account without a password may set its first. */
const FRESH_SIGN_IN_SECONDS = 24 * 3600;

export async function readAccount(call: Call) {
  return call.backend.db.run(null, async (tx) => {
    const { user } = await requireUser(tx, call);
    return describeUser(tx, user.id);
  });
}

/** Sends a code that proves, beside a password change, that its person is still there. */
export async function reauthenticate(call: Call) {
  await call.backend.db.run(null, async (tx) => {
    const { user } = await requireUser(tx, call);
    const to = user.email ?? user.phone;
    if (!to) {
      throw new AuthError(
        400,
        'validation_failed',
        'Reauthentication requires the user to have an email or a phone number',
      );
    }
    requirePause(call, user, 'reauthentication_token', to);
    await sendCode(tx, call, user, 'reauthentication_token', to);
  });
  return {};
}

export async function changeAccount(call: Call) {
  const email = text(call, 'email') && readEmail(text(call, 'email'));
  const phone = text(call, 'phone') && readPhone(text(call, 'phone'));
  const password = text(call, 'password');
  const passwordHash = password && (await preparePassword(call, password));
  return call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireUser(tx, call);
    const newEmail = email && email !== user.email;
    const newPhone = phone && phone !== user.phone;
    if (password || newEmail || newPhone) await requireSecondFactor(tx, user, session);
    if (passwordHash) {
      const changes = { encrypted_password: passwordHash, recovery_sent_at: null };
      await changeUser(tx, user.id, changes, call.at);
      await endSessions(tx, user.id, 'others', session?.id ?? null);
      // With the codes that whoever had the old one asked for.
      await dropCodes(tx, user.id);
    }
    if (call.body.data) {
      const metadata = { ...user.raw_user_meta_data, ...record(call.body.data) };
      // A null takes a value away, as hosted.
      const kept = Object.entries(metadata).filter(([, value]) => value !== null);
      await changeUser(tx, user.id, { raw_user_meta_data: Object.fromEntries(kept) }, call.at);
    }
    if (newEmail) await beginEmailChange(tx, call, user, email);
    if (newPhone) await beginPhoneChange(tx, call, user, phone);
    return describeUser(tx, user.id);
  });
}

async function requireSecondFactor(tx: Tx, user: UserRow, session: SessionRow | null) {
  if (session?.aal === 'aal2') return;
  const { rows } = await tx.query(
    `select from auth.mfa_factors where user_id = $1 and status = 'verified'`,
    [user.id],
  );
  if (rows.length > 0) {
    const message = 'AAL2 session is required to update email or password when MFA is enabled.';
    throw new AuthError(401, 'insufficient_aal', message);
  }
}

/** Checks that the caller may set this password, and hashes it outside any transaction. */
async function preparePassword(call: Call, password: string): Promise<string> {
  const { user, provedByCode, signedInLately } = await call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireUser(tx, call);
    await requireSecondFactor(tx, user, session);
    const codeAt = (session && (await methodsOf(tx, session.id)))?.find(
      ({ method }) => method === 'otp',
    )?.timestamp;
    const since = (seconds: number) => secondsAfter(call.at, -seconds);
    return {
      user,
      provedByCode: codeAt !== undefined && new Date(codeAt * 1000) > since(CODE_PROOF_SECONDS),
      signedInLately: session !== null && session.created_at > since(FRESH_SIGN_IN_SECONDS),
    };
  });
  requireStrongPassword(password);
  const old = user.encrypted_password;
  if (!provedByCode && !(await provesNonce(call, user))) {
    if (old) await requireCurrentPassword(call, old);
    else if (!signedInLately) {
      throw new AuthError(
        400,
        'reauthentication_needed',
        'Current password required: password update requires reauthentication',
      );
    }
  }
  if (old && (await passwordMatches(password, old))) {
    const message = 'New password should be different from the old password.';
    throw new AuthError(422, 'same_password', message);
  }
  return hashPassword(password);
}

async function requireCurrentPassword(call: Call, stored: string): Promise<void> {
  const given = text(call, 'current_password');
  if (given && (await passwordMatches(given, stored))) return;
  const code = given ? 'current_password_invalid' : 'current_password_required';
  throw new AuthError(400, code, 'Current password required when setting new password.');
}

async function provesNonce(call: Call, user: UserRow): Promise<boolean> {
  const nonce = text(call, 'nonce');
  if (!nonce) return false;
  const to = (user.email ?? user.phone)!;
  const proved = await call.backend.db.run(null, (tx) =>
    redeemCode(tx, call, ['reauthentication_token'], to, nonce),
  );
  if (proved?.userId !== user.id) {
    throw new AuthError(422, 'reauthentication_not_valid', 'Nonce has expired or is invalid');
  }
  return true;
}

async function beginEmailChange(tx: Tx, call: Call, user: UserRow, email: string) {
  if (await findUser(tx, 'email', email)) {
    const message = 'A user with this email address has already been registered';
    throw new AuthError(422, 'email_exists', message);
  }
  requirePause(call, user, 'email_change_token_new', email);
  const bothSides = call.settings.secureEmailChange && user.email;
  const changes = {
    email_change: email,
    email_change_confirm_status: bothSides ? 0 : CONFIRMS.email_change_token_current,
  };
  try {
    await changeUser(tx, user.id, changes, call.at);
  } catch (error) {
    // What a trigger on the table says is not told to the client, hosted or here.
    console.error('auth: changing an address failed:', (error as Error).message);
    throw new AuthError(500, 'unexpected_failure', 'Error sending email change email');
  }
  await sendCode(tx, call, user, 'email_change_token_new', email);
  if (bothSides) {
    await sendCode(tx, call, user, 'email_change_token_current', user.email!);
  }
}

async function beginPhoneChange(tx: Tx, call: Call, user: UserRow, phone: string) {
  if (await findUser(tx, 'phone', phone)) {
    const message = 'A user with this phone number has already been registered';
    throw new AuthError(422, 'phone_exists', message);
  }
  requirePause(call, user, 'phone_change_token', phone);
  await changeUser(tx, user.id, { phone_change: phone }, call.at);
  await sendCode(tx, call, user, 'phone_change_token', phone);
}
