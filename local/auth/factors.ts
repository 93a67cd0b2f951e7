import { randomBytes } from 'node:crypto';
import { renderSVG } from 'uqr';
import type { Tx } from '../db.ts';
import { type Call, secondsAfter, text } from './call.ts';
import { AuthError } from './errors.ts';
import { requireNoError, runHook } from './hooks.ts';
import {
  addRefreshToken,
  grantTokens,
  recordMethod,
  requireUser,
  type SessionRow,
} from './sessions.ts';
import { toBase32, totpMatches } from './totp.ts';

const CHALLENGE_SECONDS = 300;
const MOST_FACTORS = 10;

interface FactorRow {
  id: string;
  user_id: string;
  status: 'verified' | 'unverified';
  friendly_name: string | null;
  secret: string;
}

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

async function factorsOf(tx: Tx, userId: string): Promise<FactorRow[]> {
  return (await tx.query<FactorRow>('select * from auth.mfa_factors where user_id = $1', [userId]))
    .rows;
}

async function requireFactor(tx: Tx, userId: string, factorId: string): Promise<FactorRow> {
  const factor = (await factorsOf(tx, userId)).find(({ id }) => id === factorId);
  if (!factor) throw new AuthError(404, 'mfa_factor_not_found', 'Factor not found');
  return factor;
}

/** A second factor belongs to a sign-in, so it takes a token that names one. */
async function requireSession(tx: Tx, call: Call) {
  const { user, session } = await requireUser(tx, call);
  if (session) return { user, session };
  const message = 'Session from session_id claim in JWT does not exist';
  throw new AuthError(403, 'session_not_found', message);
}

export async function enrollFactor(call: Call) {
  if (text(call, 'factor_type') !== 'totp') {
    throw new AuthError(400, 'validation_failed', 'factor_type needs to be totp');
  }
  const name = text(call, 'friendly_name');
  const secret = toBase32(randomBytes(20));
  return call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireSession(tx, call);
    const factors = await factorsOf(tx, user.id);
    if (name && factors.some((factor) => factor.friendly_name === name)) {
      const message = `A factor with the friendly name "${name}" for this user already exists`;
      throw new AuthError(422, 'mfa_factor_name_conflict', message);
    }
    if (factors.length >= MOST_FACTORS) {
      const message = 'Maximum number of verified factors reached, unenroll to continue';
      throw new AuthError(422, 'too_many_enrolled_mfa_factors', message);
    }
    if (session.aal !== 'aal2' && factors.some(({ status }) => status === 'verified')) {
      throw new AuthError(403, 'insufficient_aal', 'AAL2 required to enroll a new factor');
    }
    const { rows } = await tx.query<{ id: string }>(
      `insert into auth.mfa_factors
         (user_id, friendly_name, factor_type, status, secret, created_at, updated_at)
       values ($1, $2, 'totp', 'unverified', $3, $4, $4) returning id`,
      [user.id, name, secret, call.at],
    );
    const issuer = text(call, 'issuer') || new URL(call.backend.url).hostname;
    const label = encodeURIComponent(`${issuer}:${user.email ?? user.phone ?? user.id}`);
    const uri = `otpauth://totp/${label}?algorithm=SHA1&digits=6&issuer=${encodeURIComponent(issuer)}&period=30&secret=${secret}`;
    return {
      id: rows[0]!.id,
      type: 'totp',
      friendly_name: name,
      // The client makes the data address of it.
      totp: { qr_code: renderSVG(uri), secret, uri },
    };
  });
}

export async function challengeFactor(call: Call, factorId = '') {
  return call.backend.db.run(null, async (tx) => {
    const { user } = await requireSession(tx, call);
    const factor = await requireFactor(tx, user.id, factorId);
    await tx.query('update auth.mfa_factors set last_challenged_at = $2 where id = $1', [
      factor.id,
      call.at,
    ]);
    const { rows } = await tx.query<{ id: string }>(
      'insert into auth.mfa_challenges (factor_id, created_at) values ($1, $2) returning id',
      [factor.id, call.at],
    );
    const expires = secondsAfter(call.at, CHALLENGE_SECONDS);
    return { id: rows[0]!.id, type: 'totp', expires_at: Math.floor(expires.getTime() / 1000) };
  });
}

