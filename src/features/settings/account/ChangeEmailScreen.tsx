import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { useSessionStore } from '#/core/session';
import { emailSchema, newAccountEmailSchema } from '#/features/auth/account-rules';
import { EmailField } from '#/features/auth/components/EmailField';
import { emailKey } from '#/features/auth/signup-code';
import { Notice } from '#/ui/Notice';
import { SettingsScreen } from '../SettingsScreen';
import { AfterStepUp, type WhileProved } from './AfterStepUp';
import { NewAddressForm } from './NewAddressForm';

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
  const hasGoogle = useSessionStore(({ session }) =>
    session?.user.identities?.some(({ provider }) => provider === 'google'),
  );

  const readAddress = () => {
    const email = emailKey(typed);
    if (!emailSchema.safeParse(email).success) {
      throw new FormError(t('accountSecurity.invalidEmail'));
    }
    if (!newAccountEmailSchema.safeParse(email).success) {
      throw new FormError(t('accountSecurity.emailPlusAlias'));
    }
    if (email === emailKey(current)) throw new FormError(t('accountSecurity.sameEmail'));
    return { email };
  };

  return (
    <NewAddressForm
      explanation={t('accountSecurity.newEmailExplanation')}
      readAddress={readAddress}
      whileProved={whileProved}
    >
      {(submit) => (
        <>
          <EmailField
            autoFocus
            label={t('accountSecurity.newEmailLabel')}
            placeholder={t('accountSecurity.newEmailPlaceholder')}
            value={typed}
            onChangeText={setTyped}
            onSubmitEditing={submit}
          />
          {hasGoogle && <Notice text={t('accountSecurity.newEmailEndsGoogle')} />}
        </>
      )}
    </NewAddressForm>
  );
}
