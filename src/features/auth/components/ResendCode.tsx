import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { classifySupabaseError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { useAction } from '#/ui/use-action';
import { CaptchaWidget } from '../captcha/CaptchaWidget';
import type { CaptchaHandle } from '../captcha/use-captcha';
import { resendSignupCode } from '../entry';
import { markOtpJustSent, OTP_COOLDOWN_SECONDS } from '../otp-cooldown';
import { useResendCooldown } from '../use-resend-cooldown';

/** Sends the code of a new account again, not more often than the service allows. */
export function ResendCode({ email, captcha }: { email: string; captcha: CaptchaHandle }) {
  const { t } = useTranslation('auth');
  const { seconds, start } = useResendCooldown(email);
  const [sent, setSent] = useState(false);

  const resend = useAction(async () => {
    setSent(false);
    try {
      await resendSignupCode(email, captcha.consume());
    } catch (failure) {
      if (classifySupabaseError(String(failure)) === 'otpRateLimited') {
        markOtpJustSent(email);
        start(OTP_COOLDOWN_SECONDS);
      }
      throw failure;
    }
    start(OTP_COOLDOWN_SECONDS);
    setSent(true);
  });

  return (
    <>
      <ErrorTooltip message={resend.error} />
      <View role="status">
        <ErrorTooltip variant="hint" message={sent ? t('otp.resendSent') : null} />
      </View>
      {seconds === 0 && <CaptchaWidget {...captcha.widgetProps} />}
      <Button
        kind="ghost"
        title={seconds > 0 ? t('otp.resendCountdown', { seconds }) : t('otp.resendButton')}
        disabled={seconds > 0 || resend.busy || !captcha.ready}
        onPress={resend.run}
      />
    </>
  );
}
