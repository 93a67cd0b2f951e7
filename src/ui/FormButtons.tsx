import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button, type ButtonProps } from './Button';
import { spacing } from './tokens';

/** Cancels a form. */
export function CancelButton(props: Omit<ButtonProps, 'title'>) {
  const { t } = useTranslation('common');
  return <Button compact kind="ghost" title={t('cancel')} {...props} />;
}

/** Submits a form. Its title is "Save" unless another is given. */
export function SaveButton({ title, ...props }: Omit<ButtonProps, 'title'> & { title?: string }) {
  const { t } = useTranslation('common');
  return <Button compact title={title ?? t('save')} {...props} />;
}

/** The end of a short form in a sheet or dialog. */
export function FormButtons({
  busy,
  disabled,
  saveTitle,
  danger,
  onCancel,
  onSave,
}: {
  busy?: boolean;
  disabled?: boolean;
  saveTitle?: string;
  /** For actions that can't be undone. */
  danger?: boolean;
  onCancel: () => void;
  onSave: () => void;
}) {
  return (
    <View style={styles.row}>
      <CancelButton disabled={busy} onPress={onCancel} />
      <SaveButton
        title={saveTitle}
        kind={danger ? 'danger' : 'primary'}
        busy={busy}
        disabled={disabled}
        onPress={onSave}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'flex-end', gap: spacing.lg },
});
