import { router, useNavigation } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { classifySupabaseError, errorText } from '#/core/errors';
import { useMfaGate } from '#/features/auth/use-mfa-gate';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import type { WhileProved } from './AfterStepUp';
import { changeAddress } from './account-changes';

const ACCOUNT = '/(app)/(me)/settings/account';

/** Asks for a new e-mail address or phone number, and has a code sent there. */
export function NewAddressForm({
  explanation,
  readAddress,
  whileProved,
  children,
}: {
  explanation: string;
  /** What was typed; throws a `FormError` if it can't be used. */
  readAddress: () => { email: string } | { phone: string };
  whileProved: WhileProved;
  /** The field, which calls `submit` when its typing ends. */
  children: (submit: () => void) => ReactNode;
}) {
  const { t } = useTranslation('pages');
  const mfa = useMfaGate();
  const navigation = useNavigation();
  const send = useAction(
    async () => {
      const address = readAddress();
      if (!(await mfa.pass())) return;
      await whileProved(async () => {
        await changeAddress(address);
        if (!navigation.isFocused()) return;
        // Leaves this form first, so that "back" from the code screen leads to the account.
        goBackOr(ACCOUNT);
        const type = 'email' in address ? 'email_change' : 'phone_change';
        router.push({ pathname: '/otp', params: { ...address, type, returnTo: ACCOUNT } });
      });
    },
    {
      describe: (error) =>
        classifySupabaseError(String(error)) === 'duplicate'
          ? t('accountSecurity.addressTaken')
          : errorText(error),
    },
  );
  const submit = () => void send.run();
  return (
    <>
      <Txt>{explanation}</Txt>
      {children(submit)}
      {mfa.field}
      <ErrorTooltip message={send.error} />
      <Button title={t('accountSecurity.sendCodeButton')} busy={send.busy} onPress={submit} />
    </>
  );
}
