/*
 * Draws the app's languages as a group of radio rows. It keeps no choice itself: the caller passes
 * the value and gets each press through onSelect, even for the language already checked, so the
 * caller decides whether to act.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { LANGUAGE_CODES, LANGUAGES, type Language } from '#/i18n/languages';
import { RadioRow } from '#/ui/RadioRow';

/** The languages of the app, each by its own name. */
export function LanguageSwitcher({
  value,
  onSelect,
  disabled,
}: {
  value: Language;
  onSelect: (language: Language) => void;
  disabled?: boolean;
}) {
  const { t } = useTranslation('pages');
  return (
    <View role="radiogroup" aria-label={t('language.title')}>
      {LANGUAGE_CODES.map((language) => (
        <RadioRow
          key={language}
          title={LANGUAGES[language]}
          checked={language === value}
          disabled={disabled}
          onPress={() => onSelect(language)}
        />
      ))}
    </View>
  );
}
