import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { setAppLanguage } from '#/i18n';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius } from '#/ui/tokens';

const LANGUAGES = [
  { code: 'fr', label: 'Français' },
  { code: 'en', label: 'English' },
] as const;

export function LanguagePills() {
  const { i18n } = useTranslation();
  const colors = useColors();
  return (
    <View style={styles.pills}>
      {LANGUAGES.map(({ code, label }) => {
        const selected = i18n.language === code;
        return (
          <Tap
            key={code}
            aria-label={label}
            aria-pressed={selected}
            onPress={() => void setAppLanguage(code).catch(() => undefined)}
            style={styles.target}
          >
            <View style={[styles.pill, selected && { backgroundColor: colors.primary }]}>
              <Txt
                size="sm"
                weight="semibold"
                color={selected ? 'primaryContrast' : 'textSecondary'}
              >
                {code.toUpperCase()}
              </Txt>
            </View>
          </Tap>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row' },
  target: {
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pill: { paddingHorizontal: 10, paddingVertical: 5, borderRadius: radius.full },
});
