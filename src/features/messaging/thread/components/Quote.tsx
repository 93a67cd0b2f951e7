/*
 * Shows the replied-to message in short inside the bubble of its reply: who wrote it and one line
 * of its text. MessageRow draws it whenever the message has a reply_to_id, so a missing reply
 * means that the original was deleted.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { isOwnMessage, type Message } from '../messages';

/** The message that is replied to. */
export function Quote({
  reply,
  me,
  otherName,
  ink,
}: {
  reply: Message['reply'];
  me: ActiveActor;
  /**
   * Used for whatever is not one's own, so it fits only where the conversation has one other side.
   */
  otherName: string;
  ink: string;
}) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  // Only a null body counts as a photo without text and gets the substitute wording.
  return (
    <View
      style={[styles.quote, { backgroundColor: colors.bubbleQuoteOverlay, borderLeftColor: ink }]}
    >
      {reply ? (
        <>
          <Txt size="xs" weight="semibold" numberOfLines={1} style={{ color: ink }}>
            {isOwnMessage(me, reply) ? t('common:you') : otherName}
          </Txt>
          <Txt size="sm" numberOfLines={1} style={{ color: ink }}>
            {reply.body ?? t('thread.replyingToImage')}
          </Txt>
        </>
      ) : (
        <Txt size="sm" style={[styles.gone, { color: ink }]}>
          {t('thread.repliedMessageDeleted')}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  quote: {
    borderLeftWidth: 3,
    borderRadius: radius.sm,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
    marginBottom: 2,
  },
  gone: { fontStyle: 'italic' },
});
