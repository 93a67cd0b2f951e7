import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { authorRoute } from '#/core/author-route';
import { useAccountId } from '#/core/session';
import { formatPrice } from '#/features/catalog/product-cards';
import { AppPreviewCarousel } from '#/features/landing/preview/AppPreviewCarousel';
import { animationDev002Slide } from '#/features/landing/preview/slides';
import { isCatalogTeam, pageMembershipQuery } from '#/features/pages/manage-access';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, spacing } from '#/ui/tokens';
import { AmountRow } from '../AmountRow';
import { itemTitle } from '../item-title';
import { type Order, orderQuery } from './order-detail';
import { useMessageBuyer } from './use-message-buyer';

const slides = [animationDev002Slide];

/** An order, for its shop or its buyer. */
export function OrderDetailScreen() {
  const { t } = useTranslation(['beauty', 'common']);
  const { id, orderId } = useLocalSearchParams<{ id: string; orderId: string }>();
  const accountId = useAccountId() ?? '';
  const subscribed = useIsFocused();
  const membership = useQuery({ ...pageMembershipQuery(accountId, id), subscribed });
  const order = useQuery({ ...orderQuery(id, orderId), subscribed });
  const isSeller = isCatalogTeam(membership.data?.role);
  const goBack = () =>
    goBackOr(
      isSeller ? { pathname: '/(app)/page/[id]/reservations', params: { id } } : '/(app)/(feed)',
    );
  return (
    <Screen title={t('orderDetail.title')} onBack={goBack}>
      <Loaded query={membership}>
        {() => (
          <Loaded query={order}>
            {(shown) =>
              shown ? (
                <OrderDetail pageId={id} order={shown} isSeller={isSeller} />
              ) : (
                <EmptyState
                  icon={isSeller ? 'receipt-outline' : 'lock-closed-outline'}
                  title={t(isSeller ? 'orderDetail.notFound' : 'reservations.notPermitted')}
                >
                  <Button kind="ghost" title={t('common:back')} onPress={goBack} />
                </EmptyState>
              )
            }
          </Loaded>
        )}
      </Loaded>
    </Screen>
  );
}

function OrderDetail({
  pageId,
  order,
  isSeller,
}: {
  pageId: string;
  order: Order;
  isSeller: boolean;
}) {
  const { t } = useTranslation('beauty');
  return (
    <>
      {isSeller && <BuyerCard pageId={pageId} order={order} />}
      <Txt heading={2} weight="semibold">
        {t('orderDetail.itemsLabel')}
      </Txt>
      <Bill order={order} />
      <Txt heading={2} weight="semibold">
        {t('orderDetail.contactLabel')}
      </Txt>
      <Card>
        <Txt weight="medium">{order.contact_name}</Txt>
        {order.contact_phone ? (
          <Txt selectable>{order.contact_phone}</Txt>
        ) : (
          <Txt size="sm" color="textSecondary">
            {t('orderDetail.phoneNotShared')}
          </Txt>
        )}
        {order.delivery_note && (
          <Txt size="sm" color="textSecondary">
            {order.delivery_note}
          </Txt>
        )}
      </Card>
      {order.status === 'CANCELLED' && (
        <Txt weight="semibold" color="danger" center>
          {t('reservations.orderCancelled')}
        </Txt>
      )}
      {!isSeller && (
        <>
          <Txt heading={2} weight="semibold" center>
            {t('orderDetail.verificationReminderTitle')}
          </Txt>
          <Txt size="sm" color="textSecondary" center>
            {t('orderDetail.verificationReminderSubtitle')}
          </Txt>
          <AppPreviewCarousel slides={slides} />
        </>
      )}
    </>
  );
}

function BuyerCard({ pageId, order }: { pageId: string; order: Order }) {
  const { t } = useTranslation('beauty');
  const message = useMessageBuyer(pageId);
  const { buyer, buyerInfo } = order;
  const name = buyerInfo?.name || t('reservations.unknownBuyer');
  const route = authorRoute(buyer);
  return (
    <Card style={styles.buyer}>
      <Avatar
        uri={buyerInfo?.avatarUrl}
        name={name}
        seed={buyer.authorAccountId ?? buyer.authorPageId ?? order.id}
        size={40}
      />
      <Tap
        aria-label={name}
        disabled={!route}
        onPress={() => route && router.push(route)}
        style={styles.name}
      >
        <Txt weight="bold" numberOfLines={1}>
          {name}
        </Txt>
        <RelativeTime iso={order.created_at} />
      </Tap>
      <Button
        compact
        icon="chatbubble-outline"
        title={t('messageBuyer.writeButton')}
        aria-label={t('reservations.messageButtonLabel')}
        busy={message.openingId !== null}
        onPress={() => message.run({ kind: 'order', id: order.id, buyer })}
      />
    </Card>
  );
}

function Bill({ order }: { order: Order }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { total_amount: total, discount_amount: discount, promo_code: code, currency } = order;
  const subtotal = total + discount;
  const percent = subtotal > 0 ? Math.round((discount / subtotal) * 100) : 0;
  return (
    <Card>
      {order.order_items.map((item) => (
        <AmountRow
          key={item.id}
          label={itemTitle(item)}
          amount={formatPrice(item.unit_amount * item.quantity, item.currency)}
        />
      ))}
      <View style={[styles.sums, { borderTopColor: colors.border }]}>
        <AmountRow
          label={t('orderDetail.subtotalLabel')}
          amount={formatPrice(subtotal, currency)}
        />
        {discount > 0 && (
          <AmountRow
            color="success"
            label={
              code ? t('orderDetail.discountWithCode', { code }) : t('orderDetail.discountLabel')
            }
            amount={t('orderDetail.discountValueWithPercent', {
              amount: discount,
              currency,
              percent,
            })}
          />
        )}
        <AmountRow
          strong
          label={t('orderDetail.totalLabel')}
          amount={formatPrice(total, currency)}
        />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  buyer: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1, minHeight: minTouchTarget, justifyContent: 'center' },
  sums: { gap: spacing.xs, paddingTop: spacing.sm, borderTopWidth: 1 },
});
