import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import type { Draft } from '../draft';

const TABS = [
  { type: 'TEXT', icon: 'text', label: 'compose.typeText' },
  { type: 'IMAGE', icon: 'image-outline', label: 'compose.typeImage' },
] as const satisfies { type: Draft['type']; icon: IconName; label: string }[];

export function TypeTabs({
  type,
  onChange,
}: {
  type: Draft['type'];
  onChange: (type: Draft['type']) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('content');
  return (
    <View role="tablist" style={[styles.tabs, { backgroundColor: colors.primaryTint }]}>
      {TABS.map((tab) => {
        const active = tab.type === type;
        const color = active ? 'primaryContrast' : 'textPrimary';
        return (
          <Tap
            key={tab.type}
            role="tab"
            aria-label={t(tab.label)}
            aria-selected={active}
            onPress={() => onChange(tab.type)}
            style={[styles.tab, active && { backgroundColor: colors.primary }]}
          >
            <Icon name={tab.icon} size={iconSize.sm} color={colors[color]} />
            <Txt size="sm" weight="semibold" color={color}>
              {t(tab.label)}
            </Txt>
          </Tap>
        );
      })}
      <Tap role="tab" aria-selected={false} disabled style={styles.tab}>
        <Txt size="sm" weight="medium" color="textSecondary">
          {t('compose.typeVideo')}
        </Txt>
        <View style={[styles.soon, { backgroundColor: colors.background }]}>
          <Txt size="xs" color="textSecondary">
            {t('compose.soon')}
          </Txt>
        </View>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  // Large texts take a second line, so the corners are those of one.
  tabs: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    padding: 3,
    borderRadius: minTouchTarget / 2 + 3,
  },
  tab: {
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: minTouchTarget,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.full,
  },
  soon: { paddingHorizontal: spacing.sm - 2, borderRadius: radius.full },
});
