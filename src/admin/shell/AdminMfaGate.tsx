import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { classifySupabaseError, FormError, isAnswerLost } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { CaptchaWidget } from '#/features/auth/captcha/CaptchaWidget';
import { useCaptcha } from '#/features/auth/captcha/use-captcha';
import { CodeInput } from '#/features/auth/components/CodeInput';
import { PasswordInput } from '#/features/auth/components/PasswordInput';
import { useOwnUser } from '#/features/auth/own-user';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { SvgDocument } from '#/ui/Svg';
import { LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { type Action, useAction } from '#/ui/use-action';
import { useNetworkStatus } from '#/ui/use-network-status';
import {
  confirmPassword,
  type Enrolment,
  enrollTotp,
  loadMfaFactors,
  recordAdminMfaEnrollment,
  removeUnverifiedFactors,
  sendAdminEmailCode,
  verifyAdminEmailCode,
  verifyTotpCode,
} from './admin-mfa';

type Stage =
  | { step: 'password'; failed?: boolean }
  | { step: 'email' }
  | { step: 'factor'; factorId: string; enrolment?: Enrolment };

/**
 * Asks staff for the code of their authenticator app. Who has none sets one up, for which an open session
 * is not enough: it takes the password and a code sent by e-mail.
 */
export function AdminMfaGate({ onVerified }: { onVerified: () => Promise<unknown> }) {
  const { t } = useTranslation('admin');
  const signOut = useSessionStore((state) => state.signOut);
  const email = useOwnUser()?.email ?? '';
  const factors = useQuery({
    queryKey: ['admin', 'mfa-factors'],
    queryFn: loadMfaFactors,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
  });
  const [next, setNext] = useState<Stage | null>(null);
  if (factors.isPending) return <LoadingState />;

  const factorId = factors.data?.verifiedFactorId;
  const stage: Stage =
    next ??
    (factorId ? { step: 'factor', factorId } : { step: 'password', failed: factors.isError });
  return (
    <Screen title={t('mfa.title')} onBack={() => goBackOr('/')}>
      <Txt color="textSecondary">{t('mfa.explanation')}</Txt>
      {stage.step === 'password' && (
        <PasswordStep
          email={email}
          failed={stage.failed}
          onSent={() => setNext({ step: 'email' })}
        />
      )}
      {stage.step === 'email' && <EmailStep email={email} onProved={setNext} />}
      {stage.step === 'factor' && (
        <FactorStep
          key={stage.factorId}
          factorId={stage.factorId}
          enrolment={stage.enrolment}
          onVerified={onVerified}
          onUnproved={() => setNext({ step: 'password' })}
        />
      )}
      <Button kind="ghost" title={t('mfa.signOut')} onPress={() => signOut()} />
    </Screen>
  );
}

/** A lost connection says nothing about what was typed, nor does a refusal to look at it. */
function wrongInput(error: unknown, text: string) {
  const isOther =
    isAnswerLost(error) ||
    ['tooManyLoginAttempts', 'otpRateLimited'].includes(classifySupabaseError(String(error)));
  return isOther ? error : new FormError(text);
}

function PasswordStep({
  email,
  failed,
  onSent,
}: {
  email: string;
  failed?: boolean;
  onSent: () => void;
}) {
  const { t } = useTranslation('admin');
  const captcha = useCaptcha();
  const [password, setPassword] = useState('');
  const confirm = useAction(async () => {
    await confirmPassword(email, password, captcha.consume());
    setPassword('');
    try {
      await sendAdminEmailCode(email, await captcha.next());
    } catch (error) {
      throw wrongInput(error, t('mfa.setupFailed'));
    }
    onSent();
  });
  return (
    <Step
      title={t('mfa.passwordTitle')}
      explanation={t('mfa.passwordExplanation')}
      button={t('mfa.passwordButton')}
      action={confirm}
      earlierError={failed ? t('mfa.setupFailed') : null}
      ready={email !== '' && password !== '' && captcha.ready}
    >
      {(submit) => (
        <>
          <PasswordInput
            autoFocus
            label={t('mfa.passwordLabel')}
            autoComplete="current-password"
            value={password}
            onChangeText={setPassword}
            onSubmitEditing={submit}
          />
          <CaptchaWidget {...captcha.widgetProps} />
        </>
      )}
    </Step>
  );
}

function EmailStep({ email, onProved }: { email: string; onProved: (next: Stage) => void }) {
  const { t } = useTranslation('admin');
  const [code, setCode] = useState('');
  const [isProved, setProved] = useState(false);
  const prove = useAction(async () => {
    if (!isProved) {
      try {
        await verifyAdminEmailCode(email, code);
      } catch (error) {
        const failure = wrongInput(error, t('mfa.emailInvalidCode'));
        if (failure instanceof FormError) setCode('');
        throw failure;
      }
      // The code is spent: another try only sets up the authenticator.
      setProved(true);
    }
    try {
      const { verifiedFactorId, unverifiedFactorIds } = await loadMfaFactors();
      if (verifiedFactorId) {
        onProved({ step: 'factor', factorId: verifiedFactorId });
        return;
      }
      await removeUnverifiedFactors(unverifiedFactorIds);
      const enrolment = await enrollTotp();
      onProved({ step: 'factor', factorId: enrolment.factorId, enrolment });
    } catch (error) {
      throw wrongInput(error, t('mfa.setupFailed'));
    }
  });
  return (
    <Step
      title={t('mfa.emailTitle')}
      explanation={t('mfa.emailExplanation')}
      button={t('mfa.emailButton')}
      action={prove}
      ready={code.length === CODE_LENGTH}
    >
      {(submit) => <CodeField value={code} onChange={setCode} onSubmit={submit} />}
    </Step>
  );
}

function FactorStep({
  factorId,
  enrolment,
  onVerified,
  onUnproved,
}: {
  factorId: string;
  /** Of an authenticator that is just being set up. */
  enrolment?: Enrolment;
  onVerified: () => Promise<unknown>;
  /** The authenticator was set up without the code sent by e-mail. */
  onUnproved: () => void;
}) {
  const { t } = useTranslation('admin');
  const [code, setCode] = useState('');
  const [isVerified, setVerified] = useState(false);
  const verify = useAction(async () => {
    if (!isVerified) {
      try {
        await verifyTotpCode(factorId, code);
      } catch (error) {
        const failure = wrongInput(error, t('mfa.invalidCode'));
        if (failure instanceof FormError) setCode('');
        throw failure;
      }
      // What fails after this is tried again without another code.
      setVerified(true);
    }
    try {
      await recordAdminMfaEnrollment(factorId);
    } catch (error) {
      if (!String(error).includes('ERR-ADMIN-073')) throw error;
      onUnproved();
      return;
    }
    await onVerified();
  });
  return (
    <Step
      title={t(enrolment ? 'mfa.scanTitle' : 'mfa.codeTitle')}
      explanation={t(enrolment ? 'mfa.scanExplanation' : 'mfa.codeExplanation')}
      button={t(enrolment ? 'mfa.verifyButton' : 'mfa.codeTitle')}
      action={verify}
      ready={code.length === CODE_LENGTH}
    >
      {(submit) => (
        <>
          {enrolment && <Secret {...enrolment} />}
          <CodeField value={code} onChange={setCode} onSubmit={submit} />
        </>
      )}
    </Step>
  );
}

function Secret({ qrSvg, secret }: Enrolment) {
  const colors = useColors();
  const { t } = useTranslation('admin');
  return (
    <>
      {qrSvg && (
        <View style={[styles.qr, { backgroundColor: colors.qrBackground }]}>
          <SvgDocument xml={qrSvg} size={200} />
        </View>
      )}
      <Txt size="sm" color="textSecondary">
        {t('mfa.secretLabel')}
      </Txt>
      <Txt selectable style={styles.secret}>
        {secret}
      </Txt>
    </>
  );
}

const CODE_LENGTH = 6;

function CodeField({
  value,
  onChange,
  onSubmit,
}: {
  value: string;
  onChange: (code: string) => void;
  onSubmit: () => void;
}) {
  const { t } = useTranslation('admin');
  return (
    <CodeInput
      autoFocus
      label={t('mfa.codeLabel')}
      value={value}
      onChange={onChange}
      onSubmitEditing={onSubmit}
    />
  );
}

function Step({
  title,
  explanation,
  button,
  action,
  earlierError,
  ready,
  children,
}: {
  title: string;
  explanation: string;
  button: string;
  action: Action<[]>;
  /** What failed before this step, until it is tried. */
  earlierError?: string | null;
  ready: boolean;
  children: (submit: () => void) => ReactNode;
}) {
  const { t } = useTranslation('admin');
  const [isTried, setTried] = useState(false);
  const isOffline = useNetworkStatus().online === false;
  const disabled = !ready || isOffline;
  const submit = () => {
    if (disabled) return;
    setTried(true);
    void action.run();
  };
  return (
    <Card>
      <Txt heading={2} size="lg" weight="semibold">
        {title}
      </Txt>
      <Txt size="sm" color="textSecondary">
        {explanation}
      </Txt>
      {children(submit)}
      {isOffline && (
        <Txt role="status" size="sm" color="textSecondary">
          {t('mfa.offline')}
        </Txt>
      )}
      <ErrorTooltip message={action.error ?? (isTried ? null : earlierError)} />
      <Button title={button} busy={action.busy} disabled={disabled} onPress={submit} />
    </Card>
  );
}

const styles = StyleSheet.create({
  qr: { alignSelf: 'center', padding: spacing.sm, borderRadius: radius.md },
  secret: { fontFamily: 'monospace' },
});
