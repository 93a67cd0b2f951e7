import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { HandleInput } from '#/features/auth/components/HandleInput';
import { SupportContactButton } from '#/ui/SupportContactButton';
import { useSettled } from '#/ui/use-settled';
import { pageHandleSchema, stripDisallowedHandleChars } from '../page-schema';
import { handleStatusQuery } from './new-page';

/** The name of a Page in its address, checked while it is typed. */
export function HandleField({
  value,
  onChange,
}: {
  value: string;
  onChange: (handle: string) => void;
}) {
  const { t } = useTranslation(['pages', 'common']);
  const settled = useSettled(value);
  const isWellFormed = pageHandleSchema.safeParse(value).success;
  const { data, isFetching } = useQuery({
    ...handleStatusQuery(settled),
    enabled: isWellFormed && settled === value,
  });
  const status = settled === value ? data : undefined;
  const isChecking = isWellFormed && (settled !== value || isFetching);
  const errors: Record<string, string> = {
    TAKEN: t('createPage.duplicateHandleError'),
    RESERVED: t('createPage.handleReservedError'),
  };
  const lacksLetter = value.length >= 3 && !/[a-z]/.test(value);
  return (
    <>
      <HandleInput
        label={`${t('createPage.handleLabel')} *`}
        aria-label={`${t('createPage.handleAccessibilityLabel')} (${t('common:requiredField')})`}
        placeholder={t('createPage.handlePlaceholder')}
        value={value}
        onChangeText={(text) => onChange(stripDisallowedHandleChars(text))}
        error={lacksLetter ? t('createPage.handleNeedsLetterError') : status && errors[status]}
        isChecking={isChecking}
      />
      {status === 'RESERVED' && (
        <SupportContactButton
          message={t('createPage.handleReservedSupportMessage', { handle: value })}
        />
      )}
    </>
  );
}
