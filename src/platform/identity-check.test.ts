/*
 * Checks how `openIdentityCheck` turns each result of the SDK, which is mocked here, into a quiet
 * end or an error.
 */
import { startVerification } from '@didit-protocol/sdk-react-native';
import { expect, test, vi } from 'vitest';
import { openIdentityCheck } from './identity-check.ts';

vi.mock('@didit-protocol/sdk-react-native', () => ({ startVerification: vi.fn() }));

test('a check that can not be made says why, one that was left says nothing', async () => {
  const end = (result: object) => {
    vi.mocked(startVerification).mockResolvedValueOnce(result as never);
    return openIdentityCheck('token', null, 'fr');
  };
  // No `expect` is needed: a rejection would fail the test. Even a declined check ends quietly,
  // since it was completed.
  await end({ type: 'cancelled' });
  await end({ type: 'completed', session: { sessionId: 's', status: 'Declined' } });
  const fail = (type: string) => end({ type: 'failed', error: { type, message: 'x' } });
  await expect(fail('cameraAccessDenied')).rejects.toThrow('ERR-CAMERA-DENIED');
  await expect(fail('networkError')).rejects.toThrow('Network request failed');
  // A type without words of its own shows up by name in the error.
  await expect(fail('notInitialized')).rejects.toThrow('notInitialized');
});
