/*
 * Opens, refreshes and ends sessions, and tells who is calling from a bearer token. Signing in
 * writes a session row, records the method, adds a refresh token and then signs an access token
 * from what the database holds. Refreshing goes through the same last two steps. A session has one
 * unrevoked refresh token at a time, and each new one names the token it replaced as its parent.
 * Times come from the call, so a moved clock applies throughout.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';
import type { Tx } from '../db.ts';
import { bearerOf, type Claims, signToken, TokenError, verifyToken } from '../tokens.ts';
import { type Call, secondsAfter, text } from './call.ts';
import { AuthError } from './errors.ts';
import { changeUser, describeUser, findUser, requireNotBanned, type UserRow } from './users.ts';

export interface SessionRow {
  id: string;
  user_id: string;
  aal: 'aal1' | 'aal2';
  factor_id: string | null;
  created_at: Date;
}

export type Method = 'password' | 'otp' | 'oauth' | 'totp';

/** How long a just-replaced refresh token still serves, for requests that crossed. */
const REUSE_SECONDS = 10;

/** Who calls, from the bearer token; the session must still stand. */
export async function requireUser(
  tx: Tx,
  call: Call,
): Promise<{ user: UserRow; session: SessionRow | null }> {
  const claims = callerClaims(call);
  if (!claims.sub) throw new AuthError(403, 'bad_jwt', 'invalid claim: missing sub claim');
  const user = await findUser(tx, 'id', claims.sub);
  if (!user) {
    throw new AuthError(403, 'user_not_found', 'User from sub claim in JWT does not exist');
  }
  // A token without a session claim is accepted for its user, and callers must cope with a null
  // session.
  if (!claims.session_id) return { user, session: null };
  const { rows } = await tx.query<SessionRow>(
    'select * from auth.sessions where id = $1 and user_id = $2',
    [claims.session_id, user.id],
  );
  // An access token stays correctly signed until it expires; this lookup is what makes a sign-out
  // count at once.
  if (!rows[0]) {
    const message = 'Session from session_id claim in JWT does not exist';
    throw new AuthError(403, 'session_not_found', message);
  }
  return { user, session: rows[0] };
}

/** What the caller's bearer token says of them. */
export function callerClaims(call: Call): Claims {
  const bearer = bearerOf(call.request);
  if (!bearer) {
    throw new AuthError(401, 'no_authorization', 'This endpoint requires a valid Bearer token');
  }
  try {
    return verifyToken(bearer, call.backend.jwtSecret, call.at.getTime());
  } catch (error) {
    // Only token errors become a 403; anything else passes through unchanged.
    if (!(error instanceof TokenError)) throw error;
    const reason =
      error.message === 'JWT expired'
        ? 'token has invalid claims: token is expired'
        : error.message;
    const message = `invalid JWT: unable to parse or verify signature, ${reason}`;
    throw new AuthError(403, 'bad_jwt', message);
  }
}

/** Signs a person in on one more device. */
export async function openSession(tx: Tx, call: Call, user: UserRow, method: Method) {
  // Comes first, so a banned person leaves no session row behind.
  requireNotBanned(user, call.at);
  const { rows } = await tx.query<{ id: string }>(
    `insert into auth.sessions (user_id, user_agent, created_at, updated_at)
     values ($1, $2, $3, $3) returning id`,
    [user.id, call.request.headers.get('user-agent'), call.at],
  );
  const sessionId = rows[0]!.id;
  // Must precede grantTokens, which reads the recorded methods back for the amr claim.
  await recordMethod(tx, call, sessionId, method);
  await changeUser(tx, user.id, { last_sign_in_at: call.at }, call.at);
  return grantTokens(tx, call, user.id, sessionId, await addRefreshToken(tx, call, sessionId));
}

/**
 * Keeps one row per session and method; using a method again only moves its updated_at.
 */
