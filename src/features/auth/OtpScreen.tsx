import type { Session } from '@supabase/supabase-js';
import { type Href, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { isSafeReturnPath } from '#/core/return-path';
import { routeAfterAuthenticated } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { useCaptcha } from './captcha/use-captcha';
import { finishFlow, otpFlowOf, verifyCode } from './code-flows';
import { AuthScreen } from './components/AuthScreen';
import { CodeInput } from './components/CodeInput';
import { ResendCode } from './components/ResendCode';
import { useRouterInPlace } from './use-router-in-place';
import { useRouterPastCode } from './use-router-past-code';

const NOTHING_ARRIVED = {
  email_signup: 'otp.nothingArrivedSignup',
  // Not the account's address yet.
  email_change: 'otp.nothingArrivedNewEmail',
} as const;

/** Takes the one-time code of every flow that sends one, and goes on with that flow. */
export function OtpScreen() {
  const { t } = useTranslation('auth');
  const router = useRouterInPlace();
  const pastCode = useRouterPastCode();
  const navigation = useNavigation();
  const params = useLocalSearchParams<Record<'email' | 'phone' | 'type' | 'returnTo', string>>();
  const flow = otpFlowOf(params.type);
  const byText = flow === 'phone_change';
  const sentTo = (byText ? params.phone : params.email) ?? '';
  const returnTo = isSafeReturnPath(params.returnTo) ? params.returnTo : undefined;
  const captcha = useCaptcha();
  const [code, setCode] = useState('');
  // An accepted code is spent: what failed after it is tried again without it.
  const [accepted, setAccepted] = useState<Session | null>(null);

  // One that got no answer is refused from then on, if it had arrived.
  const [unanswered, setUnanswered] = useState<string | null>(null);

  const verify = useAction(async () => {
    if (!accepted && code.length < 4) throw new FormError(t('otp.invalidCode'));
    const session =
      accepted ??
      (await verifyCode(flow, sentTo, code, captcha).catch((error: unknown) => {
        setUnanswered(code);
        throw error;
      }));
    if (session === 'incorrectCode' && code === unanswered) throw new FormError(t('otp.spentCode'));
    if (typeof session === 'string') throw new FormError(t(`otp.${session}`));
    setAccepted(session);
    await goOn(session, await finishFlow(flow, sentTo, session));
  });

  async function goOn(session: Session, choosesPassword: boolean) {
    if (choosesPassword) {
      router.replace({ pathname: '/reset-password', params: returnTo ? { returnTo } : {} });
    } else if (flow === 'email_change' || flow === 'phone_change') {
      if (navigation.isFocused()) goBackOr((returnTo as Href) ?? '/(app)/(me)/settings/account');
    } else {
      await routeAfterAuthenticated(session, returnTo, pastCode);
    }
  }

  return (
    <AuthScreen
      icon={byText ? 'chatbubble-ellipses-outline' : 'mail-unread-outline'}
      title={t(byText ? 'otp.title' : 'otp.titleEmail')}
      subtitle={
        sentTo &&
        (byText ? t('otp.subtitle', { phone: sentTo }) : t('otp.subtitleEmail', { email: sentTo }))
      }
      onBack={() => goBackOr('/')}
    >
      <CodeInput
        autoFocus
        label={t('otp.codeLabel')}
        placeholder={t('otp.codePlaceholder')}
        invalid={verify.error !== null}
        value={code}
        onChange={setCode}
        onSubmitEditing={verify.run}
      />
      <ErrorTooltip message={verify.error} />
      <Button
        title={t(verify.busy ? 'otp.verifying' : 'otp.verifyButton')}
        disabled={verify.busy}
        onPress={verify.run}
      />
      {flow === 'email_signup' && sentTo !== '' && <ResendCode email={sentTo} captcha={captcha} />}
      {!byText && (
        <Txt size="sm" color="textSecondary" center>
          {t(NOTHING_ARRIVED[flow as keyof typeof NOTHING_ARRIVED] ?? 'otp.nothingArrived')}
        </Txt>
      )}
    </AuthScreen>
  );
}
