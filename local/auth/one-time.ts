import type { Tx } from '../db.ts';
import { type Address, readAddress } from './addresses.ts';
import { type Call, record, text } from './call.ts';
import { dropCodes, redeemCode, requirePause, sendCode } from './codes.ts';
import { AuthError } from './errors.ts';
import { type CodeType, sendWarning } from './messages.ts';
import { openSession } from './sessions.ts';
import { changeUser, createUser, findUser, type UserRow } from './users.ts';

/** Sends a sign-in code, to a new account too unless the caller says otherwise. */
export async function requestCode(call: Call) {
  const { key, value } = readAddress(call);
  const mayCreate = call.body.create_user !== false;
  await call.backend.db.run(null, async (tx) => {
    let user = await findUser(tx, key, value);
    // By text message there is but one kind.
    const type =
      key === 'email' && user?.email_confirmed_at ? 'recovery_token' : 'confirmation_token';
    if (!user) {
      if (!mayCreate) throw new AuthError(422, 'otp_disabled', 'Signups not allowed for otp');
      const metadata = record(call.body.data);
      user = await createUser(tx, call, { [key]: value, provider: key, metadata });
    } else {
      requirePause(call, user, type, value);
    }
    await sendCode(tx, call, user, type, value);
  });
  return {};
}

/** Sends a recovery code. An unknown address gets the same reply, so that nobody can probe. */
export async function recover(call: Call) {
  const { value } = readAddress(call);
  await call.backend.db.run(null, async (tx) => {
    const user = await findUser(tx, 'email', value);
    if (!user) return;
    requirePause(call, user, 'recovery_token', value);
    await sendCode(tx, call, user, 'recovery_token', value);
  });
  return {};
}

export async function resend(call: Call) {
  const { key, value } = readAddress(call);
  const type = text(call, 'type');
  const signUp = type === (key === 'email' ? 'signup' : 'sms');
  const change = type === `${key}_change`;
  if (!signUp && !change) {
    throw new AuthError(
      400,
      'validation_failed',
      'Missing one of these types: signup, email_change, sms, phone_change',
    );
  }
  await call.backend.db.run(null, async (tx) => {
    const user = await findUser(tx, change ? `${key}_change` : key, value);
    // Nothing to resend looks the same from outside as a code on its way.
    if (!user || (signUp && user[`${key}_confirmed_at`])) return;
    const codeType = signUp
      ? 'confirmation_token'
      : key === 'email'
        ? 'email_change_token_new'
        : 'phone_change_token';
    requirePause(call, user, codeType, value);
    await sendCode(tx, call, user, codeType, value);
  });
  return {};
}

const ACCEPTED: Record<Address['key'], Record<string, CodeType[]>> = {
  email: {
    signup: ['confirmation_token'],
    email: ['confirmation_token', 'recovery_token'],
    magiclink: ['confirmation_token', 'recovery_token'],
    recovery: ['recovery_token'],
    email_change: ['email_change_token_new', 'email_change_token_current'],
  },
  phone: {
    sms: ['confirmation_token'],
    phone_change: ['phone_change_token'],
  },
};

/** Takes a code, does what it was asked for, and signs its person in. */
export async function verify(call: Call) {
  const address = readAddress(call);
  const types = ACCEPTED[address.key][text(call, 'type')];
  if (!types)
    throw new AuthError(400, 'validation_failed', 'Verify requires a valid verification type');
  const reply = await call.backend.db.run(null, async (tx) => {
    const code = await redeemCode(tx, call, types, address.value, text(call, 'token'));
    if (!code) return null;
    const user = (await findUser(tx, 'id', code.userId))!;
    if (!(await applyCode(tx, call, user, code.type, address.key))) return WAITING;
    return openSession(tx, call, (await findUser(tx, 'id', user.id))!, 'otp');
  });
  if (!reply) throw new AuthError(403, 'otp_expired', 'Token has expired or is invalid');
  return reply;
}

const WAITING = {
  code: 200,
  msg: 'Confirmation link accepted. Please proceed to confirm link sent to the other email',
};

/** Which side of a change of e-mail a code speaks for, as bits of what is confirmed. */
export const CONFIRMS = { email_change_token_new: 1, email_change_token_current: 2 };
const BOTH_CONFIRMED = 3;

/** Writes down what the code proved; false while the other address still has to confirm. */
async function applyCode(
  tx: Tx,
  call: Call,
  user: UserRow,
  type: CodeType,
  key: Address['key'],
): Promise<boolean> {
  if (type === 'phone_change_token') {
    const changes = { phone: user.phone_change, phone_confirmed_at: call.at, phone_change: null };
    await changeAddress(tx, call, user, changes);
    await syncIdentity(tx, call, user.id, 'phone', user.phone_change!);
    return true;
  }
  if (type === 'email_change_token_new' || type === 'email_change_token_current') {
    const confirmed = user.email_change_confirm_status | CONFIRMS[type];
    if (confirmed !== BOTH_CONFIRMED) {
      await changeUser(tx, user.id, { email_change_confirm_status: confirmed }, call.at);
      return false;
    }
    const changes = {
      email: user.email_change,
      email_confirmed_at: call.at,
      email_change: null,
    };
    await changeAddress(tx, call, user, changes);
    await syncIdentity(tx, call, user.id, 'email', user.email_change!);
    return true;
  }
  // As hosted, each text message confirms the number anew.
  if (key === 'phone' || !user.email_confirmed_at) {
    await changeUser(tx, user.id, { [`${key}_confirmed_at`]: call.at }, call.at);
    await syncIdentity(tx, call, user.id, key, user[key]!);
  }
  return true;
}

/** Codes that went to the old address die with it, and whoever reads it hears of the change. */
async function changeAddress(tx: Tx, call: Call, user: UserRow, changes: Partial<UserRow>) {
  await changeUser(tx, user.id, changes, call.at);
  await dropCodes(tx, user.id);
  if (user.email) sendWarning(call, changes.email ? 'email' : 'phone', user.email);
}

/** Keeps the identity and the metadata in step with a confirmed address. */
async function syncIdentity(
  tx: Tx,
  call: Call,
  userId: string,
  provider: Address['key'],
  value: string,
): Promise<void> {
  const facts = { [provider]: value, [`${provider}_verified`]: true };
  await tx.query(
    `insert into auth.identities (user_id, provider, provider_id, identity_data, created_at, updated_at)
     values ($1::uuid, $2, $1::uuid::text, jsonb_build_object('sub', $1::uuid) || $3::jsonb, $4, $4)
     on conflict (provider, provider_id) do update
       set identity_data = identities.identity_data || $3::jsonb, updated_at = $4`,
    [userId, provider, facts, call.at],
  );
  await tx.query(
    'update auth.users set raw_user_meta_data = raw_user_meta_data || $2::jsonb where id = $1',
    [userId, facts],
  );
}