export async function recordMethod(tx: Tx, call: Call, sessionId: string, method: Method) {
  await tx.query(
    `insert into auth.mfa_amr_claims (session_id, authentication_method, created_at, updated_at)
     values ($1, $2, $3, $3)
     on conflict (session_id, authentication_method) do update set updated_at = $3`,
    [sessionId, method, call.at],
  );
}

/** Replaces the session's refresh token by a new one and gives its id. */
export async function addRefreshToken(tx: Tx, call: Call, sessionId: string): Promise<string> {
  // Revokes the current token before adding its successor. The updated_at set here is also the
  // moment from which refreshSession counts the grace period.
  const { rows: old } = await tx.query<{ id: string }>(
    `update auth.refresh_tokens set revoked = true, updated_at = $2
     where session_id = $1 and not revoked returning id::text`,
    [sessionId, call.at],
  );
  // Takes the user from the session row, so the session must exist or nothing is inserted. The
  // first token of a session has a null parent.
  const { rows } = await tx.query<{ id: string }>(
    `insert into auth.refresh_tokens (session_id, user_id, parent, created_at, updated_at)
     select id, user_id, $2, $3, $3 from auth.sessions where id = $1 returning id::text`,
    [sessionId, old[0]?.id ?? null, call.at],
  );
  return rows[0]!.id;
}

/**
 * Builds the reply for a session whose refresh token already exists. User, assurance level and
 * methods are read afresh within the same transaction, so changes made earlier in it show up in
 * the claims.
 */
export async function grantTokens(
  tx: Tx,
  call: Call,
  userId: string,
  sessionId: string,
  refreshTokenId: string,
) {
  const user = await describeUser(tx, userId);
  const { rows } = await tx.query<{ aal: string }>('select aal from auth.sessions where id = $1', [
    sessionId,
  ]);
  // Claims count whole seconds: a call at 1700000000999 ms gives iat 1700000000 and, with 3600
  // seconds of life, exp 1700003600.
  const issued = Math.floor(call.at.getTime() / 1000);
  const expires = issued + call.settings.accessTokenSeconds;
  const claims = {
    iss: `${call.backend.url}/auth/v1`,
    sub: user.id,
    aud: user.aud,
    exp: expires,
    iat: issued,
    email: user.email,
    phone: user.phone,
    app_metadata: user.app_metadata,
    user_metadata: user.user_metadata,
    role: user.role,
    aal: rows[0]!.aal,
    amr: await methodsOf(tx, sessionId),
    session_id: sessionId,
    is_anonymous: user.is_anonymous,
  };
  return {
    access_token: signToken(claims, call.backend.jwtSecret),
    token_type: 'bearer',
    expires_in: call.settings.accessTokenSeconds,
    expires_at: expires,
    refresh_token: refreshTokenText(refreshTokenId, call.backend.jwtSecret),
    user,
  };
}

/**
 * Latest use first, with times in whole seconds as in the other claims.
 */
export async function methodsOf(tx: Tx, sessionId: string) {
  const { rows } = await tx.query<{ method: Method; timestamp: number }>(
    `select authentication_method as method, floor(extract(epoch from updated_at))::int as timestamp
     from auth.mfa_amr_claims where session_id = $1 order by updated_at desc`,
    [sessionId],
  );
  return rows;
}

/**
 * The same id and secret give the same text, so a token need not be stored to be handed out again.
 * That is how two tabs refreshing at once receive an identical token.
 */
function refreshTokenText(id: string, secret: string): string {
  const proof = createHmac('sha256', secret).update(`refresh token ${id}`).digest('base64url');
  return `${id}-${proof}`;
}

function refreshTokenId(token: string, secret: string): string | null {
  // Eighteen digits fit a signed 64-bit integer, so a longer number is refused before it reaches a
  // query.
  const id = token.match(/^(\d{1,18})-/)?.[1];
  if (!id) return null;
  const given = Buffer.from(token);
  const expected = Buffer.from(refreshTokenText(id, secret));
  // The length test comes first because timingSafeEqual throws when the lengths differ.
  return given.length === expected.length && timingSafeEqual(given, expected) ? id : null;
}

