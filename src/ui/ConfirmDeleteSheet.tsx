import { useTranslation } from 'react-i18next';
import { ConfirmQuestion, ConfirmSheet, type QuestionProps } from './ConfirmSheet';

type DeleteQuestionProps = Omit<QuestionProps, 'confirmLabel' | 'danger' | 'children'>;

/** The question before something is deleted for good. The caller deletes, and closes it. */
export function ConfirmDeleteSheet(question: DeleteQuestionProps & { visible: boolean }) {
  const { t } = useTranslation('common');
  return <ConfirmSheet {...question} danger confirmLabel={t('delete')} />;
}

/** The same question inside a menu or sheet that is open already. */
export function DeleteQuestion(question: DeleteQuestionProps) {
  const { t } = useTranslation('common');
  return <ConfirmQuestion {...question} danger confirmLabel={t('delete')} />;
}
