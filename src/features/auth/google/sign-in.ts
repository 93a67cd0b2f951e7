import type { Session } from '@supabase/supabase-js';
import { config } from '#/config';
import { supabase } from '#/core/client';
import { classifySupabaseError } from '#/core/errors';
import { isSafeReturnPath } from '#/core/return-path';
import { callbackAddress, openSignInPage, opensAppLinks } from '#/platform/sign-in-page';
import { storage } from '#/platform/storage';
import { randomHex, sha256Hex } from './random';
import {
  buildGoogleIdTokenAuthUrl,
  GOOGLE_MOBILE_APP_CALLBACK,
  GOOGLE_MOBILE_CALLBACK_PATH,
  type IdTokenCallback,
  isMobileState,
  matchesStoredRequest,
  type OAuthCallback,
  parseMobileIdTokenCallbackUrl,
  parseOAuthCallbackUrl,
  parseStoredRequest,
} from './rules';

export type GoogleSignInResult =
  | { status: 'success'; session: Session; returnTo?: string }
  | { status: 'cancelled' }
  | { status: 'error'; message: string };

const RETURN_KEY = 'dedevav:oauthReturnTo:v1';
const REQUEST_KEY = 'dedevav:googleMobileIdTokenRequest:v1';
const MAX_CODE_LENGTH = 512;

const failure = (message: string): GoogleSignInResult => ({ status: 'error', message });
const CANCELLED: GoogleSignInResult = { status: 'cancelled' };

/**
 * Google's reply can reach the app twice, as the end of the browser session and as a link that opens
 * the app. Both share one completion, by the reply's state or code.
 */
const completions = new Map<string, Promise<GoogleSignInResult>>();

function once(key: string, complete: () => Promise<GoogleSignInResult>) {
  const completion = completions.get(key) ?? complete();
  completions.set(key, completion);
  return completion;
}

/** The key, below "common:error.", for a failed sign-in with Google. */
export function oauthErrorKey(message: string) {
  return /database error saving new user/i.test(message)
    ? 'oauthAccountCreationFailed'
    : classifySupabaseError(message);
}

export async function startGoogleSignIn(returnTo: string | undefined): Promise<GoogleSignInResult> {
  const kept = isSafeReturnPath(returnTo)
    ? storage.setItem(RETURN_KEY, returnTo)
    : storage.removeItem(RETURN_KEY);
  await kept.catch(() => undefined);
  const asksGoogleItself =
    opensAppLinks && config.googleClientId && config.publicOrigin.startsWith('https://');
  return asksGoogleItself ? signInWithIdToken() : signInThroughService();
}

async function signInThroughService(): Promise<GoogleSignInResult> {
  const redirectTo = callbackAddress();
  const { data, error } = await supabase.auth.signInWithOAuth({
    provider: 'google',
    options: { redirectTo, queryParams: { prompt: 'select_account' }, skipBrowserRedirect: true },
  });
  if (error || !data.url) return failure(error?.message ?? 'oauth_url_missing');
  const reply = await openSignInPage(data.url, redirectTo);
  return reply ? completeOAuthExchange(parseOAuthCallbackUrl(reply)) : CANCELLED;
}

async function signInWithIdToken(): Promise<GoogleSignInResult> {
  const [nonce, state] = [randomHex(), `m${randomHex()}`];
  try {
    await storage.setItem(REQUEST_KEY, JSON.stringify({ state, nonce, createdAt: Date.now() }));
  } catch {
    return failure('oauth_url_missing');
  }
  const page = buildGoogleIdTokenAuthUrl({
    clientId: config.googleClientId,
    redirectUri: config.publicOrigin + GOOGLE_MOBILE_CALLBACK_PATH,
    state,
    hashedNonce: await sha256Hex(nonce),
  });
  const reply = await openSignInPage(page, GOOGLE_MOBILE_APP_CALLBACK);
  if (reply) return completeMobileIdTokenSignIn(parseMobileIdTokenCallbackUrl(reply));
  return completions.get(state) ?? CANCELLED;
}

export async function completeMobileIdTokenSignIn(
  callback: IdTokenCallback,
): Promise<GoogleSignInResult> {
  if (!isMobileState(callback.state)) return failure('invalid_code');
  return once(callback.state, async () => {
    const stored = parseStoredRequest(await take(REQUEST_KEY));
    if (callback.error) return refusal(callback.error);
    if (!matchesStoredRequest(callback, stored, Date.now())) return failure('invalid_code');
    return finish(
      await supabase.auth.signInWithIdToken({
        provider: 'google',
        token: callback.idToken!,
        nonce: stored!.nonce,
      }),
    );
  });
}

export async function completeOAuthExchange(callback: OAuthCallback): Promise<GoogleSignInResult> {
  const { code, error, errorDescription } = callback;
  if (error) return refusal(error, errorDescription);
  if (!code) return failure('missing_code');
  if (code.length > MAX_CODE_LENGTH) return failure('invalid_code');
  return once(code, async () => finish(await supabase.auth.exchangeCodeForSession(code)));
}

/** The service also says "access denied" for its own refusals, which have a code in the reason. */
const refusal = (error: string, description = '') =>
  error === 'access_denied' && !/ERR-[A-Z]+-\d+/.test(description)
    ? CANCELLED
    : failure(description || error);

async function finish(reply: {
  data: { session: Session | null };
  error: Error | null;
}): Promise<GoogleSignInResult> {
  const { session } = reply.data;
  if (reply.error || !session) {
    return failure(reply.error ? String(reply.error) : 'exchange_failed');
  }
  const returnTo = await take(RETURN_KEY);
  return { status: 'success', session, ...(isSafeReturnPath(returnTo) ? { returnTo } : {}) };
}

async function take(key: string): Promise<string | null> {
  const value = await storage.getItem(key).catch(() => null);
  await storage.removeItem(key).catch(() => undefined);
  return value;
}
