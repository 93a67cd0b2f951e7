import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { emailSchema, newAccountEmailSchema } from '#/features/auth/account-rules';
import { EmailField } from '#/features/auth/components/EmailField';
import { emailKey } from '#/features/auth/signup-code';
import { useMfaGate } from '#/features/auth/use-mfa-gate';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { SettingsScreen } from '../SettingsScreen';
import { AfterStepUp, type WhileProved } from './AfterStepUp';
import { changeAddress } from './account-changes';

const ACCOUNT = '/(app)/(me)/settings/account';

export function ChangeEmailScreen() {
  const { t } = useTranslation('pages');
  const current = useSessionStore((state) => state.session?.user.email);
  return (
    <SettingsScreen
      title={t(`accountSecurity.${current ? 'changeEmailTitle' : 'addEmailTitle'}`)}
      parent={ACCOUNT}
    >
      {() => (
        <AfterStepUp kind="email">
          {(whileProved) => <NewEmailForm current={current} whileProved={whileProved} />}
        </AfterStepUp>
      )}
    </SettingsScreen>
  );
}

function NewEmailForm({
  current = '',
  whileProved,
}: {
  current?: string;
  whileProved: WhileProved;
}) {
  const { t } = useTranslation('pages');
  const [typed, setTyped] = useState('');
  const email = emailKey(typed);
  const mfa = useMfaGate();

  function findProblem() {
    if (!emailSchema.safeParse(email).success) return t('accountSecurity.invalidEmail');
    if (!newAccountEmailSchema.safeParse(email).success) return t('accountSecurity.emailPlusAlias');
    if (email === emailKey(current)) return t('accountSecurity.sameEmail');
    return null;
  }

  const send = useAction(async () => {
    const problem = findProblem();
    if (problem) throw new FormError(problem);
    if (!(await mfa.pass())) return;
    await whileProved(async () => {
      await changeAddress({ email });
      // Whoever gives the code, or goes back from there, is done with this screen.
      goBackOr(ACCOUNT);
      const params = { email, type: 'email_change', returnTo: ACCOUNT };
      router.push({ pathname: '/otp', params });
    });
  });

  return (
    <>
      <Txt>{t('accountSecurity.newEmailExplanation')}</Txt>
      <EmailField
        autoFocus
        label={t('accountSecurity.newEmailLabel')}
        placeholder={t('accountSecurity.newEmailPlaceholder')}
        value={typed}
        onChangeText={setTyped}
        onSubmitEditing={() => send.run()}
      />
      {mfa.field}
      <ErrorTooltip message={send.error} />
      <Button
        title={t('accountSecurity.sendCodeButton')}
        busy={send.busy}
        onPress={() => send.run()}
      />
    </>
  );
}
