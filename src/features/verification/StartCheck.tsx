/*
 * Offers a button that opens a sheet for a phone number and, once the number is accepted, starts
 * the check for one request. The fields show what was typed, else a suggestion made from the
 * account's declared number, else the first supported country with an empty number. Two actions
 * run in turn: `proceed` validates and closes the sheet, then `start` makes the calls. A bad
 * number is therefore reported inside the sheet, and a failed start beside the outer button.
 */
import { useQuery } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { FormError } from '#/core/errors';
import { PhoneInput } from '#/features/auth/components/PhoneInput';
import { SUPPORTED_COUNTRIES } from '#/features/auth/countries';
import { splitE164Phone, toE164Phone } from '#/features/auth/phone';
import { BottomSheet } from '#/ui/BottomSheet';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { CancelButton } from '#/ui/FormButtons';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import {
  declaredPhoneQuery,
  type IdentityVerificationRequest,
  runIdentityCheck,
} from './verification';

/** Asks for a number to be reached at, then opens the check of the person's papers. */
export function StartCheck({
  actor,
  request,
}: {
  actor: ActiveActor;
  request: IdentityVerificationRequest;
}) {
  const { t } = useTranslation('pages');
  const navigation = useNavigation();
  const { data: declared } = useQuery(declaredPhoneQuery(actor.accountId));
  const [asking, setAsking] = useState(false);
  const known = declared ? splitE164Phone(declared) : null;
  const suggested = {
    country: known?.country ?? SUPPORTED_COUNTRIES[0]!,
    number: known?.nationalNumber ?? '',
  };
  // The suggestion may arrive after the sheet has opened, but not into what somebody is typing.
  const [typed, setTyped] = useState<typeof suggested | null>(null);
  const { country, number } = typed ?? suggested;
  // The first edit copies the whole suggestion into `typed`, so choosing only a country also fixes
  // the number shown at that moment.
  const change = (part: Partial<typeof suggested>) =>
    setTyped((current) => ({ ...(current ?? suggested), ...part }));

  // `isFocused` is handed over as a function, not as a value: `runIdentityCheck` calls it after
  // the server has answered, when the person may have left this screen.
  const start = useAction((phone: string) =>
    runIdentityCheck(actor, request.id, phone, navigation.isFocused),
  );
  const proceed = useAction(async () => {
    const phone = toE164Phone(number, country.iso2);
    if (!phone) throw new FormError(t('identityVerification.invalidPhone'));
    setAsking(false);
    // Not awaited, so `proceed` ends here and the wait shows as `start.busy` on the outer button.
    void start.run(phone);
  });

  const ask = () => {
    // Each opening drops what was typed before, so the fields begin again from the suggestion.
    setTyped(null);
    proceed.reset();
    setAsking(true);
  };

  return (
    <>
      <ErrorTooltip message={start.error} />
      <Button title={t('identityVerification.startButton')} busy={start.busy} onPress={ask} />
      <BottomSheet
        title={t('identityVerification.phoneTitle')}
        visible={asking}
        onClose={() => setAsking(false)}
      >
        <Txt color="textSecondary">{t('identityVerification.phoneHint')}</Txt>
        <PhoneInput
          label={t('identityVerification.phoneLabel')}
          value={number}
          onChangeValue={(value) => change({ number: value })}
          country={country}
          onChangeCountry={(chosen) => change({ country: chosen })}
        />
        <ErrorTooltip message={proceed.error} />
        <Button title={t('common:continue')} onPress={() => proceed.run()} />
        <CancelButton style={{ alignSelf: 'center' }} onPress={() => setAsking(false)} />
      </BottomSheet>
    </>
  );
}
