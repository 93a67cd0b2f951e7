import { useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { goBackOr } from '#/ui/navigation';
import { SupportContactButton } from '#/ui/SupportContactButton';
import { Txt } from '#/ui/Txt';
import { AuthScreen } from './components/AuthScreen';
import { QuietButton } from './components/QuietButton';

/** For people who can neither sign in nor read the account's mail: leads to support. */
export function AccountRecoveryScreen() {
  const { t } = useTranslation('auth');
  const router = useRouter();
  return (
    <AuthScreen
      icon="help-buoy-outline"
      title={t('accountRecovery.title')}
      subtitle={t('accountRecovery.intro')}
      onBack={() => goBackOr('/(auth)/signin')}
    >
      <Txt>{t('accountRecovery.body')}</Txt>
      <SupportContactButton />
      <QuietButton
        title={t('accountRecovery.backToSignIn')}
        onPress={() => router.replace('/(auth)/signin')}
      />
    </AuthScreen>
  );
}
