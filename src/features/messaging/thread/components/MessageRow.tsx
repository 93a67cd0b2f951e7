/*
 * Draws one message as a bubble, with everything that hangs on it: avatar, quote, tags, photo,
 * text, time, reactions and the note for one that was not sent. Whose message it is decides side,
 * colours and tail, while its place in a group decides whether avatar, tail and extra space below
 * are drawn. Presses are passed on through onOpen with the message. A message that is still in the
 * outbox has no menu, and shows a clock until it is sent or a note takes the clock's place.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { ExpandableText, MESSAGE_COLLAPSE_THRESHOLD } from '#/ui/ExpandableText';
import { Icon } from '#/ui/Icon';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveImageUrl } from '#/ui/media/stored-media';
import { RelativeTime } from '#/ui/RelativeTime';
import { SpokenText } from '#/ui/SpokenText';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';
import { LONG_PRESS_MS } from '../../long-press';
import { reactionBadge } from '../message-reactions';
import { isOwnMessage } from '../messages';
import { localPhoto } from '../outbox';
import type { ThreadItem } from '../use-thread';
import type { MessageListProps } from './MessageList';
import { MessageTags } from './MessageTags';
import { Quote } from './Quote';
import { UnsentNote } from './UnsentNote';

/**
 * Used for the picture and for the column that holds it. The column is kept in rows that don't end
 * a group, so that their bubbles line up with the one that has the picture.
 */
const AVATAR_SIZE = 28;

export function MessageRow({
  item: { message, outgoing, endsGroup, hasNote },
  conversation,
  me,
  look,
  onOpen,
}: MessageListProps & { item: ThreadItem }) {
  const colors = useColors();
  const { t } = useTranslation('messaging');
  // Also true for what the person wrote under their own account while they now act as a Page, so
  // such messages stand on the own side too.
  const own = isOwnMessage(me, message);
  // The colour for whatever is drawn straight on the bubble. Quote and MessageTags get it as well,
  // since they can't tell which of the two backgrounds they are on.
  const ink = own ? colors.primaryContrast : colors.textPrimary;
  // Null while no kind of reaction has a count above zero; the badge and its touch area are then
  // left out altogether.
  const badge = reactionBadge(message);
  const uri = message.attachment_url;
  // Whether the bubble holds something to press: a photo, a tag or the toggle of a long text.
  // Without any, the bubble is one element for screen readers. With one, the bubble steps back so
  // that the parts inside can be reached, and the line with the time becomes the element that
  // offers the menu. A new pressable part in the bubble has to be counted here, or screen readers
  // on phones won't find it.
  const hasButtons =
    uri !== null ||
    Boolean(message.source_product_id ?? message.source_post_id ?? message.source_order_id) ||
    (message.body?.length ?? 0) > MESSAGE_COLLAPSE_THRESHOLD;
  // Undefined for an outbox message, which turns off the long press and the screen reader action
  // together. Discarding and retrying are offered by UnsentNote instead.
  const openMenu = outgoing ? undefined : () => onOpen('menu', message);
  return (
    <View style={[styles.row, own && styles.own, endsGroup && styles.lastOfGroup]}>
      {!own && look.avatar && (
        <View aria-hidden style={styles.avatar}>
          {endsGroup && <Avatar {...look.avatar} name={look.name} size={AVATAR_SIZE} />}
        </View>
      )}
      <View style={[styles.column, own && styles.ownColumn]}>
        <Tap
          // Holds buttons of its own, so it can't be one; a phone's screen reader would not find them in it.
          role="article"
          accessible={!hasButtons}
          onLongPress={openMenu}
          delayLongPress={LONG_PRESS_MS}
          style={[
            styles.bubble,
            own
              ? { backgroundColor: colors.primary, borderColor: colors.primary }
              : { backgroundColor: colors.surface, borderColor: colors.border },
            uri && styles.withPhoto,
            endsGroup && (own ? styles.ownTail : styles.tail),
          ]}
        >
          <SpokenText>{own ? t('common:you') : look.name}</SpokenText>
          {message.forwarded && (
            <View style={styles.forwarded}>
              <Icon name="arrow-redo" size={12} color={ink} />
              <Txt size="xs" style={[styles.italic, { color: ink }]}>
                {t('thread.forwardedLabel')}
              </Txt>
            </View>
          )}
          {message.reply_to_id && (
            <Quote reply={message.reply} me={me} otherName={look.name} ink={ink} />
          )}
          <MessageTags message={message} pageId={conversation.page_id} ink={ink} />
          {uri && (
            <ModeratedImage
              uri={resolveImageUrl(localPhoto(uri))}
              actions={message.attachment_moderation_action ?? undefined}
              accessibilityLabel={t('thread.viewImageLabel')}
              onPress={() => onOpen('photo', message)}
              style={[styles.photo, { backgroundColor: colors.border }]}
            />
          )}
          {message.body && (
            <ExpandableText
              id={message.id}
              text={message.body}
              collapseThreshold={MESSAGE_COLLAPSE_THRESHOLD}
              style={{ color: ink }}
              toggleTextStyle={own && [styles.underlined, { color: ink }]}
            />
          )}
          <View
            // Where the bubble can't be activated, phones' screen readers open its menu from here.
            accessible={hasButtons}
            accessibilityActions={
              hasButtons && openMenu
                ? [{ name: 'activate', label: t('thread.menu.label') }]
                : undefined
            }
            onAccessibilityAction={openMenu}
            style={styles.time}
          >
            <RelativeTime iso={message.created_at} style={own && { color: ink }} />
            {outgoing && outgoing.state !== 'sent' && !hasNote && (
              <View role="img" aria-label={t('thread.sending')}>
                <Icon name="time-outline" size={12} color={ink} />
              </View>
            )}
          </View>
        </Tap>
        {badge && (
          <Tap
            aria-label={t('thread.menu.reactLabel')}
            accessibilityValue={{ text: badge }}
            onPress={() => onOpen('reactions', message)}
            style={styles.reactions}
          >
            <View
              style={[
                styles.badge,
                { backgroundColor: colors.background, borderColor: colors.border },
              ]}
            >
              <Txt size="sm">{badge}</Txt>
            </View>
          </Tap>
        )}
        {outgoing && hasNote && <UnsentNote message={outgoing} />}
      </View>
    </View>
  );
}

