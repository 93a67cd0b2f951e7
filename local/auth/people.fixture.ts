/*
 * Starts a test backend and returns helpers that create and sign in people through the real
 * client. The helpers share that backend and one counter, so default addresses do not repeat
 * within a fixture, and codes are read from its outbox.
 */
import { clientOf } from '../../tests/backend.ts';
import { testBackend } from '../../tests/test-backend.ts';

export const PASSWORD = 'motdepasse1';

/** A backend with people who come in as the app's own do: by sign-up, code and password. */
export async function startWithPeople() {
  const backend = await testBackend();
  let serial = 0;
  const newEmail = () => `person${++serial}@example.com`;
  // With no code sent, the word 'none' goes to verifyOtp, which then reports the failure.
  const codeTo = (address: string) => backend.outbox.last(address)?.code ?? 'none';

  async function signUp(email = newEmail()) {
    const client = clientOf(backend);
    const { error } = await client.auth.signUp({ email, password: PASSWORD });
    if (error) throw error;
    const reply = await client.auth.verifyOtp({ email, token: codeTo(email), type: 'signup' });
    if (reply.error) throw reply.error;
    return { client, email, id: reply.data.user!.id, session: reply.data.session! };
  }

  async function signIn(email: string, password = PASSWORD) {
    // A fresh client for each sign-in stands for a separate device.
    const client = clientOf(backend);
    const { data, error } = await client.auth.signInWithPassword({ email, password });
    if (error) throw error;
    return { client, session: data.session };
  }

  return { backend, newEmail, codeTo, signUp, signIn };
}
