/*
 * Shows one pill for each language code and switches the app's language when one is pressed. No
 * choice is kept here: the highlight follows `i18n.language`, so it moves only once the language
 * has really changed.
 */
import { StyleSheet, View } from 'react-native';
import { setAppLanguage } from '#/i18n';
import { useFirstTexts } from '#/i18n/first-texts';
import { LANGUAGE_CODES, LANGUAGES } from '#/i18n/languages';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius } from '#/ui/tokens';

export function LanguagePills() {
  const { i18n } = useFirstTexts('common');
  const colors = useColors();
  return (
    <View style={styles.pills}>
      {LANGUAGE_CODES.map((code) => {
        // An exact comparison: a regional tag such as "en-GB" would not mark a pill for "en".
        const selected = i18n.language === code;
        // A failed switch is swallowed, which leaves the former pill highlighted and avoids an
        // unhandled rejection. The `Tap` around the pill has the minimum touch size, so the pill
        // itself can stay smaller.
        return (
          <Tap
            key={code}
            aria-label={LANGUAGES[code]}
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
