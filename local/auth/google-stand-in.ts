import { createHash, generateKeyPairSync, sign, verify } from 'node:crypto';
import { type Call, parseUrl } from './call.ts';
import { accountPage, formPostPage } from './google-stand-in-pages.ts';

/*
 * Stands in for Google's sign-in pages and tokens. Whoever uses it chooses who to be, so it has a
 * place on a developer's machine only.
 */

const ISSUER = 'https://accounts.google.com';
// Google signs with RSA, whose keys take a good part of a second to make.
const keys = generateKeyPairSync('ed25519');
const codes = new Map<string, string>();

export const GOOGLE_PAGE = '/stand-in/google/o/oauth2/v2/auth';

export interface GoogleAccount {
  email: string;
  name: string;
}

export interface GoogleClaims extends Record<string, unknown> {
  sub: string;
  aud: string;
  exp: number;
  email: string;
  email_verified: boolean;
  name: string;
  nonce?: string;
}

const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

/** An ID token as Google gives it for an account and a client. */
export function googleIdToken(
  { email, name }: GoogleAccount,
  clientId: string,
  now: number,
  nonce?: string,
): string {
  const digest = createHash('sha256').update(email).digest('hex');
  const issued = Math.floor(now / 1000);
  const claims: GoogleClaims = {
    iss: ISSUER,
    aud: clientId,
    sub: `1${BigInt(`0x${digest.slice(0, 16)}`)}`,
    email,
    email_verified: true,
    name,
    iat: issued,
    exp: issued + 3600,
    ...(nonce ? { nonce } : {}),
  };
  const body = `${encode({ alg: 'EdDSA', typ: 'JWT', kid: 'local' })}.${encode(claims)}`;
  return `${body}.${sign(null, Buffer.from(body), keys.privateKey).toString('base64url')}`;
}

/** The claims of an ID token that Google signed and that is still good; null for any other. */
export function readGoogleIdToken(token: string, now: number): GoogleClaims | null {
  const [header, payload, signature, ...rest] = token.split('.');
  if (!header || !payload || !signature || rest.length > 0) return null;
  const signed = Buffer.from(`${header}.${payload}`);
  if (!verify(null, signed, keys.publicKey, Buffer.from(signature, 'base64url'))) return null;
  const claims = JSON.parse(Buffer.from(payload, 'base64url').toString());
  return claims.iss === ISSUER && claims.exp * 1000 > now ? claims : null;
}

/** What Google returns from its token address: the ID token behind a code, once. */
export function redeemGoogleCode(code: string): string | null {
  const token = codes.get(code) ?? null;
  codes.delete(code);
  return token;
}

const html = (page: string) =>
  new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });

/** The page on which a person chooses an account. */
export async function chooseGoogleAccount(call: Call) {
  const { rows } = await call.backend.db.query<GoogleAccount>(
    `select email, coalesce(identity_data ->> 'name', email) as name
     from auth.identities where provider = 'google' order by updated_at desc limit 5`,
  );
  return html(accountPage(call.url.searchParams, rows));
}

/** Sends the person back with what the client asked for, in the way it asked. */
export async function leaveGoogle(call: Call) {
  const asked = call.url.searchParams;
  const form = new URLSearchParams(String(call.body.form ?? ''));
  const target = parseUrl(asked.get('redirect_uri'));
  if (!target || !/^https?:$/.test(target.protocol)) {
    return new Response('redirect_uri_mismatch', { status: 400 });
  }
  const reply = new URLSearchParams({ state: asked.get('state') ?? '' });
  const email = (form.get('email') ?? '').trim().toLowerCase();
  const clientId = asked.get('client_id') ?? '';
  const asksToken = asked.get('response_type') === 'id_token';
  if (!email) {
    reply.set('error', 'access_denied');
  } else {
    const account = { email, name: form.get('name')?.trim() || email.split('@')[0]! };
    const nonce = asked.get('nonce') ?? undefined;
    const token = googleIdToken(account, clientId, call.at.getTime(), nonce);
    if (asksToken) {
      reply.set('id_token', token);
    } else {
      const code = crypto.randomUUID();
      codes.set(code, token);
      reply.set('code', code);
    }
  }
  if (asked.get('response_mode') === 'form_post') return html(formPostPage(target.href, reply));
  if (asksToken) target.hash = reply.toString();
  else for (const [name, value] of reply) target.searchParams.set(name, value);
  return new Response(null, { status: 303, headers: { location: target.href } });
}
