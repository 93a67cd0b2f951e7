/*
 * Runs the sign-up, code and password modules against a test backend and checks what a second
 * attempt yields after the first was carried out but its reply never arrived. Each test starts
 * with a new client whose fetch can drop replies, and the mocked core module hands that client to
 * the code under test. The tests read the codes sent to their people and move the backend's time
 * forward where a wait has to pass.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { PASSWORD, startWithPeople } from '../../../local/auth/people.fixture.ts';
import { clientOf } from '../../../tests/backend.ts';

/* What was asked for is done, and the answer gets lost on its way back: another press goes on from there. */

const core = vi.hoisted(() => ({ supabase: {} as import('@supabase/supabase-js').SupabaseClient }));
// The factory returns the hoisted object itself, so assigning core.supabase later swaps the client
// that the modules under test use.
vi.mock('#/core/client', () => core);
vi.mock('#/core/session', () => ({ useSessionStore: { getState: () => ({}) } }));
vi.mock('./sign-in-details', () => ({ reloadSignInDetails: () => undefined }));

const people = await startWithPeople();
const flows = await import('./code-flows');
const { resendSignupCode } = await import('./entry');
const { replacePassword } = await import('./password');
const { hasFreshRecoveryProof } = await import('./recovery-proof');
const { rememberSignup } = await import('./signup-code');

/**
 * Read by the fetch stub at each reply, so a test can lose one answer and receive the next with
 * the same client.
 */
const answers = { areLost: false };
const noCheck = { ready: true, consume: () => undefined };

beforeEach(() => {
  answers.areLost = false;
  const reach = fetch;
  // The real request is awaited before the throw. The backend has therefore done its work, and
  // only the caller believes that it failed.
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const reply = await reach(...request);
    if (answers.areLost) throw new TypeError('Failed to fetch');
    return reply;
  });
  // The client has to be built while the stub is in place, because the global fetch is restored
  // right after.
  core.supabase = clientOf(people.backend);
  vi.unstubAllGlobals();
});

/**
 * Expects the work to fail as a broken network would, then lets replies through again. If the
 * expectation itself fails, the flag stays set until beforeEach clears it.
 */
async function loseAnswerOf(work: () => Promise<unknown>) {
  answers.areLost = true;
  await expect(work()).rejects.toThrow('Failed to fetch');
  answers.areLost = false;
}

async function signInAsNew() {
  const { email } = await people.signUp();
  await core.supabase.auth.signInWithPassword({ email, password: PASSWORD });
  return email;
}

test.each([
  ['email_change', 'email', (): string => people.newEmail()],
  ['phone_change', 'phone', (): string => '+242069000077'],
] as const)('%s: the new one counts, and a wrong code does not', async (flow, key, choose) => {
  // Signing in through core.supabase matters: updateUser and the flow below act on that client's
  // session.
  await signInAsNew();
  const next = choose();
  await core.supabase.auth.updateUser({ [key]: next });
  const code = people.codeTo(next);
  const enter = (typed: string) => flows.verifyCode(flow, next, typed, noCheck);
  expect(await enter('abcdef')).toBe('incorrectCode');
  // The right code is spent here without the caller learning of it. Entering it once more must
  // still give a session instead of 'incorrectCode'.
  await loseAnswerOf(() => enter(code));
  const session = await enter(code);
  // The user record holds a phone without its plus sign: '+242069000077' is compared as
  // '242069000077'.
  expect(session).toMatchObject({ user: { [key]: next.replace('+', '') } });
});

test('a code that the busy service did not read is not called wrong', async () => {
  const busy = { code: 'over_request_rate_limit', message: 'Request rate limit reached' };
  // This client gets status 429 for whatever it asks, so the backend never sees the code and
  // cannot judge it.
  vi.stubGlobal('fetch', async () => Response.json(busy, { status: 429 }));
  core.supabase = clientOf(people.backend);
  vi.unstubAllGlobals();
  const entering = flows.verifyCode('email_recheck', 'awa@example.com', '123456', noCheck);
  await expect(entering).rejects.toThrow('rate limit');
});

test('a newcomer comes in with the password just typed, or by another code', async () => {
  const email = people.newEmail();
  await core.supabase.auth.signUp({ email, password: PASSWORD });
  const enter = (typed: string) => flows.verifyCode('email_signup', email, typed, noCheck);
  const code = people.codeTo(email);
  await loseAnswerOf(() => enter(code));
  // No password has been remembered yet, so the spent code alone does not let the newcomer in.
  // After rememberSignup the very same code does.
  expect(await enter(code)).toBe('incorrectCode');

  rememberSignup(email, { password: PASSWORD });
  const session = await enter(code);
  expect(session).toMatchObject({ user: { email } });
  expect(await flows.finishFlow('email_signup', email, session as never)).toBe(false);

  core.supabase = clientOf(people.backend);
  // One second more than the 60 seconds that must pass between two codes for the same address.
  people.backend.advance(61_000);
  await resendSignupCode(email, undefined);
  expect(await enter(people.codeTo(email))).toMatchObject({ user: { email } });
});

test('whoever forgot that they have an account keeps the password just typed, though another phone is signed in', async () => {
  const { email } = await people.signUp();
  // Without a where clause this dates each existing session back a day, so none of them looks
  // recent when the code is entered.
  await people.backend.db.query(`update auth.sessions set created_at = now() - interval '1 day'`);
  people.backend.advance(61_000);
  await resendSignupCode(email, undefined);
  rememberSignup(email, { password: 'nouveaumot2' });
  const session = await flows.verifyCode('email_signup', email, people.codeTo(email), noCheck);
  // False means that no password is left to choose. The sign-in below proves that the remembered
  // one was set on the existing account.
  expect(await flows.finishFlow('email_signup', email, session as never)).toBe(false);
  await people.signIn(email, 'nouveaumot2');
});

test('a code that was spent long ago lets nobody choose a password, which would be refused', async () => {
  const email = await signInAsNew();
  await people.backend.db.query(`update auth.users set encrypted_password = '' where email = $1`, [
    email,
  ]);
  core.supabase = clientOf(people.backend);
  people.backend.advance(61_000);
  await resendSignupCode(email, undefined);
  // Called twice with no new code sent in between. Both times the code leads to a session and
  // finishFlow asks for a password; what differs is whether the proof is still fresh.
  const mayChoose = async () => {
    const session = await flows.verifyCode('email_signup', email, people.codeTo(email), noCheck);
    expect(await flows.finishFlow('email_signup', email, session as never)).toBe(true);
    return hasFreshRecoveryProof(session as never);
  };
  expect(await mayChoose()).toBe(true);
  people.backend.advance(30 * 60_000);
  expect(await mayChoose()).toBe(false);
});

test('a new password is set once, and the former one is still told from it', async () => {
  const email = await signInAsNew();
  await expect(replacePassword(PASSWORD, PASSWORD)).rejects.toThrow('should be different');
  const change = () => replacePassword('nouveaumot2', PASSWORD);
  // The first change takes effect although its answer is lost, so PASSWORD is no longer the
  // current one when the same call is repeated. The repeat must still succeed, while a different
  // new password with that outdated one is refused.
  await loseAnswerOf(change);
  await change();
  await people.signIn(email, 'nouveaumot2');
  await expect(replacePassword('encoreunautre3', PASSWORD)).rejects.toThrow('Current password');
});
