import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { routeAfterAuthenticated, useAccountId, useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { AuthScreen } from './components/AuthScreen';
import { NewPasswordForm } from './components/NewPasswordForm';
import { replacePassword } from './password';
import { hasFreshRecoveryProof } from './recovery-proof';
import { useRouterInPlace } from './use-router-in-place';
import { useRouterPastCode } from './use-router-past-code';

/** Sets a new password after a recovery code was entered. */
export function ResetPasswordScreen() {
  const { t } = useTranslation('auth');
  const userId = useAccountId();
  // Decided once per person: the form must not vanish under somebody who is typing.
  return <ResetPassword key={userId} title={t('resetPassword.title')} />;
}

function ResetPassword({ title }: { title: string }) {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const { returnTo } = useLocalSearchParams<{ returnTo?: string }>();
  const [proved] = useState(() => hasFreshRecoveryProof(useSessionStore.getState().session));
  if (proved) return <NewPassword title={title} returnTo={returnTo} />;
  const params = returnTo ? { returnTo } : {};
  return (
    <AuthScreen icon="key-outline" title={title} subtitle={t('resetPassword.proofMissing')}>
      <Button
        title={t('resetPassword.requestCode')}
        onPress={() => router.replace({ pathname: '/forgot-password', params })}
      />
    </AuthScreen>
  );
}

function NewPassword({ title, returnTo }: { title: string; returnTo?: string }) {
  const { t } = useTranslation(['auth', 'pages']);
  const router = useRouterInPlace();
  const pastCode = useRouterPastCode();

  async function save(password: string) {
    await replacePassword(password);
    const { session } = useSessionStore.getState();
    if (session) await routeAfterAuthenticated(session, returnTo, pastCode);
    else router.replace('/(auth)/signin');
  }

  return (
    <AuthScreen
      icon="key-outline"
      title={title}
      subtitle={t('pages:accountSecurity.newPasswordExplanation')}
    >
      <NewPasswordForm
        findObstacle={() =>
          hasFreshRecoveryProof(useSessionStore.getState().session)
            ? null
            : t('resetPassword.proofMissing')
        }
        onSave={save}
      />
    </AuthScreen>
  );
}
