import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { PhoneInput } from '#/features/auth/components/PhoneInput';
import { SUPPORTED_COUNTRIES } from '#/features/auth/countries';
import { splitE164Phone, toE164Phone } from '#/features/auth/phone';
import { signInDetailsQuery } from '#/features/auth/sign-in-details';
import { LoadedForm } from '#/ui/Loaded';
import { SettingsScreen } from '../SettingsScreen';
import { AfterStepUp, type WhileProved } from './AfterStepUp';
import { NewAddressForm } from './NewAddressForm';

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

  const readAddress = () => {
    const phone = toE164Phone(typed, country.iso2);
    if (!phone) throw new FormError(t('accountSecurity.invalidPhone'));
    if (phone === current) throw new FormError(t('accountSecurity.samePhone'));
    return { phone };
  };

  return (
    <NewAddressForm
      explanation={t('accountSecurity.newPhoneExplanation')}
      readAddress={readAddress}
      whileProved={whileProved}
    >
      {(submit) => (
        <PhoneInput
          label={t('accountSecurity.newPhoneLabel')}
          pickerTitle={t('auth:signin.countryPickerTitle')}
          country={country}
          onChangeCountry={setCountry}
          value={typed}
          onChangeValue={setTyped}
          onSubmitEditing={submit}
        />
      )}
    </NewAddressForm>
  );
}