/** Raises the session to the second level when the code is right. */
export async function verifyFactor(call: Call, factorId = '') {
  const challengeId = text(call, 'challenge_id');
  // In a transaction of its own, or a refused try would not count.
  const verdict = await call.backend.db.run(null, async (tx) => {
    const { user } = await requireSession(tx, call);
    return runHook(tx, 'hook_mfa_verification_attempt', { user_id: user.id, factor_id: factorId });
  });
  requireNoError(verdict);
  const reply = await call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireSession(tx, call);
    const factor = await requireFactor(tx, user.id, factorId);
    await requireChallenge(tx, call, factor.id, challengeId);
    if (!totpMatches(factor.secret, text(call, 'code'), call.at.getTime())) return null;
    await tx.query('delete from auth.mfa_challenges where id = $1', [challengeId]);
    return raiseSession(tx, call, factor, session);
  });
  if (!reply) throw new AuthError(422, 'mfa_verification_failed', 'Invalid TOTP code entered');
  return reply;
}

async function requireChallenge(tx: Tx, call: Call, factorId: string, challengeId: string) {
  const { rows } = await tx.query<{ id: string }>(
    'select id from auth.mfa_challenges where factor_id = $1 and created_at > $2',
    [factorId, secondsAfter(call.at, -CHALLENGE_SECONDS)],
  );
  if (!rows.some(({ id }) => id === challengeId)) {
    const name = UUID.test(challengeId) ? ` ${challengeId}` : '';
    const message = `MFA challenge${name} has expired, verify against another challenge or create a new challenge.`;
    throw new AuthError(422, 'mfa_challenge_expired', message);
  }
}

async function raiseSession(tx: Tx, call: Call, factor: FactorRow, session: SessionRow) {
  await tx.query(`update auth.mfa_factors set status = 'verified', updated_at = $2 where id = $1`, [
    factor.id,
    call.at,
  ]);
  await tx.query(
    `update auth.sessions set aal = 'aal2', factor_id = $2, updated_at = $3 where id = $1`,
    [session.id, factor.id, call.at],
  );
  await recordMethod(tx, call, session.id, 'totp');
  // As hosted: sign-ins that never passed the second step end, and abandoned set-ups go.
  await tx.query(`delete from auth.sessions where user_id = $1 and aal = 'aal1'`, [factor.user_id]);
  await tx.query(`delete from auth.mfa_factors where user_id = $1 and status = 'unverified'`, [
    factor.user_id,
  ]);
  const refreshToken = await addRefreshToken(tx, call, session.id);
  return grantTokens(tx, call, factor.user_id, session.id, refreshToken);
}

export async function unenrollFactor(call: Call, factorId = '') {
  return call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireSession(tx, call);
    const factor = await requireFactor(tx, user.id, factorId);
    if (factor.status === 'verified' && session.aal !== 'aal2') {
      throw new AuthError(422, 'insufficient_aal', 'AAL2 required to unenroll verified factor');
    }
    await removeFactor(tx, factor.id);
    return { id: factor.id };
  });
}

/** Sessions that the factor had raised fall back to the first level. */
export async function removeFactor(tx: Tx, factorId: string): Promise<void> {
  await tx.query(
    `delete from auth.mfa_amr_claims where authentication_method = 'totp'
       and session_id in (select id from auth.sessions where factor_id = $1)`,
    [factorId],
  );
  await tx.query(`update auth.sessions set aal = 'aal1', factor_id = null where factor_id = $1`, [
    factorId,
  ]);
  await tx.query('delete from auth.mfa_factors where id = $1', [factorId]);
}
