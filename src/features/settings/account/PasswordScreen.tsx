import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { NewPasswordForm } from '#/features/auth/components/NewPasswordForm';
import { replacePassword } from '#/features/auth/password';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { SettingsScreen } from '../SettingsScreen';
import { AfterStepUp, type WhileProved, wantsNewProof } from './AfterStepUp';

const ACCOUNT = '/(app)/(me)/settings/account';

/** Sets the account's first password, or another one. */
export function PasswordScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('accountSecurity.passwordScreenTitle')} parent={ACCOUNT}>
      {() => (
        <AfterStepUp kind="password">
          {(whileProved) => <NewPassword whileProved={whileProved} />}
        </AfterStepUp>
      )}
    </SettingsScreen>
  );
}

function NewPassword({ whileProved }: { whileProved: WhileProved }) {
  const { t } = useTranslation(['pages', 'auth']);
  const [needsRecovery, setNeedsRecovery] = useState(false);

  const navigation = useNavigation();
  const save = (password: string) =>
    whileProved(async (proof) => {
      try {
        await replacePassword(password, proof.password);
      } catch (error) {
        // An account without a password has no better proof to give here.
        if (proof.password || !wantsNewProof(error)) throw error;
        setNeedsRecovery(true);
        throw new FormError(t('accountSecurity.useRecoveryInstead'));
      }
      if (navigation.isFocused()) goBackOr(ACCOUNT);
    });

  return (
    <>
      <Txt>{t('accountSecurity.newPasswordExplanation')}</Txt>
      <NewPasswordForm onSave={save}>
        {needsRecovery && (
          <Button
            title={t('auth:signin.forgotPasswordLink')}
            onPress={() =>
              router.push({ pathname: '/forgot-password', params: { returnTo: ACCOUNT } })
            }
          />
        )}
      </NewPasswordForm>
    </>
  );
}
