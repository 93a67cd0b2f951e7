/*
 * Draws one notification as a row that can be tapped: who caused it, a small icon for its type,
 * its text and its time. The text is worked out by useText from the type and the stored values,
 * while the row itself holds no state and hands the whole notification back through onPress.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { authorId } from '#/core/authors';
import { BRAND_LOGO_URL, BRAND_NAME } from '#/i18n/brand';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { isKnownType, NOTIFICATION_ICONS } from './notification-icons';
import { notificationTypeKey, ownText, textVariables } from './notification-text';
import type { Notification } from './notifications';

/**
 * Finds the text in three steps: one written for this notification alone, then the one for its
 * type, then the general fallback. SCAN_GIFTED with the action SKIN_ANALYSIS, for example, reads
 * types.SCAN_GIFTED_SKIN.
 */
function useText({ type, body_i18n: values, author, removedKind }: Notification): string {
  const { t } = useTranslation('notifications');
  // A type that this app does not know goes straight to the fallback key. For a known type whose
  // key has no translation, defaultValue below gives the same fallback text.
  const key = isKnownType(type) ? notificationTypeKey(type, values, removedKind) : 'fallback';
  // With returnObjects the whole group of quality labels comes back, so that textVariables can
  // pick one by the stored quality.
  const labels = t('scanQuality', { returnObjects: true }) as Record<string, string>;
  const name = author?.name ?? t('fallbackActor');
  const variables = textVariables(type, values, name, labels);
  return (
    ownText(type, values) ??
    t(`types.${key}`, { ...variables, defaultValue: t('types.fallback', variables) })
  );
}

export function NotificationRow({
  notification,
  onPress,
}: {
  notification: Notification;
  onPress: (notification: Notification) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('notifications');
  const text = useText(notification);
  // A missing read_at means unread, and the tint, the heavier text and the dot all follow from it.
  // Without a value in by, the row shows the brand's logo instead of a person or Page.
  const { id, type, by, author, read_at: readAt, created_at: at } = notification;
  return (
    <Tap
      onPress={() => onPress(notification)}
      style={[styles.row, !readAt && { backgroundColor: colors.primaryTint }]}
    >
      <View aria-hidden>
        {by ? (
          <Avatar
            size={44}
            name={author?.name ?? t('fallbackActor')}
            uri={author?.avatarUrl}
            seed={authorId(by) ?? id}
          />
        ) : (
          <Avatar size={44} name={BRAND_NAME} uri={BRAND_LOGO_URL} color="primary" />
        )}
        <View
          style={[styles.type, { backgroundColor: colors.primary, borderColor: colors.background }]}
        >
          <Icon
            name={isKnownType(type) ? NOTIFICATION_ICONS[type] : 'notifications'}
            size={12}
            color={colors.primaryContrast}
          />
        </View>
      </View>
      <View style={styles.words}>
        <Txt size="sm" weight={readAt ? 'regular' : 'medium'}>
          {text}
        </Txt>
        <RelativeTime iso={at} />
      </View>
      {!readAt && (
        <View
          role="img"
          aria-label={t('list.unread')}
          style={[styles.dot, { backgroundColor: colors.primary }]}
        />
      )}
    </Tap>
  );
}

/**
 * The type badge hangs 4 over the avatar's corner: at a width of 22 it spans 26 to 48 on an avatar
 * of 44.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 68,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
  },
  type: {
    position: 'absolute',
    right: -4,
    bottom: -4,
    width: 22,
    height: 22,
    borderWidth: 2,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 2 },
  dot: { width: 8, height: 8, borderRadius: radius.full },
});
