/*
 * Shows one line about the picker's work: progress while there is any, otherwise an error,
 * otherwise nothing.
 */
import { useTranslation } from 'react-i18next';
import { Txt } from '../Txt';
import type { usePhotoPicker } from './use-photo-picker';

type Picker = ReturnType<typeof usePhotoPicker>;

/** How far the photos are prepared, or what went wrong with them. */
export function PhotoPickerStatus({
  progress,
  errorKey,
  errorCount,
}: Pick<Picker, 'progress' | 'errorKey' | 'errorCount'>) {
  const { t } = useTranslation('common');
  // Progress hides an error that is set at the same time.
  if (progress) {
    return (
      <Txt size="sm" color="textSecondary" aria-live="polite">
        {t('imagePicker.preparing', progress)}
      </Txt>
    );
  }
  if (!errorKey) return null;
  // Assertive, so screen readers may interrupt for it; `count` lets i18next choose the plural
  // form.
  return (
    <Txt size="sm" color="danger" role="alert" aria-live="assertive">
      {t(`imagePicker.${errorKey}`, { count: errorCount })}
    </Txt>
  );
}
