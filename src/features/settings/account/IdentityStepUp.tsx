import type { User } from '@supabase/supabase-js';
import { useQuery } from '@tanstack/react-query';
import { router, useNavigation, usePathname } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSessionStore } from '#/core/session';
import { CaptchaWidget } from '#/features/auth/captcha/CaptchaWidget';
import { useCaptcha } from '#/features/auth/captcha/use-captcha';
import { PasswordInput } from '#/features/auth/components/PasswordInput';
import { signInDetailsQuery } from '#/features/auth/sign-in-details';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { useMounted } from '#/ui/use-mounted';
import { type AccountAddress, provePassword } from './account-changes';
import { EmailCodeStepUp } from './EmailCodeStepUp';

/** The sensitive change that a proof is asked for. */
export type IdentityStepUpKind = 'email' | 'phone' | 'password' | 'deletion';

export interface IdentityProof {
  /** When it was given, in milliseconds. */
  at: number;
  /** The current password, if that was the proof: a new one is set with it. */
  password?: string;
}

interface Props {
  kind: IdentityStepUpKind;
  onProved: (proof: IdentityProof) => void;
}

/** Asks the signed-in person to prove again that the account is theirs. */
export function IdentityStepUp({ kind, onProved }: Props) {
  const user = useSessionStore((state) => state.session?.user);
  return user && <StepUpOf key={user.id} user={user} kind={kind} onProved={onProved} />;
}

/** On a slow network the proof may come when the person has cancelled or left: it counts no more then. */
function useWhileShown(onProved: Props['onProved']): Props['onProved'] {
  const navigation = useNavigation();
  const isMounted = useMounted();
  return (proof) => {
    if (isMounted.current && navigation.isFocused()) onProved(proof);
  };
}

function StepUpOf({ user, kind, ...props }: Props & { user: User }) {
  const onProved = useWhileShown(props.onProved);
  const query = useQuery(signInDetailsQuery(user.id));
  return (
    <Loaded query={query}>
      {({ email, phone, has_password }) => {
        // Not those of the session, which another device may have changed since.
        if (has_password) return <PasswordStepUp address={{ email, phone }} onProved={onProved} />;
        if (kind === 'password' && email) {
          return <EmailCodeStepUp email={email} onProved={() => onProved({ at: Date.now() })} />;
        }
        return <PasswordMissing />;
      }}
    </Loaded>
  );
}

function PasswordMissing() {
  const { t } = useTranslation('pages');
  return (
    <>
      <Txt>{t('accountSecurity.stepUpNoPassword')}</Txt>
      <Button
        title={t('accountSecurity.stepUpNoPasswordButton')}
        onPress={() => router.push('/(app)/(me)/settings/account/password')}
      />
    </>
  );
}

function PasswordStepUp({
  address,
  onProved,
}: Pick<Props, 'onProved'> & { address: AccountAddress }) {
  const { t } = useTranslation(['pages', 'auth']);
  const returnTo = usePathname();
  const captcha = useCaptcha();
  const [password, setPassword] = useState('');
  const confirm = useAction(async () => {
    await provePassword(address, password, captcha.consume());
    onProved({ at: Date.now(), password });
  });
  const mayConfirm = password !== '' && captcha.ready && !confirm.busy;
  return (
    <>
      <Txt>{t('accountSecurity.stepUpPasswordExplanation')}</Txt>
      <PasswordInput
        autoFocus
        label={t('accountSecurity.currentPasswordLabel')}
        autoComplete="current-password"
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={() => mayConfirm && confirm.run()}
      />
      <CaptchaWidget {...captcha.widgetProps} />
      <ErrorTooltip message={confirm.error} />
      <Button
        title={t('accountSecurity.stepUpPasswordButton')}
        busy={confirm.busy}
        disabled={!mayConfirm}
        onPress={() => confirm.run()}
      />
      <Button
        kind="ghost"
        title={t('auth:signin.forgotPasswordLink')}
        onPress={() => router.push({ pathname: '/forgot-password', params: { returnTo } })}
      />
    </>
  );
}