interface RefreshTokenRow {
  id: string;
  session_id: string;
  user_id: string;
  parent: string | null;
  revoked: boolean;
  updated_at: Date;
}

/**
 * Exchanges a refresh token for new ones. An old token shows that it was copied, and ends its
 * session; not so the one before the current, whose holder may never have received the reply.
 */
export async function refreshSession(call: Call) {
  const { db, jwtSecret } = call.backend;
  const id = refreshTokenId(text(call, 'refresh_token'), jwtSecret);
  // The callback returns a word for a refusal instead of throwing, since a throw inside a
  // transaction would undo the delete of the replayed session. The errors are raised after the
  // run.
  const outcome = await db.run(null, async (tx) => {
    // Fetches the presented token and the session's unrevoked one, which may be the same row. A
    // null id matches nothing and ends as 'unknown'.
    const { rows } = await tx.query<RefreshTokenRow>(
      `select t.id::text, t.session_id, t.user_id, t.parent::text, t.revoked, t.updated_at
       from auth.refresh_tokens t
       where t.session_id = (select session_id from auth.refresh_tokens where id = $1)
         and (t.id = $1 or not t.revoked)`,
      [id],
    );
    const token = rows.find((row) => row.id === id);
    if (!token) return 'unknown';
    requireNotBanned((await findUser(tx, 'id', token.user_id))!, call.at);
    let next: string | undefined;
    if (!token.revoked) {
      next = await addRefreshToken(tx, call, token.session_id);
      await tx.query('update auth.sessions set refreshed_at = $2, updated_at = $2 where id = $1', [
        token.session_id,
        call.at,
      ]);
    } else {
      const current = rows.find((row) => !row.revoked);
      // For tokens 1, 2 and 3 made in that order, token 2 keeps working while 3 is current, as it
      // is the parent. Token 1 works only up to ten seconds after it was replaced. Both yield
      // token 3, and no further token is made.
      const justReplaced = call.at <= secondsAfter(token.updated_at, REUSE_SECONDS);
      if (current?.parent === id || justReplaced) next = current?.id;
    }
    // Also reached when the session has no unrevoked token to hand out.
    if (!next) {
      await tx.query('delete from auth.sessions where id = $1', [token.session_id]);
      return 'replayed';
    }
    return grantTokens(tx, call, token.user_id, token.session_id, next);
  });
  if (outcome === 'unknown') {
    const message = 'Invalid Refresh Token: Refresh Token Not Found';
    throw new AuthError(400, 'refresh_token_not_found', message);
  }
  if (outcome === 'replayed') {
    const message = 'Invalid Refresh Token: Already Used';
    throw new AuthError(400, 'refresh_token_already_used', message);
  }
  return outcome;
}

/** Ends the caller's sessions: all of them, this one, or all but this one. */
export async function signOut(call: Call): Promise<Response> {
  const scope = call.url.searchParams.get('scope') ?? 'global';
  // The SQL in endSessions treats an unknown scope as global, so other words must be stopped here.
  if (!['global', 'local', 'others'].includes(scope)) {
    throw new AuthError(400, 'validation_failed', `Unsupported logout scope "${scope}"`);
  }
  await call.backend.db.run(null, async (tx) => {
    const { user, session } = await requireUser(tx, call);
    await endSessions(tx, user.id, scope, session?.id ?? null);
  });
  return new Response(null, { status: 204 });
}

/**
 * With a null session id, 'local' deletes nothing, as a comparison with null is not true, while
 * 'others' deletes all the user's sessions, as each id is distinct from null.
 */
export async function endSessions(tx: Tx, userId: string, scope: string, sessionId: string | null) {
  await tx.query(
    `delete from auth.sessions where user_id = $1
       and case $2 when 'local' then id = $3 when 'others' then id is distinct from $3 else true end`,
    [userId, scope, sessionId],
  );
}
