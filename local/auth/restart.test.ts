/*
 * Checks that accounts and sessions outlive the backend process state, by starting twice on one
 * data folder and refreshing a session from the first run in the second.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { startBackend } from '../server.ts';

test('an account made on a new database is still signed in after a restart', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'auth-restart-'));
  // Both starts need the same secret, because a refresh token's proof is an HMAC keyed with it.
  const options = { dataDir, jwtSecret: 'kept between two starts' };
  const email = 'awa@example.com';
  try {
    const first = await startBackend(options);
    const { auth } = clientOf(first);
    await auth.signUp({ email, password: 'motdepasse1' });
    const token = first.outbox.last(email)!.code!;
    const { data } = await auth.verifyOtp({ email, token, type: 'signup' });
    await first.close();

    const second = await startBackend(options);
    const reply = await clientOf(second).auth.refreshSession(data.session!);
    expect(reply.data.user).toMatchObject({ email });
    await second.close();
  } finally {
    // Runs after a failed expectation too, so no folder is left behind.
    rmSync(dataDir, { recursive: true, force: true });
  }
}, 120_000);
