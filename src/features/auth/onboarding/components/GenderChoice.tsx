/*
 * Offers the two genders as a radio group and reports the one that is tapped. It holds no choice
 * of its own: the parent's value decides which option is highlighted, and a tap merely calls back
 * with the new one.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FieldLabel } from '#/ui/FieldLabel';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import type { Gender } from '../use-onboarding';

/**
 * Pairs the value that is sent to the server with its translation key; the order here is the order
 * on screen.
 */
const GENDERS = [
  ['MALE', 'genderMale'],
  ['FEMALE', 'genderFemale'],
] as const;

export function GenderChoice({
  value,
  onChange,
}: {
  /**
   * Null leaves both options unmarked. A choice can be switched but not taken back, as onChange
   * never passes null.
   */
  value: Gender | null;
  onChange: (gender: Gender) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('auth', { keyPrefix: 'onboardingProfile' });
  return (
    <View role="radiogroup" aria-label={t('genderLabel')} style={styles.field}>
      <FieldLabel>{t('genderLabel')}</FieldLabel>
      <View style={styles.row}>
        {GENDERS.map(([gender, label]) => {
          // Drives both the colours and aria-checked, so what is seen and what a screen reader
          // says agree.
          const chosen = gender === value;
          const look = chosen
            ? { backgroundColor: colors.primary, borderColor: colors.primary }
            : { backgroundColor: colors.surface, borderColor: colors.border };
          return (
            <Tap
              key={gender}
              role="radio"
              aria-label={t(label)}
              aria-checked={chosen}
              onPress={() => onChange(gender)}
              style={[styles.option, look]}
            >
              <Txt weight="medium" color={chosen ? 'primaryContrast' : 'textPrimary'}>
                {t(label)}
              </Txt>
            </Tap>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  row: { flexDirection: 'row', gap: spacing.sm },
  option: {
    flex: 1,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
