import { type Backend, json, type Service } from '../backend.ts';
import { changeAccount, readAccount, reauthenticate } from './account.ts';
import {
  adminChangeUser,
  adminCreateUser,
  adminDeleteFactor,
  adminDeleteUser,
  adminListFactors,
  adminListUsers,
  adminReadUser,
} from './admin.ts';
import { type Call, record } from './call.ts';
import { botCheckScript, botCheckToken, requireBotCheck } from './captcha.ts';
import { AuthError, errorResponse, fromDatabase } from './errors.ts';
import { challengeFactor, enrollFactor, unenrollFactor, verifyFactor } from './factors.ts';
import { authorize, exchangeCode, finishAuthorize, signInWithIdToken } from './google.ts';
import { chooseGoogleAccount, GOOGLE_PAGE, leaveGoogle } from './google-stand-in.ts';
import { recover, requestCode, resend, verify } from './one-time.ts';
import { refreshSession, signOut } from './sessions.ts';
import { signInWithPassword } from './sign-in.ts';
import { signUp } from './sign-up.ts';

type Handler = (call: Call, ...parameters: string[]) => Promise<unknown>;

/** Puts the bot check before what could be tried or sent in masses. */
const checked =
  (handler: Handler): Handler =>
  async (call) => {
    requireBotCheck(call);
    return handler(call);
  };

const GRANTS: Record<string, Handler> = {
  password: checked(signInWithPassword),
  refresh_token: refreshSession,
  id_token: signInWithIdToken,
  pkce: exchangeCode,
};

const ROUTES: [method: string, path: string, handler: Handler][] = [
  ['GET', '/health', async () => ({ name: 'local auth', description: 'stand-in' })],
  ['GET', '/settings', describeSettings],
  ['POST', '/signup', checked(signUp)],
  ['POST', '/token', grant],
  ['POST', '/otp', checked(requestCode)],
  ['POST', '/verify', verify],
  ['POST', '/recover', checked(recover)],
  ['POST', '/resend', checked(resend)],
  ['POST', '/logout', signOut],
  ['GET', '/user', readAccount],
  ['PUT', '/user', changeAccount],
  ['GET', '/reauthenticate', reauthenticate],
  ['POST', '/factors', enrollFactor],
  ['DELETE', '/factors/:id', unenrollFactor],
  ['POST', '/factors/:id/challenge', challengeFactor],
  ['POST', '/factors/:id/verify', verifyFactor],
  ['GET', '/authorize', authorize],
  ['GET', '/callback', finishAuthorize],
  ['GET', '/admin/users', adminListUsers],
  ['POST', '/admin/users', adminCreateUser],
  ['GET', '/admin/users/:id', adminReadUser],
  ['PUT', '/admin/users/:id', adminChangeUser],
  ['DELETE', '/admin/users/:id', adminDeleteUser],
  ['GET', '/admin/users/:id/factors', adminListFactors],
  ['DELETE', '/admin/users/:id/factors/:id', adminDeleteFactor],
  ['GET', GOOGLE_PAGE, chooseGoogleAccount],
  ['POST', GOOGLE_PAGE, leaveGoogle],
  ['GET', '/stand-in/bot-check/api.js', botCheckScript],
  ['POST', '/stand-in/bot-check/token', botCheckToken],
];

const UUID = '([0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12})';
const COMPILED = ROUTES.map(([method, path, handler]) => {
  return { method, pattern: new RegExp(`^${path.replaceAll(':id', UUID)}$`, 'i'), handler };
});

async function describeSettings() {
  return {
    external: { email: true, phone: true, google: true },
    disable_signup: false,
    mailer_autoconfirm: false,
    phone_autoconfirm: false,
  };
}

async function grant(call: Call) {
  const type = call.url.searchParams.get('grant_type') ?? '';
  const handler = Object.hasOwn(GRANTS, type) && GRANTS[type];
  if (!handler) throw new AuthError(400, 'validation_failed', 'unsupported_grant_type');
  return handler(call);
}

async function readBody(request: Request): Promise<Record<string, unknown>> {
  const text = await request.text();
  if (!text) return {};
  if (request.headers.get('content-type')?.startsWith('application/x-www-form-urlencoded')) {
    return { form: text };
  }
  try {
    // Postgres stores neither zero characters nor halves of a character.
    return record(
      JSON.parse(text, (_, value) =>
        typeof value === 'string' ? value.replace(/\0|\p{Surrogate}/gu, '') : value,
      ),
    );
  } catch {
    throw new AuthError(400, 'bad_json', 'Could not parse request body as JSON');
  }
}

async function answer(request: Request, backend: Backend): Promise<Response> {
  const url = new URL(request.url);
  const path = url.pathname.replace(/^\/auth\/v1/, '');
  for (const { method, pattern, handler } of COMPILED) {
    const match = request.method === method && path.match(pattern);
    if (!match) continue;
    const body = await readBody(request);
    const at = new Date(backend.now());
    const call = { backend, settings: backend.settings.auth, request, url, body, at };
    const reply = await handler(call, ...match.slice(1));
    return reply instanceof Response ? reply : json(reply);
  }
  return json({ code: 404, error_code: 'not_found', msg: '404 page not found' }, 404);
}

export const handleAuth: Service = async (request, backend) => {
  try {
    return await answer(request, backend);
  } catch (error) {
    const known = error instanceof AuthError ? error : fromDatabase(error);
    if (known) return errorResponse(known, request);
    console.error(error);
    return errorResponse(new AuthError(500, 'unexpected_failure', 'Unexpected failure'), request);
  }
};
