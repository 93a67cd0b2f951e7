import { type Backend, json, type Service } from '../backend.ts';
import { changeAccount, readAccount, reauthenticate } from './account.ts';
import { type Call, record } from './call.ts';
import { AuthError, errorResponse, fromDatabase } from './errors.ts';
import { recover, requestCode, resend, verify } from './one-time.ts';
import { refreshSession, signOut } from './sessions.ts';
import { signInWithPassword } from './sign-in.ts';
import { signUp } from './sign-up.ts';

type Handler = (call: Call, ...parameters: string[]) => Promise<unknown>;

const GRANTS: Record<string, Handler> = {
  password: signInWithPassword,
  refresh_token: refreshSession,
};

const ROUTES: [method: string, path: RegExp, handler: Handler][] = [
  ['GET', /^\/health$/, async () => ({ name: 'local auth', description: 'stand-in' })],
  ['POST', /^\/signup$/, signUp],
  ['POST', /^\/token$/, grant],
  ['POST', /^\/otp$/, requestCode],
  ['POST', /^\/verify$/, verify],
  ['POST', /^\/recover$/, recover],
  ['POST', /^\/resend$/, resend],
  ['POST', /^\/logout$/, signOut],
  ['GET', /^\/user$/, readAccount],
  ['PUT', /^\/user$/, changeAccount],
  ['GET', /^\/reauthenticate$/, reauthenticate],
];

async function grant(call: Call) {
  const handler = GRANTS[call.url.searchParams.get('grant_type') ?? ''];
  if (!handler) throw new AuthError(400, 'validation_failed', 'unsupported_grant_type');
  return handler(call);
}

async function readBody(request: Request): Promise<Record<string, unknown>> {
  const text = await request.text();
  if (!text) return {};
  try {
    // Postgres takes neither form of a zero character.
    return record(JSON.parse(text.replaceAll('\\u0000', '')));
  } catch {
    throw new AuthError(400, 'bad_json', 'Could not parse request body as JSON');
  }
}

async function answer(request: Request, backend: Backend): Promise<Response> {
  const url = new URL(request.url);
  const path = url.pathname.replace(/^\/auth\/v1/, '');
  for (const [method, pattern, handler] of ROUTES) {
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
