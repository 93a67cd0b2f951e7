import { createHash, timingSafeEqual } from 'node:crypto';
import type { Tx } from '../db.ts';
import { type Call, parseUrl, secondsAfter, text } from './call.ts';
import { AuthError } from './errors.ts';
import {
  GOOGLE_PAGE,
  type GoogleClaims,
  readGoogleIdToken,
  redeemGoogleCode,
} from './google-stand-in.ts';
import { openSession } from './sessions.ts';
import { addIdentity, changeUser, createUser, findUser, type UserRow } from './users.ts';

const FLOW_SECONDS = 300;

const sha256 = (value: string, form: 'hex' | 'base64url') =>
  createHash('sha256').update(value).digest(form);

function requireClaims(call: Call, token: string): GoogleClaims {
  const refuse = (message: string) => new AuthError(400, 'bad_jwt', message);
  const claims = readGoogleIdToken(token, call.at.getTime());
  if (!claims) throw refuse('Bad ID token');
  if (!call.settings.googleClientIds.includes(claims.aud)) {
    throw refuse(`Unacceptable audience in id_token: [${claims.aud}]`);
  }
  return claims;
}

/** Signs in with a token that the app got from Google itself. */
export async function signInWithIdToken(call: Call) {
  if (text(call, 'provider') !== 'google') {
    throw new AuthError(400, 'provider_disabled', 'Provider is not enabled');
  }
  const claims = requireClaims(call, text(call, 'id_token'));
  const nonce = text(call, 'nonce');
  if (Boolean(nonce) !== Boolean(claims.nonce)) {
    const message = 'Passed nonce and nonce in id_token should either both exist or not.';
    throw new AuthError(400, 'bad_jwt', message);
  }
  if (nonce && sha256(nonce, 'hex') !== claims.nonce) {
    throw new AuthError(400, 'bad_jwt', 'Nonces mismatch');
  }
  return call.backend.db.run(null, async (tx) =>
    openSession(tx, call, await googleUser(tx, call, claims), 'oauth'),
  );
}

/** The account of a Google identity: its own, the one with its address, or a new one. */
async function googleUser(tx: Tx, call: Call, claims: GoogleClaims): Promise<UserRow> {
  const { rows } = await tx.query<{ user_id: string }>(
    `update auth.identities set last_sign_in_at = $2, updated_at = $2
     where provider = 'google' and provider_id = $1 returning user_id`,
    [claims.sub, call.at],
  );
  if (rows[0]) return (await findUser(tx, 'id', rows[0].user_id))!;
  const email = claims.email.toLowerCase();
  const facts = {
    name: claims.name,
    full_name: claims.name,
    provider_id: claims.sub,
    iss: claims.iss,
  };
  const known = await findUser(tx, 'email', email);
  if (!known) {
    return createUser(tx, call, {
      email,
      provider: 'google',
      providerId: claims.sub,
      confirmed: true,
      metadata: facts,
    });
  }
  const data = { ...facts, sub: claims.sub, email, email_verified: true };
  await addIdentity(tx, call, known.id, 'google', data);
  const providers = new Set([...((known.raw_app_meta_data.providers as string[]) ?? []), 'google']);
  await changeUser(
    tx,
    known.id,
    {
      raw_app_meta_data: { ...known.raw_app_meta_data, providers: [...providers] },
      raw_user_meta_data: { ...known.raw_user_meta_data, ...data },
      // Whoever set a password without confirming the address was not shown to own it.
      ...(known.email_confirmed_at
        ? {}
        : { email_confirmed_at: call.at, encrypted_password: null }),
    },
    call.at,
  );
  return (await findUser(tx, 'id', known.id))!;
}

