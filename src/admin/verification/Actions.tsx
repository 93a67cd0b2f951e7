/*
 * Offers the decisions that fit where a request stands: authorize, approve or reject while it is
 * open, revoke once it is approved, and otherwise a note that it has been decided. The buttons
 * share one action, and with it one busy state and one error message. `button` wraps the work of
 * each into the props it needs, and `running` records which one was pressed. The status belongs to
 * the parent, so the panel changes only when a new one is passed in.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import { isOpenStatus } from '#/features/verification/verification';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { SectionHeader } from '../kit/dashboard-kit';
import {
  authorizeRequest,
  decideRequest,
  revokeVerification,
  type VerificationStatus,
} from './requests';

/** What can be decided about a request, by where it stands. */
export function Actions({ id, status }: { id: string; status: VerificationStatus }) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  const [rejectReason, setRejectReason] = useState('');
  const [revokeReason, setRevokeReason] = useState('');
  // Keeps the last button pressed even after its work has ended, so it means something only
  // together with `action.busy`.
  const [running, setRunning] = useState<'authorize' | 'approve' | 'reject' | 'revoke'>();
  // Runs whatever work it is handed, which lets four different requests share one busy flag and
  // one error.
  const action = useAction((work: () => Promise<void>) => work());
  // What stood in the way may be out of it.
  const forgetError = useEffectEvent(action.reset);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the status tells when
  useEffect(() => forgetError(), [status]);
  // While approving, the approve button shows as busy and the others on screen are disabled, so
  // two decisions can't be started side by side.
  const button = (name: NonNullable<typeof running>, work: () => Promise<void>) => ({
    busy: action.busy && running === name,
    disabled: action.busy && running !== name,
    onPress: () => {
      setRunning(name);
      void action.run(work);
    },
  });
  // Runs inside the shared action, so the error thrown for a missing reason is shown like a failed
  // request.
  const revoke = async () => {
    // Trimmed first, so a reason made of spaces alone counts as missing and nothing is sent.
    const reason = revokeReason.trim();
    if (!reason) throw new FormError(t('revokeReasonRequired'));
    await revokeVerification(id, reason);
    // Reached only after success; when the request fails, the typed reason stays in the field for
    // another try.
    setRevokeReason('');
  };

  if (isOpenStatus(status)) {
    // Authorizing is offered for PENDING alone, while approving and rejecting stay available in
    // the other open statuses too.
    const isPending = status === 'PENDING';
    return (
      <View style={styles.actions}>
        <ErrorTooltip message={action.error} />
        {isPending && (
          <Button
            title={t('authorizeButton')}
            {...button('authorize', () => authorizeRequest(id))}
          />
        )}
        <ReasonField
          label={t('rejectReasonPlaceholder')}
          value={rejectReason}
          onChange={setRejectReason}
        />
        <View style={styles.pair}>
          <Button
            kind="success"
            title={t('approveButton')}
            style={styles.fill}
            {...button('approve', () => decideRequest(id, 'APPROVED', ''))}
          />
          <Button
            kind="danger"
            title={t('rejectButton')}
            style={styles.fill}
            {...button('reject', () => decideRequest(id, 'REJECTED', rejectReason.trim()))}
          />
        </View>
      </View>
    );
  }
  return (
    <>
      <ErrorTooltip message={action.error} />
      {status === 'APPROVED' ? (
        <Card>
          <SectionHeader title={t('revokeTitle')} />
          <Txt size="sm" color="textSecondary">
            {t('revokeHint')}
          </Txt>
          <ReasonField
            label={t('revokeReasonPlaceholder')}
            value={revokeReason}
            onChange={setRevokeReason}
          />
          <Button kind="danger" title={t('revokeButton')} {...button('revoke', revoke)} />
        </Card>
      ) : (
        <Txt color="textSecondary" center>
          {t('alreadyDecided')}
        </Txt>
      )}
    </>
  );
}

/**
 * Declared outside `Actions` to stay the same component between renders. Created inside it, the
 * field would be mounted anew at each letter and lose the focus.
 */
const ReasonField = ({
  label,
  value,
  onChange,
}: {
  label: string;
  value: string;
  onChange: (reason: string) => void;
}) => (
  <TextField
    hideLabel
    label={label}
    placeholder={label}
    value={value}
    onChangeText={onChange}
    maxLength={500}
    multiline
    numberOfLines={2}
  />
);

const styles = StyleSheet.create({
  actions: { gap: spacing.md },
  pair: { flexDirection: 'row', gap: spacing.sm },
  fill: { flex: 1 },
});
