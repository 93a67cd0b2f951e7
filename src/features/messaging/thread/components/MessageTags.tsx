/*
 * Shows links inside a bubble to the product, post or order that a message was written about. Each
 * link is a Tag that carries a complete route and pushes it when pressed; nothing is loaded here,
 * as the ids in the message are enough.
 */
import { type Href, router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Icon, type IconName } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget, spacing } from '#/ui/tokens';
import type { Message } from '../messages';

/** What a message was written about, to open it. */
export function MessageTags({
  message,
  pageId,
  ink,
}: {
  message: Message;
  /** The Page that holds the conversation, whose orders can be opened. */
  pageId: string | null;
  /**
   * The text colour of the bubble, which differs between one's own messages and others'.
   */
  ink: string;
}) {
  const { t } = useTranslation('messaging');
  // The three are tested separately, so a message with two ids gets two tags. The order's route
  // lies under a Page: with an order but a null pageId, no order tag is drawn.
  const { source_product_id: product, source_post_id: post, source_order_id: order } = message;
  return (
    <>
      {product && (
        <Tag
          icon="storefront-outline"
          text={t('thread.shopTag')}
          label={t('thread.shopTagLabel')}
          ink={ink}
          route={{ pathname: '/(app)/produit/[id]', params: { id: product } }}
        />
      )}
      {post && (
        <Tag
          icon="newspaper-outline"
          text={t('thread.postTag')}
          label={t('thread.postTagLabel')}
          ink={ink}
          route={{ pathname: '/(app)/(feed)/post/[id]', params: { id: post } }}
        />
      )}
      {order && pageId && (
        <Tag
          icon="cart-outline"
          text={t('thread.reservationTag')}
          label={t('thread.reservationTagLabel')}
          ink={ink}
          route={{
            pathname: '/(app)/page/[id]/order/[orderId]',
            params: { id: pageId, orderId: order },
          }}
        />
      )}
    </>
  );
}

/**
 * The visible text is short; label is what screen readers say in its place.
 */
function Tag({
  icon,
  text,
  label,
  ink,
  route,
}: {
  icon: IconName;
  text: string;
  label: string;
  ink: string;
  route: Href;
}) {
  return (
    <Tap aria-label={label} onPress={() => router.push(route)} style={styles.tag}>
      <Icon name={icon} size={14} color={ink} />
      <Txt size="sm" weight="semibold" style={[styles.text, { color: ink }]}>
        {text}
      </Txt>
    </Tap>
  );
}

/**
 * The negative margin lets a tag take up 2 × spacing.sm less height than can be pressed, which
 * keeps the bubble compact.
 */
const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    minHeight: minTouchTarget,
    marginVertical: -spacing.sm,
  },
  text: { textDecorationLine: 'underline' },
});
