import { startVerification } from '@didit-protocol/sdk-react-native';

/** Shows the screens of the identity service. Settles once they are closed, whatever came of it. */
export async function openIdentityCheck(
  clientToken: string,
  _page: string | null,
  language: 'fr' | 'en',
): Promise<void> {
  await startVerification(clientToken, {
    languageCode: language,
    showCloseButton: true,
    showExitConfirmation: true,
  });
}
