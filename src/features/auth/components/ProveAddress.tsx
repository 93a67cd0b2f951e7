import type { Session } from '@supabase/supabase-js';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { CaptchaWidget } from '../captcha/CaptchaWidget';
import { useCaptcha } from '../captcha/use-captcha';
import { type OtpFlowType, requestOwnCode } from '../code-flows';
import { QuietButton } from './QuietButton';

/** Sends a code to the account's address and leads to where it is entered; or lets one sign out. */
export function ProveAddress({
  user,
  flow,
  sendLabel,
  signOutLabel,
}: {
  user: Session['user'];
  flow: OtpFlowType;
  sendLabel: string;
  signOutLabel: string;
}) {
  const { t } = useTranslation('auth');
  const router = useRouter();
  const signOut = useSessionStore((state) => state.signOut);
  const captcha = useCaptcha();
  const [error, setError] = useState<string | null>(null);
  const [sending, setSending] = useState(false);

  async function send(email: string) {
    setError(null);
    setSending(true);
    try {
      await requestOwnCode(email, captcha.consume());
      router.push({ pathname: '/otp', params: { email, type: flow } });
    } catch (failure) {
      setError(errorText(failure));
    } finally {
      setSending(false);
    }
  }

  return (
    <>
      <CaptchaWidget {...captcha.widgetProps} />
      <ErrorTooltip message={error} />
      <Button
        title={sending ? t('signin.sending') : sendLabel}
        disabled={sending || !user.email || !captcha.ready}
        onPress={() => user.email && send(user.email)}
      />
      <QuietButton title={signOutLabel} onPress={() => void signOut()} />
    </>
  );
}
