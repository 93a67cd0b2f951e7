import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

/** Leads to those who ask to write or to be friends, and tells how many they are. */
export function RequestsRow({ count }: { count: number }) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  const shown = count > 9 ? '9+' : String(count);
  return (
    <Tap
      aria-label={t('list.requestsButton')}
      accessibilityValue={count > 0 ? { text: shown } : undefined}
      onPress={() => router.push('/(app)/(messages)/requests')}
      style={styles.row}
    >
      <Icon name="mail-outline" size={iconSize.md} color={colors.primary} />
      <Txt size="sm" weight="semibold" color="primary" style={styles.label}>
        {t('list.requestsButton')}
      </Txt>
      {count > 0 && (
        <View style={[styles.count, { backgroundColor: colors.primary }]}>
          <Txt size="xs" weight="bold" color="primaryContrast">
            {shown}
          </Txt>
        </View>
      )}
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.md,
  },
  label: { flex: 1 },
  count: {
    minWidth: 22,
    height: 22,
    paddingHorizontal: 6,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
