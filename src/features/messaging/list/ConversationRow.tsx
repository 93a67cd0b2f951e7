import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { AuthorDirectory } from '#/core/authors';
import { PremiumBadge } from '#/ui/badges';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { ConversationPicture } from '../ConversationPicture';
import type { Conversation } from '../conversations';
import { LONG_PRESS_MS } from '../long-press';
import { useConversationLook } from '../use-conversation-look';

export function ConversationRow({
  conversation,
  authors,
  onLongPress,
}: {
  conversation: Conversation;
  authors: AuthorDirectory;
  onLongPress: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  const look = useConversationLook(conversation, authors);
  const { id, is_unread: unread, last_message_at: at } = conversation;
  return (
    <Tap
      onPress={() => router.push({ pathname: '/(app)/(messages)/[id]', params: { id } })}
      onLongPress={onLongPress}
      delayLongPress={LONG_PRESS_MS}
      style={styles.row}
    >
      <View aria-hidden>
        <ConversationPicture look={look} size={48} />
      </View>
      <View style={styles.words}>
        <View style={styles.line}>
          <Txt weight={unread ? 'bold' : 'medium'} numberOfLines={1} style={styles.name}>
            {look.name}
          </Txt>
          {look.isPremium && <PremiumBadge size={iconSize.sm} />}
          <View style={styles.gap} />
          {at && <RelativeTime iso={at} />}
        </View>
        <View style={styles.line}>
          <Txt
            size="sm"
            weight={unread ? 'semibold' : 'regular'}
            color={unread ? 'textPrimary' : 'textSecondary'}
            numberOfLines={1}
            style={styles.preview}
          >
            {conversation.last_message_preview ?? t('list.attachmentPreview')}
          </Txt>
          {unread && (
            <View
              role="img"
              aria-label={t('list.unread')}
              style={[styles.dot, { backgroundColor: colors.primary }]}
            />
          )}
        </View>
      </View>
    </Tap>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingHorizontal: spacing.sm,
    borderRadius: radius.md,
  },
  words: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  name: { flexShrink: 1 },
  gap: { flex: 1 },
  preview: { flex: 1 },
  dot: { width: 10, height: 10, borderRadius: radius.full },
});
