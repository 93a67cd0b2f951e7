import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import type { Language } from '#/i18n';
import { RadioRow } from '#/ui/RadioRow';

const LANGUAGES = { fr: 'Français', en: 'English' } as const satisfies Record<Language, string>;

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
      {(Object.keys(LANGUAGES) as Language[]).map((language) => (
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
