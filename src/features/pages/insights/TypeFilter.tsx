/*
 * Draws a scrolling row of chips: one for all types, then one per type with its count. The parent
 * owns the selection, and each press hands it a complete new list. These lists follow the order of
 * EVENT_TYPES however the chips were pressed, so the same choice gives the parent the same query
 * key.
 */
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Chip } from '#/ui/Chip';
import { Icon } from '#/ui/Icon';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { EVENT_TYPES, RT_INSIGHTS_EVENT_TYPES, type RtInsightsEventType } from './insights';

/** Which types of events are listed, and how many there are of each. */
export function TypeFilter({
  selected,
  counts,
  onChange,
}: {
  /**
   * Must hold no type twice: a list as long as EVENT_TYPES is taken to mean all of them, here and
   * in insightsQuery.
   */
  selected: RtInsightsEventType[];
  /**
   * A type may be missing from this record and then shows 0.
   */
  counts: Record<string, number>;
  onChange: (types: RtInsightsEventType[]) => void;
}) {
  const { t } = useTranslation('pages');
  const { railProps, arrows } = useHorizontalRail();
  // A press flips one type and leaves the others as they are. With PRODUCT_VIEW and CART_ADD
  // selected, pressing CART_ADD keeps the first (true !== false) and drops the second (true !==
  // true); pressing PAGE_VIEW adds it (false !== true). Removing the last one gives an empty list,
  // whereas the first chip selects all and never clears.
  return (
    // It scrolls over the screen's padding, to the edges.
    <View style={styles.rail}>
      <ScrollView {...railProps} contentContainerStyle={styles.chips}>
        <Chip
          label={t('rtInsights.filterAll')}
          selected={selected.length === EVENT_TYPES.length}
          onPress={() => onChange(EVENT_TYPES)}
        />
        {EVENT_TYPES.map((type) => (
          <TypeChip
            key={type}
            type={type}
            count={counts[type] ?? 0}
            isSelected={selected.includes(type)}
            onPress={() =>
              onChange(EVENT_TYPES.filter((known) => selected.includes(known) !== (known === type)))
            }
          />
        ))}
      </ScrollView>
      <RailArrowOverlay {...arrows} />
    </View>
  );
}

function TypeChip({
  type,
  count,
  isSelected,
  onPress,
}: {
  type: RtInsightsEventType;
  count: number;
  isSelected: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const [icon, role] = RT_INSIGHTS_EVENT_TYPES[type];
  // This is the name of a colour role, not a colour: Txt takes the name, while Icon and the styles
  // need it looked up in `colors`.
  const color = isSelected ? role : 'textSecondary';
  const label = t(`rtInsights.eventType.${type}`);
  // The label joins name and count, so that a screen reader tells both as one button.
  return (
    <Tap
      aria-label={`${label} ${count}`}
      aria-pressed={isSelected}
      onPress={onPress}
      style={styles.target}
    >
      <View
        style={[
          styles.chip,
          isSelected
            ? { borderColor: colors[role], backgroundColor: `${colors[role]}14` }
            : { borderColor: colors.border },
        ]}
      >
        <Icon name={icon} size={iconSize.sm} color={colors[color]} />
        <Txt size="sm" weight="medium" color={color}>
          {label}
        </Txt>
        <View
          style={[styles.count, { backgroundColor: isSelected ? colors[role] : colors.border }]}
        >
          <Txt size="xs" weight="bold" color={isSelected ? 'primaryContrast' : 'textPrimary'}>
            {count}
          </Txt>
        </View>
      </View>
    </Tap>
  );
}

/**
 * The negative margin of `rail` and the padding of `chips` must stay equal; together they keep the
 * first chip in line with the rest of the screen. `target` sets the height that can be pressed,
 * apart from the 36 of the drawn chip.
 */
const styles = StyleSheet.create({
  rail: { marginHorizontal: -spacing.md },
  chips: { gap: spacing.sm, alignItems: 'center', paddingHorizontal: spacing.md },
  target: { minHeight: minTouchTarget, justifyContent: 'center', borderRadius: radius.full },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: 36,
    paddingLeft: 12,
    paddingRight: 6,
    borderWidth: 1,
    borderRadius: radius.full,
  },
  count: {
    minWidth: 24,
    alignItems: 'center',
    paddingHorizontal: 6,
    borderRadius: radius.full,
  },
});
