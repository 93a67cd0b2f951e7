import { createHmac, randomInt } from 'node:crypto';
import type { Tx } from '../db.ts';
import { type Call, secondsAfter } from './call.ts';
import { AuthError } from './errors.ts';
import { type CodeType, sendMessage } from './messages.ts';
import { changeUser, type UserRow } from './users.ts';

const MOST_WRONG_TRIES = 5;
/** How long a code then rests. It stays good: anybody can type wrong codes for somebody's address. */
const REST_SECONDS = 60;

const SENT_AT = {
  confirmation_token: 'confirmation_sent_at',
  reauthentication_token: 'reauthentication_sent_at',
  recovery_token: 'recovery_sent_at',
  email_change_token_new: 'email_change_sent_at',
  email_change_token_current: 'email_change_sent_at',
  phone_change_token: 'phone_change_sent_at',
} as const satisfies Record<CodeType, keyof UserRow>;

/** Keyed, because six digits alone are soon guessed from a plain hash. */
const hashCode = (call: Call, to: string, code: string) =>
  createHmac('sha256', call.backend.jwtSecret).update(`one-time code ${to} ${code}`).digest('hex');

/** Refuses a further code so soon after the last one to the same person. */
export function requirePause(call: Call, user: UserRow, type: CodeType, to: string): void {
  const last = user[SENT_AT[type]];
  if (!last) return;
  const next = secondsAfter(last, call.settings.secondsBetweenCodes);
  const seconds = Math.ceil((next.getTime() - call.at.getTime()) / 1000);
  if (seconds > 0) {
    throw new AuthError(
      429,
      to.includes('@') ? 'over_email_send_rate_limit' : 'over_sms_send_rate_limit',
      `For security purposes, you can only request this after ${seconds} seconds.`,
    );
  }
}

/** Makes a code, which replaces an earlier one of its kind, and sends it. */
export async function sendCode(tx: Tx, call: Call, user: UserRow, type: CodeType, to: string) {
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  await tx.query(
    `insert into auth.one_time_tokens
       (user_id, token_type, token_hash, relates_to, created_at, updated_at)
     values ($1, $2, $3, $4, $5, $5)
     on conflict (user_id, token_type) do update
       set token_hash = $3, relates_to = $4, attempts = 0, created_at = $5, updated_at = $5`,
    [user.id, type, hashCode(call, to, code), to, call.at],
  );
  await changeUser(tx, user.id, { [SENT_AT[type]]: call.at }, call.at);
  sendMessage(call, type, to, code);
}

/**
 * Uses up a code and tells whose it was and what for, or null. A wrong one counts against those it
 * might have been, so the caller must let the transaction commit.
 */
export async function redeemCode(
  tx: Tx,
  call: Call,
  types: CodeType[],
  to: string,
  code: string,
): Promise<{ userId: string; type: CodeType } | null> {
  const scope = 'token_type = any($1::auth.one_time_token_type[]) and relates_to = $2';
  const oldest = secondsAfter(call.at, -call.settings.codeSeconds);
  const rested = secondsAfter(call.at, -REST_SECONDS);
  const { rows } = await tx.query<{ userId: string; type: CodeType }>(
    `delete from auth.one_time_tokens where ${scope} and token_hash = $3 and created_at > $4
       and (attempts < $5 or updated_at <= $6)
     returning user_id as "userId", token_type as type`,
    [types, to, hashCode(call, to, code), oldest, MOST_WRONG_TRIES, rested],
  );
  if (rows[0]) return rows[0];
  await tx.query(
    `update auth.one_time_tokens
     set attempts = case when attempts < $3 then attempts + 1 else 1 end, updated_at = $5
     where ${scope} and (attempts < $3 or updated_at <= $4)`,
    [types, to, MOST_WRONG_TRIES, rested, call.at],
  );
  return null;
}

export const dropCodes = (tx: Tx, userId: string) =>
  tx.query('delete from auth.one_time_tokens where user_id = $1', [userId]);