/**
 * The width of withPhoto is the sum of its parts: 200 for the photo, 2 × 12 padding and 2 × 1
 * border make 226, so change them together. The negative margins of reactions pull its touch area
 * over the bubble's lower edge and take 18 off the height it adds to the row, while the area that
 * can be pressed keeps its full size.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm, marginVertical: 1 },
  own: { justifyContent: 'flex-end' },
  lastOfGroup: { marginBottom: spacing.sm },
  avatar: { width: AVATAR_SIZE },
  column: { maxWidth: '78%', alignItems: 'flex-start' },
  ownColumn: { alignItems: 'flex-end' },
  bubble: {
    // Long addresses break, in place of widening it.
    maxWidth: '100%',
    gap: 2,
    paddingHorizontal: 12,
    paddingVertical: spacing.sm,
    borderRadius: 18,
    borderWidth: 1,
  },
  withPhoto: { width: 226 },
  tail: { borderBottomLeftRadius: radius.sm },
  ownTail: { borderBottomRightRadius: radius.sm },
  forwarded: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  italic: { fontStyle: 'italic' },
  underlined: { textDecorationLine: 'underline' },
  photo: { width: 200, height: 200, borderRadius: radius.md },
  time: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-end', gap: spacing.xs },
  reactions: {
    minWidth: minTouchTarget,
    minHeight: minTouchTarget,
    marginTop: -10,
    marginBottom: -8,
    paddingHorizontal: spacing.sm,
  },
  badge: { paddingHorizontal: spacing.sm, borderWidth: 1, borderRadius: radius.full },
});
