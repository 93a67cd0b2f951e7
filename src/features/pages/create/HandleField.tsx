import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { SupportContactButton } from '#/ui/SupportContactButton';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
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
      <TextField
        label={`${t('createPage.handleLabel')} *`}
        aria-label={`${t('createPage.handleAccessibilityLabel')} (${t('common:requiredField')})`}
        placeholder={t('createPage.handlePlaceholder')}
        autoCapitalize="none"
        autoCorrect={false}
        spellCheck={false}
        maxLength={30}
        leading={
          <Txt color="textSecondary" aria-hidden style={styles.at}>
            @
          </Txt>
        }
        value={value}
        onChangeText={(text) => onChange(stripDisallowedHandleChars(text))}
        error={lacksLetter ? t('createPage.handleNeedsLetterError') : status && errors[status]}
        hint={isChecking ? t('common:loading') : undefined}
      />
      {status === 'RESERVED' && (
        <SupportContactButton
          message={t('createPage.handleReservedSupportMessage', { handle: value })}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ at: { paddingLeft: 12, marginRight: -spacing.sm } });
