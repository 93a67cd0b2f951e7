import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BackendError, classifySupabaseError } from '#/core/errors';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { type IdentityProof, IdentityStepUp, type IdentityStepUpKind } from './IdentityStepUp';

/** Shorter than the backend has it, so that a form is not refused for its age. */
const PROOF_HOLDS_MS = 15 * 60_000;

export type WhileProved = (change: (proof: IdentityProof) => Promise<void>) => Promise<void>;

export const wantsNewProof = (error: unknown) =>
  classifySupabaseError(String(error)) === 'reauthRequired';

/**
 * Shows the form of a sensitive change once its person has proved again who they are. The form sends
 * the change through `whileProved`, which asks for a new proof when this one no longer counts, and leaves
 * the screen after it.
 */
export function AfterStepUp({
  kind,
  children,
}: {
  kind: IdentityStepUpKind;
  children: (whileProved: WhileProved) => ReactNode;
}) {
  const { t } = useTranslation('common');
  const [proof, setProof] = useState<IdentityProof | null>(null);
  const [wasRefused, setWasRefused] = useState(false);

  function accept(given: IdentityProof) {
    setWasRefused(false);
    setProof(given);
  }

  if (!proof) {
    return (
      <>
        <ErrorTooltip message={wasRefused ? t('error.reauthRequired') : null} />
        <IdentityStepUp kind={kind} onProved={accept} />
      </>
    );
  }
  return children(async (change) => {
    try {
      if (Date.now() - proof.at > PROOF_HOLDS_MS) {
        throw new BackendError({ message: 'ERR-IDENTITY-049: the proof is too old' });
      }
      await change(proof);
    } catch (error) {
      if (wantsNewProof(error)) {
        setWasRefused(true);
        setProof(null);
      }
      throw error;
    }
  });
}
