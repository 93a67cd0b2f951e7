import { useTranslation } from 'react-i18next';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { formatNumericDate } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Notice } from '#/ui/Notice';
import { useAction } from '#/ui/use-action';
import { useNow } from '#/ui/use-now';
import { cancelDeletion } from './deletion';
import { deletionDate } from './deletion-date';

/** Says when the account will be gone, and calls that off. */
export function PendingDeletion({ requestedAt }: { requestedAt: string }) {
  const { t, i18n } = useTranslation('pages');
  const daysLeft = useNow((now) => deletionDate(requestedAt, now).daysLeft);
  const date = useNow((now) =>
    formatNumericDate(deletionDate(requestedAt, now).date, i18n.language),
  );
  const cancel = useAction(cancelDeletion, {
    describe: (error) => errorText(error, t('deleteAccount.cancelError')),
  });
  return (
    <>
      <Notice
        tone="warning"
        title={t('deleteAccount.pendingTitle')}
        text={t('deleteAccount.pendingBody', {
          count: daysLeft,
          date,
        })}
      />
      <ErrorTooltip message={cancel.error} />
      <Button
        title={t('deleteAccount.cancelButton')}
        busy={cancel.busy}
        onPress={() => cancel.run()}
      />
    </>
  );
}
