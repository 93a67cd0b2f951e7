import { useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { mayEnterApp, useSessionStore } from '#/core/session';
import { goBackOr } from '#/ui/navigation';
import { SupportContacts } from '#/ui/SupportContactButton';
import { Txt } from '#/ui/Txt';
import { AuthScreen } from './components/AuthScreen';
import { QuietButton } from './components/QuietButton';

/** For people who can neither sign in nor read the account's mail: leads to support. */
export function AccountRecoveryScreen() {
  const { t } = useTranslation('auth');
  const router = useRouter();
  // Signed-in people come here from the change of their password.
  const isSignedIn = useSessionStore(mayEnterApp);
  return (
    <AuthScreen
      icon="help-buoy-outline"
      title={t('accountRecovery.title')}
      subtitle={t('accountRecovery.intro')}
      onBack={() => goBackOr(isSignedIn ? '/(app)/(feed)' : '/(auth)/signin')}
    >
      <Txt>{t('accountRecovery.body')}</Txt>
      <SupportContacts />
      {!isSignedIn && (
        <QuietButton
          title={t('accountRecovery.backToSignIn')}
          onPress={() => router.replace('/(auth)/signin')}
        />
      )}
    </AuthScreen>
  );
}
