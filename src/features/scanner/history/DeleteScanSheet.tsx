import { useNavigation } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { useAction } from '#/ui/use-action';
import { deleteScan, type PastScan } from './scan-history';

type Scan = Pick<PastScan, 'action' | 'id'>;

/** Asks before it deletes the scan that it is given; after a failure it stays, for another try. */
export function DeleteScanSheet({
  scan,
  onClose,
  onDeleted,
}: {
  scan: Scan | null;
  onClose: () => void;
  onDeleted?: () => void;
}) {
  const { t } = useTranslation('scanner');
  const navigation = useNavigation();
  const { run, busy, error, reset } = useAction(deleteScan);
  const close = () => {
    reset();
    onClose();
  };
  const confirm = async () => {
    if (!scan || !(await run(scan))) return;
    close();
    if (navigation.isFocused()) onDeleted?.();
  };
  return (
    <ConfirmDeleteSheet
      visible={scan !== null}
      message={error ?? t('history.deleteConfirm')}
      loading={busy}
      onCancel={close}
      onConfirm={confirm}
    />
  );
}
