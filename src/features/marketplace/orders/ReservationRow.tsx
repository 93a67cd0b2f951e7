import { type Href, router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { authorRoute } from '#/core/author-route';
import { Avatar } from '#/ui/Avatar';
import { CachedImage } from '#/ui/CachedImage';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { RelativeTime } from '#/ui/RelativeTime';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useReady } from '#/ui/use-ready';
import { cancelOrder, type Reservation } from './reservations';

export function ReservationRow({
  pageId,
  item,
  opening,
  onMessage,
  armed,
  onArm,
}: {
  pageId: string;
  item: Reservation;
  opening: boolean;
  onMessage: () => void;
  /** The next press of the cancel button cancels. */
  armed: boolean;
  onArm: (arms: boolean) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const isOrder = item.kind === 'order';
  const isCancelled = item.status === 'CANCELLED';
  const summary = isOrder
    ? t('reservations.orderSummary', { items: item.itemsSummary ?? '' })
    : (item.productName ?? t('reservations.unknownProduct'));
  const total =
    isOrder &&
    [
      t('reservations.orderTotal', { amount: item.totalAmount, currency: item.currency }),
      isCancelled && t('reservations.orderCancelled'),
    ]
      .filter(Boolean)
      .join(' — ');
  let target: Href | undefined;
  if (isOrder) {
    const params = { id: pageId, orderId: item.id };
    target = { pathname: '/(app)/page/[id]/order/[orderId]', params };
  } else if (item.productId) {
    target = { pathname: '/(app)/produit/[id]', params: { id: item.productId } };
  }
  return (
    <View style={[styles.row, { borderBottomColor: colors.border }]}>
      <View style={styles.main}>
        <Tap
          aria-label={isOrder ? t('reservations.viewOrderLabel') : (item.productName ?? '')}
          accessibilityHint={total ? `${summary}, ${total}` : undefined}
          disabled={!target}
          onPress={() => target && router.push(target)}
          style={styles.about}
        >
          {isOrder ? (
            <View style={[styles.tile, { backgroundColor: colors.primaryTint }]}>
              <Icon name="cart-outline" size={iconSize.lg} color={colors.primary} />
            </View>
          ) : (
            <CachedImage
              source={{ uri: resolveStoredImageUrl(item.productMediaUrl) }}
              style={[styles.tile, { backgroundColor: colors.border }]}
            />
          )}
          <View style={styles.words}>
            <Txt weight="semibold" numberOfLines={2}>
              {summary}
            </Txt>
            {total && (
              <Txt size="sm" color={isCancelled ? 'textSecondary' : 'textPrimary'}>
                {total}
              </Txt>
            )}
          </View>
        </Tap>
        <Buyer item={item} />
      </View>
      <View>
        <ActionButton
          icon="chatbubble-outline"
          label={t('reservations.messageButtonLabel')}
          busy={opening}
          onPress={onMessage}
        />
        {isOrder && !isCancelled && (
          <CancelButton key={item.id} {...{ pageId, orderId: item.id, armed, onArm }} />
        )}
      </View>
    </View>
  );
}

function CancelButton({
  pageId,
  orderId,
  armed,
  onArm,
}: {
  pageId: string;
  orderId: string;
  armed: boolean;
  onArm: (arms: boolean) => void;
}) {
  const { t } = useTranslation('beauty');
  const isReady = useReady(armed);
  const cancel = useAction(() => cancelOrder(pageId, orderId), { toast: true });
  const press = () => {
    if (armed && !isReady) return;
    onArm(!armed);
    if (armed) void cancel.run();
  };
  return (
    <ActionButton
      danger
      icon={armed ? 'checkmark' : 'trash-outline'}
      label={t(armed ? 'reservations.cancelOrderConfirmLabel' : 'reservations.cancelOrderLabel')}
      filled={armed}
      busy={cancel.busy}
      onPress={press}
    />
  );
}

function Buyer({ item: { buyer, buyerInfo, createdAt, id } }: { item: Reservation }) {
  const { t } = useTranslation('beauty');
  const name = buyerInfo?.name || t('reservations.unknownBuyer');
  const route = authorRoute(buyer);
  return (
    <Tap
      aria-label={name}
      disabled={!route}
      onPress={() => route && router.push(route)}
      style={styles.buyer}
    >
      <Avatar
        uri={buyerInfo?.avatarUrl}
        name={name}
        seed={buyer.authorAccountId ?? buyer.authorPageId ?? id}
        size={20}
      />
      <Txt size="sm" color="textSecondary" numberOfLines={1} style={styles.name}>
        {name}
      </Txt>
      <RelativeTime iso={createdAt} />
    </Tap>
  );
}

function ActionButton({
  icon,
  label,
  danger = false,
  filled = false,
  busy,
  onPress,
}: {
  icon: IconName;
  label: string;
  danger?: boolean;
  filled?: boolean;
  busy: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const tone = danger ? 'danger' : 'primary';
  if (busy) {
    return (
      <View style={styles.spinner}>
        <ActivityIndicator size="small" color={colors[tone]} />
      </View>
    );
  }
  return (
    <IconButton
      icon={icon}
      size={iconSize.md}
      color={filled ? 'primaryContrast' : tone}
      label={label}
      onPress={onPress}
      style={filled && { backgroundColor: colors[tone] }}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.sm, paddingVertical: spacing.sm, borderBottomWidth: 1 },
  main: { flex: 1 },
  about: { flexDirection: 'row', gap: 12 },
  tile: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
  words: { flex: 1, gap: 2, justifyContent: 'center' },
  buyer: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: minTouchTarget },
  name: { flexShrink: 1 },
  spinner: {
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
