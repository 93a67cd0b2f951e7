import { startVerification } from '@didit-protocol/sdk-react-native';

/** What went wrong, in the words that the error texts know. */
const FAILURES: Record<string, string> = {
  networkError: 'Network request failed',
  cameraAccessDenied: 'ERR-CAMERA-DENIED',
};

/**
 * Shows the screens of the identity service. Resolves to the check once it was gone through, to null where it was
 * broken off; fails where it could not be made.
 */
export async function openIdentityCheck(
  clientToken: string,
  _page: string | null,
  language: 'fr' | 'en',
): Promise<string | null> {
  const result = await startVerification(clientToken, {
    languageCode: language,
    showCloseButton: true,
    showExitConfirmation: true,
  });
  if (result.type !== 'failed')
    return result.type === 'completed' ? result.session.sessionId : null;
  const { type, message } = result.error;
  throw new Error(FAILURES[type] ?? `The identity check failed: ${type} ${message}`);
}
