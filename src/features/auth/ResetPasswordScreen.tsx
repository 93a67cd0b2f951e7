import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { routeAfterAuthenticated, useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { useAction } from '#/ui/useAction';
import { passwordSchema } from './account-rules';
import { AuthScreen } from './components/AuthScreen';
import { MfaCodeField } from './components/MfaCodeField';
import { PasswordInput } from './components/PasswordInput';
import { passMfaGateIfNeeded } from './mfa';
import { replacePassword } from './password';
import { hasFreshRecoveryProof } from './recovery-proof';

/** Takes a new password from whoever has just entered a recovery code. */
export function ResetPasswordScreen() {
  const { t } = useTranslation('auth');
  const userId = useSessionStore((state) => state.session?.user.id);
  // Decided once per person: the form must not vanish under somebody who is typing.
  return <ResetPassword key={userId} title={t('resetPassword.title')} />;
}

function ResetPassword({ title }: { title: string }) {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const { returnTo } = useLocalSearchParams<{ returnTo?: string }>();
  const [proved] = useState(() => hasFreshRecoveryProof(useSessionStore.getState().session));
  if (proved) return <NewPasswordForm title={title} returnTo={returnTo} />;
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

function NewPasswordForm({ title, returnTo }: { title: string; returnTo?: string }) {
  const { t } = useTranslation(['auth', 'pages']);
  const router = useRouter();
  const [password, setPassword] = useState('');
  const [repeated, setRepeated] = useState('');
  const [mfaCode, setMfaCode] = useState<string | null>(null);

  function problem() {
    const { session } = useSessionStore.getState();
    if (!hasFreshRecoveryProof(session)) return t('resetPassword.proofMissing');
    if (!passwordSchema.safeParse(password).success)
      return t('pages:accountSecurity.passwordRules');
    if (password !== repeated) return t('pages:accountSecurity.passwordMismatch');
    return null;
  }

  const save = useAction(async () => {
    const found = problem();
    if (found) throw new FormError(found);
    const gate = await passMfaGateIfNeeded(mfaCode);
    if (gate !== 'ok') setMfaCode((code) => code ?? '');
    if (gate === 'invalid') throw new FormError(t('resetPassword.mfaInvalid'));
    if (gate !== 'ok') return;
    await replacePassword(password);
    const { session } = useSessionStore.getState();
    if (session) await routeAfterAuthenticated(session, returnTo, router);
    else router.replace('/(auth)/signin');
  });

  return (
    <AuthScreen
      icon="key-outline"
      title={title}
      subtitle={t('pages:accountSecurity.newPasswordExplanation')}
    >
      <PasswordInput
        label={t('pages:accountSecurity.newPasswordLabel')}
        autoComplete="new-password"
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={save.run}
      />
      <PasswordInput
        label={t('pages:accountSecurity.confirmPasswordLabel')}
        autoComplete="new-password"
        value={repeated}
        onChangeText={setRepeated}
        onSubmitEditing={save.run}
      />
      {mfaCode !== null && <MfaCodeField value={mfaCode} onChange={setMfaCode} />}
      <ErrorTooltip message={save.error} />
      <Button
        title={t('pages:accountSecurity.savePasswordButton')}
        busy={save.busy}
        onPress={save.run}
      />
    </AuthScreen>
  );
}
