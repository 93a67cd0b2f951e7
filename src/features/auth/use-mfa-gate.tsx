import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FormError } from '#/core/errors';
import { MfaCodeField } from './components/MfaCodeField';
import { passMfaGateIfNeeded } from './mfa';

/** The second factor inside a form: its field appears once the account turns out to need it. */
export function useMfaGate() {
  const { t } = useTranslation('auth');
  const [code, setCode] = useState<string | null>(null);

  /** Whether the form may be sent now; false when the code has yet to be typed. */
  async function pass(): Promise<boolean> {
    const result = await passMfaGateIfNeeded(code);
    if (result !== 'ok') setCode((typed) => typed ?? '');
    if (result === 'invalid') throw new FormError(t('resetPassword.mfaInvalid'));
    return result === 'ok';
  }

  return { pass, field: code !== null && <MfaCodeField value={code} onChange={setCode} /> };
}
