/*
 * Collects a new password in two fields and saves it through `onSave`. Either field's submit key
 * and the button run the same `save` action, which checks first for an obstacle, then the
 * password, then the second factor. A problem found on the way is thrown and appears above the
 * button.
 */
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { useAction } from '#/ui/use-action';
import { passwordSchema } from '../account-rules';
import { useMfaGate } from '../use-mfa-gate';
import { PasswordInput } from './PasswordInput';

/** Takes a new password twice, and the second factor where the account has one. */
export function NewPasswordForm({
  findObstacle,
  onSave,
  children,
}: {
  /** The text of what keeps any password from being saved; null when nothing does. */
  findObstacle?: () => string | null;
  onSave: (password: string) => Promise<void>;
  children?: ReactNode;
}) {
  const { t } = useTranslation('pages');
  const [password, setPassword] = useState('');
  const [repeated, setRepeated] = useState('');
  const mfa = useMfaGate();

  // The rules come before the comparison, so two equal but unacceptable passwords get the text
  // about the rules.
  function findProblem() {
    if (!passwordSchema.safeParse(password).success) return t('accountSecurity.passwordRules');
    if (password !== repeated) return t('accountSecurity.passwordMismatch');
    return null;
  }

  const save = useAction(async () => {
    // The caller's obstacle goes first, since no other password would help against it;
    // `findProblem` runs only when there is none.
    const problem = findObstacle?.() ?? findProblem();
    if (problem) throw new FormError(problem);
    // The second factor is asked for only once the password is acceptable. When `pass` gives
    // false, nothing is saved and no error is thrown here; `mfa.field` below is where the gate
    // shows its input.
    if (await mfa.pass()) await onSave(password);
  });

  return (
    <>
      <PasswordInput
        label={t('accountSecurity.newPasswordLabel')}
        autoComplete="new-password"
        value={password}
        onChangeText={setPassword}
        onSubmitEditing={save.run}
      />
      <PasswordInput
        label={t('accountSecurity.confirmPasswordLabel')}
        autoComplete="new-password"
        value={repeated}
        onChangeText={setRepeated}
        onSubmitEditing={save.run}
      />
      {mfa.field}
      <ErrorTooltip message={save.error} />
      <Button title={t('accountSecurity.savePasswordButton')} busy={save.busy} onPress={save.run} />
      {children}
    </>
  );
}
