import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError, isAnswerLost } from '#/core/errors';
import { CaptchaWidget } from '#/features/auth/captcha/CaptchaWidget';
import { useCaptcha } from '#/features/auth/captcha/use-captcha';
import { CodeInput } from '#/features/auth/components/CodeInput';
import { requestOwnCode } from '#/features/auth/entry';
import { maskEmailLocalPart } from '#/features/auth/identifier-mask';
import { OTP_COOLDOWN_SECONDS } from '#/features/auth/otp-cooldown';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { proveByCode } from './account-changes';

/** The proof for an account without a password: a code sent to its address. */
export function EmailCodeStepUp({ email, onProved }: { email: string; onProved: () => void }) {
  const { t } = useTranslation('pages');
  const captcha = useCaptcha();
  const [sentAt, setSentAt] = useState<number | null>(null);
  const [code, setCode] = useState('');

  const send = useAction(async () => {
    const elapsed = sentAt === null ? OTP_COOLDOWN_SECONDS : (Date.now() - sentAt) / 1000;
    const seconds = Math.ceil(OTP_COOLDOWN_SECONDS - elapsed);
    if (seconds > 0) throw new FormError(t('accountSecurity.stepUpEmailCooldown', { seconds }));
    await requestOwnCode(email, captcha.consume());
    verify.reset();
    setSentAt(Date.now());
  });
  const verify = useAction(async () => {
    send.reset();
    try {
      await proveByCode(email, code);
    } catch (error) {
      // A lost connection says nothing about the code.
      if (isAnswerLost(error)) throw error;
      throw new FormError(t('accountSecurity.stepUpEmailInvalidCode'));
    }
    onProved();
  });
  const busy = send.busy || verify.busy;
  const mayVerify = !busy && code.length >= 6;
  const sendButton = (
    <Button
      kind={sentAt === null ? 'primary' : 'ghost'}
      title={t('accountSecurity.stepUpEmailSendButton')}
      busy={send.busy}
      disabled={busy || !captcha.ready}
      onPress={() => send.run()}
    />
  );

  return (
    <>
      <Txt>{t('accountSecurity.stepUpEmailExplanation', { email: maskEmailLocalPart(email) })}</Txt>
      {sentAt !== null && (
        <>
          <Txt color="textSecondary">{t('accountSecurity.stepUpEmailSent')}</Txt>
          <CodeInput
            autoFocus
            label={t('accountSecurity.stepUpEmailCodeLabel')}
            length={8}
            value={code}
            onChange={setCode}
            onSubmitEditing={() => mayVerify && verify.run()}
          />
        </>
      )}
      <ErrorTooltip message={send.error ?? verify.error} />
      {sentAt !== null && (
        <Button
          title={t('accountSecurity.stepUpEmailVerifyButton')}
          busy={verify.busy}
          disabled={!mayVerify}
          onPress={() => verify.run()}
        />
      )}
      <CaptchaWidget {...captcha.widgetProps} />
      {sendButton}
    </>
  );
}
