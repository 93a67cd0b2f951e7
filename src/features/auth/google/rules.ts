/** What the app remembers of a sign-in while Google's page is open. */
export interface GoogleIdTokenRequest {
  state: string;
  nonce: string;
  createdAt: number;
}

export interface IdTokenCallback {
  idToken: string | null;
  state: string | null;
  error: string | null;
}

export interface OAuthCallback {
  code?: string;
  error?: string;
  errorDescription?: string;
}

export const GOOGLE_ID_TOKEN_REQUEST_MAX_AGE_MS = 600_000;
export const GOOGLE_MOBILE_CALLBACK_PATH = '/auth/google-mobile';
export const GOOGLE_MOBILE_APP_CALLBACK = 'dedevav://auth-callback';

const MAX_TOKEN_LENGTH = 8192;

export const isMobileState = (value: unknown): value is string =>
  typeof value === 'string' && /^m[0-9a-f]{64}$/.test(value);

const isIdToken = (value: string | null): value is string =>
  !!value && value.length <= MAX_TOKEN_LENGTH && /^[\w-]+\.[\w-]+\.[\w-]+$/.test(value);

export function buildGoogleIdTokenAuthUrl(request: {
  clientId: string;
  redirectUri: string;
  state: string;
  hashedNonce: string;
}): string {
  const query = new URLSearchParams({
    client_id: request.clientId,
    redirect_uri: request.redirectUri,
    response_type: 'id_token',
    scope: 'openid email profile',
    state: request.state,
    nonce: request.hashedNonce,
    prompt: 'select_account',
    response_mode: 'form_post',
  });
  return `https://accounts.google.com/o/oauth2/v2/auth?${query}`;
}

export function parseStoredRequest(text: string | null): GoogleIdTokenRequest | null {
  try {
    const request = JSON.parse(text ?? 'null');
    const { state, nonce, createdAt } = request ?? {};
    const isValid =
      typeof state === 'string' && typeof nonce === 'string' && typeof createdAt === 'number';
    return isValid ? { state, nonce, createdAt } : null;
  } catch {
    return null;
  }
}

/** Whether a response belongs to the request that this device made a short while ago. */
export function matchesStoredRequest(
  { state, idToken }: IdTokenCallback,
  stored: GoogleIdTokenRequest | null,
  now: number,
): boolean {
  if (!stored || stored.state.length < 32 || stored.state !== state || !isIdToken(idToken)) {
    return false;
  }
  const age = now - stored.createdAt;
  return age >= 0 && age <= GOOGLE_ID_TOKEN_REQUEST_MAX_AGE_MS;
}

function partsOf(url: string) {
  const [address = '', fragment = ''] = url.split(/#(.*)/s);
  const query = address.split(/\?(.*)/s)[1] ?? '';
  return { query: new URLSearchParams(query), fragment: new URLSearchParams(fragment) };
}

export function parseMobileIdTokenCallbackUrl(url: string): IdTokenCallback {
  const { query } = partsOf(url);
  return { idToken: query.get('id_token'), state: query.get('state'), error: query.get('error') };
}

export function parseOAuthCallbackUrl(url: string): OAuthCallback {
  const { query, fragment } = partsOf(url);
  const read = (name: string) => query.get(name) ?? fragment.get(name) ?? undefined;
  return { code: read('code'), error: read('error'), errorDescription: read('error_description') };
}

/** Where the site sends the browser that Google's form was posted to: into the app, or nowhere. */
export function buildMobileAppRedirect(form: URLSearchParams): string | null {
  const [state, idToken, error] = ['state', 'id_token', 'error'].map((name) => form.get(name));
  if (!isMobileState(state)) return null;
  if (error != null) {
    if (!/^[a-z_]{1,64}$/.test(error)) return null;
    return `${GOOGLE_MOBILE_APP_CALLBACK}?${new URLSearchParams({ state, error })}`;
  }
  if (!isIdToken(idToken ?? null)) return null;
  return `${GOOGLE_MOBILE_APP_CALLBACK}?${new URLSearchParams({ state, id_token: idToken! })}`;
}