function allowedReturn(call: Call): string {
  const site = new URL(call.backend.url);
  const asked = parseUrl(call.url.searchParams.get('redirect_to'));
  if (!asked) return site.href;
  const local = ['localhost', '127.0.0.1', site.hostname].includes(asked.hostname);
  const listed = call.settings.redirectUrls.some((url) => asked.href.split(/[?#]/)[0] === url);
  return listed || (/^https?:$/.test(asked.protocol) && local) ? asked.href : site.href;
}

/** Starts a sign-in by redirect: remembers who asked, and sends the browser to Google. */
export async function authorize(call: Call) {
  const asked = call.url.searchParams;
  if (asked.get('provider') !== 'google') {
    const message = 'Unsupported provider: provider is not enabled';
    throw new AuthError(400, 'validation_failed', message);
  }
  const challenge = asked.get('code_challenge');
  if (!challenge) {
    throw new AuthError(400, 'validation_failed', 'PKCE flow requires a code_challenge');
  }
  const { rows } = await call.backend.db.query<{ id: string }>(
    `insert into auth.flow_state
       (code_challenge, code_challenge_method, provider_type, redirect_to, created_at)
     values ($1, $2, 'google', $3, $4) returning id`,
    [challenge, asked.get('code_challenge_method')?.toLowerCase(), allowedReturn(call), call.at],
  );
  const page = new URL(`${call.backend.url}/auth/v1${GOOGLE_PAGE}`);
  page.search = new URLSearchParams({
    client_id: call.settings.googleClientIds[0] ?? '',
    redirect_uri: `${call.backend.url}/auth/v1/callback`,
    response_type: 'code',
    scope: 'openid email profile',
    state: rows[0]!.id,
    prompt: asked.get('prompt') ?? '',
  }).toString();
  return redirect(page);
}

const redirect = (url: URL) => new Response(null, { status: 302, headers: { location: url.href } });

/** Takes the browser back from Google and on to the app, with a code for its session. */
export async function finishAuthorize(call: Call) {
  const given = call.url.searchParams;
  const { rows } = await call.backend.db.query<{ id: string; redirect_to: string }>(
    `select id, redirect_to from auth.flow_state
     where id::text = $1 and auth_code is null and created_at > $2`,
    [given.get('state'), secondsAfter(call.at, -FLOW_SECONDS)],
  );
  const flow = rows[0];
  if (!flow) throw new AuthError(400, 'bad_oauth_state', 'OAuth state is invalid or has expired');
  const target = new URL(flow.redirect_to);
  const fail = (error: string, code: string, description: string) => {
    target.searchParams.set('error', error);
    target.searchParams.set('error_code', code);
    target.searchParams.set('error_description', description);
    return redirect(target);
  };
  const refused = given.get('error');
  if (refused) return fail(refused, refused, 'The resource owner denied the request');
  const token = redeemGoogleCode(given.get('code') ?? '');
  if (!token) return fail('server_error', 'unexpected_failure', 'Unable to exchange external code');
  const authCode = crypto.randomUUID();
  try {
    await call.backend.db.run(null, async (tx) => {
      const user = await googleUser(tx, call, requireClaims(call, token));
      await tx.query(
        `update auth.flow_state set user_id = $2, auth_code = $3, auth_code_issued_at = $4
         where id = $1`,
        [flow.id, user.id, authCode, call.at],
      );
    });
  } catch (error) {
    if (!(error instanceof AuthError)) throw error;
    return fail(error.status < 500 ? 'access_denied' : 'server_error', error.code, error.message);
  }
  target.searchParams.set('code', authCode);
  return redirect(target);
}

interface FlowRow {
  user_id: string;
  code_challenge: string;
  code_challenge_method: string | null;
  auth_code_issued_at: Date;
}

/** Gives the session to the app that began the sign-in, which alone knows the verifier. */
export async function exchangeCode(call: Call) {
  const { rows } = await call.backend.db.query<FlowRow>(
    'delete from auth.flow_state where auth_code = $1 returning *',
    [text(call, 'auth_code')],
  );
  const flow = rows[0];
  if (!flow) {
    const message = 'invalid flow state, no valid flow state found';
    throw new AuthError(404, 'flow_state_not_found', message);
  }
  if (secondsAfter(flow.auth_code_issued_at, FLOW_SECONDS) < call.at) {
    const message = 'invalid flow state, flow state has expired';
    throw new AuthError(403, 'flow_state_expired', message);
  }
  const verifier = text(call, 'code_verifier');
  const proof = flow.code_challenge_method === 's256' ? sha256(verifier, 'base64url') : verifier;
  const [given, expected] = [Buffer.from(proof), Buffer.from(flow.code_challenge)];
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) {
    const message = 'code challenge does not match previously saved code verifier';
    throw new AuthError(400, 'bad_code_verifier', message);
  }
  return call.backend.db.run(null, async (tx) =>
    openSession(tx, call, (await findUser(tx, 'id', flow.user_id))!, 'oauth'),
  );
}
