import type { Session } from '@supabase/supabase-js';
import { useTranslation } from 'react-i18next';
import { useSessionStore } from '#/core/session';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { useAction } from '#/ui/use-action';
import { CaptchaWidget } from '../captcha/CaptchaWidget';
import { useCaptcha } from '../captcha/use-captcha';
import type { OtpFlowType } from '../code-flows';
import { requestOwnCode } from '../entry';
import { useRouterInPlace } from '../use-router-in-place';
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
  const router = useRouterInPlace();
  const signOut = useSessionStore((state) => state.signOut);
  const captcha = useCaptcha();
  const send = useAction(async (email: string) => {
    await requestOwnCode(email, captcha.consume());
    router.push({ pathname: '/otp', params: { email, type: flow } });
  });

  return (
    <>
      <CaptchaWidget {...captcha.widgetProps} />
      <ErrorTooltip message={send.error} />
      <Button
        title={send.busy ? t('signin.sending') : sendLabel}
        disabled={send.busy || !user.email || !captcha.ready}
        onPress={() => user.email && send.run(user.email)}
      />
      <QuietButton title={signOutLabel} onPress={() => void signOut()} />
    </>
  );
}
