import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { PhoneInput } from '#/features/auth/components/PhoneInput';
import { SUPPORTED_COUNTRIES } from '#/features/auth/countries';
import { splitE164Phone, toE164Phone } from '#/features/auth/phone';
import { signInDetailsQuery } from '#/features/auth/sign-in-details';
import { useMfaGate } from '#/features/auth/use-mfa-gate';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadedForm } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { SettingsScreen } from '../SettingsScreen';
import { AfterStepUp, type WhileProved } from './AfterStepUp';
import { changeAddress } from './account-changes';

const ACCOUNT = '/(app)/(me)/settings/account';

export function ChangePhoneScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('accountSecurity.changePhoneTitle')} parent={ACCOUNT}>
      {(accountId) => (
        <AfterStepUp kind="phone">
          {(whileProved) => <NewPhone accountId={accountId} whileProved={whileProved} />}
        </AfterStepUp>
      )}
    </SettingsScreen>
  );
}

function NewPhone({ accountId, whileProved }: { accountId: string; whileProved: WhileProved }) {
  const query = useQuery(signInDetailsQuery(accountId));
  return (
    <LoadedForm query={query}>
      {({ phone, declared_phone }) => (
        <NewPhoneForm
          current={phone}
          // Given at sign-up and not confirmed since: most come here to do that.
          suggested={phone ? null : declared_phone}
          whileProved={whileProved}
        />
      )}
    </LoadedForm>
  );
}

function NewPhoneForm({
  current,
  suggested,
  whileProved,
}: {
  current: string | null;
  suggested: string | null;
  whileProved: WhileProved;
}) {
  const { t } = useTranslation(['pages', 'auth']);
  const start = suggested ? splitE164Phone(suggested) : null;
  const [country, setCountry] = useState(start?.country ?? SUPPORTED_COUNTRIES[0]!);
  const [typed, setTyped] = useState(start?.nationalNumber ?? '');
  const mfa = useMfaGate();

  const send = useAction(async () => {
    const phone = toE164Phone(typed, country.iso2);
    if (!phone) throw new FormError(t('accountSecurity.invalidPhone'));
    if (phone === current) throw new FormError(t('accountSecurity.samePhone'));
    if (!(await mfa.pass())) return;
    await whileProved(async () => {
      await changeAddress({ phone });
      // Whoever gives the code, or goes back from there, is done with this screen.
      goBackOr(ACCOUNT);
      const params = { phone, type: 'phone_change', returnTo: ACCOUNT };
      router.push({ pathname: '/otp', params });
    });
  });

  return (
    <>
      <Txt>{t('accountSecurity.newPhoneExplanation')}</Txt>
      <PhoneInput
        label={t('accountSecurity.newPhoneLabel')}
        pickerTitle={t('auth:signin.countryPickerTitle')}
        country={country}
        onChangeCountry={setCountry}
        value={typed}
        onChangeValue={setTyped}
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
