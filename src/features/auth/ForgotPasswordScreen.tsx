import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { useAction } from '#/ui/use-action';
import { emailSchema } from './account-rules';
import { CaptchaWidget } from './captcha/CaptchaWidget';
import { useCaptcha } from './captcha/use-captcha';
import { AuthScreen } from './components/AuthScreen';
import { EmailField } from './components/EmailField';
import { QuietButton } from './components/QuietButton';
import { maskEmailLocalPart } from './identifier-mask';
import { getRemainingCooldownSeconds, markOtpJustSent } from './otp-cooldown';
import { useOwnUser } from './own-user';
import { requestRecoveryCode } from './password';
import { emailKey } from './signup-code';
import { useRouterInPlace } from './use-router-in-place';

/** Sends the code that allows a new password: to the account's own address when signed in. */
export function ForgotPasswordScreen() {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const routerInPlace = useRouterInPlace();
  const params = useLocalSearchParams<{ returnTo?: string; email?: string }>();
  const { returnTo } = params;
  const user = useOwnUser();
  const captcha = useCaptcha();
  const [typed, setTyped] = useState(params.email ?? '');
  const email = emailKey(user ? (user.email ?? '') : typed);

  const send = useAction(async () => {
    if (!emailSchema.safeParse(email).success) {
      throw new FormError(t('forgotPassword.invalidEmail'));
    }
    const seconds = await getRemainingCooldownSeconds(email);
    if (seconds > 0) throw new FormError(t('forgotPassword.cooldownMessage', { seconds }));
    await requestRecoveryCode(email, captcha.consume());
    markOtpJustSent(email);
    routerInPlace.push({
      pathname: '/otp',
      params: { email, type: 'password_recovery', returnTo },
    });
  });
  const maySend = !send.busy && captcha.ready && !(user && !email);

  const subtitle = !user
    ? t('forgotPassword.subtitle')
    : email
      ? t('forgotPassword.signedInSubtitle', { email: maskEmailLocalPart(email) })
      : t('forgotPassword.noAccountEmail');
  const goBack = () =>
    goBackOr(
      user
        ? '/(app)/(me)/settings/account'
        : { pathname: '/(auth)/signin', params: returnTo ? { returnTo } : {} },
    );

  return (
    <AuthScreen icon="key-outline" title={t('forgotPassword.title')} subtitle={subtitle}>
      {!user && (
        <EmailField
          label={t('forgotPassword.emailLabel')}
          placeholder={t('forgotPassword.emailPlaceholder')}
          value={typed}
          onChangeText={setTyped}
          onSubmitEditing={() => maySend && send.run()}
        />
      )}
      <CaptchaWidget {...captcha.widgetProps} />
      <ErrorTooltip message={send.error} />
      <Button
        title={t(send.busy ? 'signin.sending' : 'forgotPassword.sendButton')}
        disabled={!maySend}
        onPress={send.run}
      />
      <View>
        <QuietButton
          title={t(user ? 'forgotPassword.back' : 'forgotPassword.backToSignin')}
          onPress={goBack}
        />
        <QuietButton
          title={t('forgotPassword.noInboxAccessLink')}
          onPress={() => router.push('/account-recovery')}
        />
      </View>
    </AuthScreen>
  );
}
