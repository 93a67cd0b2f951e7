/*
 * Draws an event in two layouts: a badge and a detail text as cells of a table, or a card that
 * holds everything in one block. Both look up icon and colour in RT_INSIGHTS_EVENT_TYPES and get
 * their extra words from useDetail, so an event reads alike in either. They differ when there is
 * no detail: the cell shows a placeholder, while the card leaves the line out.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import {
  RT_INSIGHTS_EVENT_TYPES,
  type RtInsightsEvent,
  type RtInsightsEventType,
} from './insights';

/**
 * The background is the type's own colour with "14" added as hexadecimal alpha, 20 of 255 or about
 * 8%. This needs theme colours written as six hexadecimal digits.
 */
export function EventBadge({ type }: { type: RtInsightsEventType }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const [icon, role] = RT_INSIGHTS_EVENT_TYPES[type];
  return (
    <View style={[styles.badge, { backgroundColor: `${colors[role]}14` }]}>
      <Icon name={icon} size={iconSize.sm} color={colors[role]} />
      <Txt size="sm" weight="medium" color={role} numberOfLines={1} style={styles.shrink}>
        {t(`rtInsights.eventType.${type}`)}
      </Txt>
    </View>
  );
}

/** What there is to say beyond the type; null for nothing. */
function useDetail({ event_type: type, detail }: RtInsightsEvent): string | null {
  // Comes before the early return because React needs the same hooks in the same order on each
  // render.
  const { t } = useTranslation('pages');
  // Besides null this also stops 0 and an empty text.
  if (!detail) return null;
  // What `detail` holds depends on the type: a percentage here, a quantity for the cart, plain
  // text for a contact.
  if (type === 'AUTHENTICITY_MATCH') return t('rtInsights.detailMatch', { percent: detail });
  if (type === 'CART_ADD' || type === 'CART_REMOVE') {
    // i18next chooses the plural form by a number, so a detail of "3" is turned into 3 first.
    return t('rtInsights.detailQuantity', { count: Number(detail) });
  }
  // The remaining types give null even if their detail is filled; one that should show it needs a
  // branch above.
  return type === 'SELLER_CONTACT' ? String(detail) : null;
}

export function EventDetail({ event }: { event: RtInsightsEvent }) {
  const { t } = useTranslation('pages');
  const detail = useDetail(event);
  return (
    <Txt size="sm" color="textSecondary" numberOfLines={1}>
      {detail ?? t('rtInsights.detailNone')}
    </Txt>
  );
}

/** An event on a narrow window. */
export function EventCard({ event }: { event: RtInsightsEvent }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const detail = useDetail(event);
  const { event_type: type, product_name } = event;
  const [icon, role] = RT_INSIGHTS_EVENT_TYPES[type];
  return (
    <View style={styles.card}>
      <View style={[styles.circle, { backgroundColor: `${colors[role]}14` }]}>
        <Icon name={icon} size={iconSize.md} color={colors[role]} />
      </View>
      <View style={styles.words}>
        <View style={styles.top}>
          <Txt size="sm" weight="semibold" color={role} style={styles.shrink}>
            {t(`rtInsights.eventType.${type}`)}
          </Txt>
          <RelativeTime iso={event.occurred_at} />
        </View>
        <Txt weight="semibold" numberOfLines={1}>
          {product_name ?? t('rtInsights.detailNone')}
        </Txt>
        {detail && (
          <Txt size="sm" color="textSecondary" numberOfLines={1}>
            {detail}
          </Txt>
        )}
      </View>
    </View>
  );
}

/**
 * Views in React Native do not shrink by default. Without `shrink` a long type name would run out
 * of its badge, or push the time aside in the card. `alignSelf` keeps a badge as wide as its
 * content instead of stretching it across the cell.
 */
const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.xs,
    paddingHorizontal: 10,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
  },
  shrink: { flexShrink: 1 },
  card: { flexDirection: 'row', gap: spacing.md },
  circle: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  words: { flex: 1 },
  top: { flexDirection: 'row', justifyContent: 'space-between', gap: spacing.sm },
});
