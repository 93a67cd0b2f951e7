import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { CheckRow } from '#/ui/CheckRow';
import { Icon } from '#/ui/Icon';
import { goBackOr } from '#/ui/navigation';
import { PagedList, RowSkeletons } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { buyerOf } from '../buyer';
import { cartQuery, hasPhoneQuery } from '../cart';
import { CartRow } from './CartRow';
import { type CartItem, cartItems, type Shop } from './cart-items';
import { useQuantities } from './use-quantities';

/** What the acting identity, or the Page named in the address, has put aside, shop by shop. */
export function CartScreen() {
  const { t } = useTranslation('marketplace');
  const { pageId } = useLocalSearchParams<{ pageId?: string }>();
  const goBack = () =>
    goBackOr(
      pageId
        ? { pathname: '/(app)/page/[id]/manage', params: { id: pageId } }
        : '/(app)/(me)/profile',
    );
  return (
    <Screen title={t('cart.title')} onBack={goBack} scrollable={false}>
      <ForActor key={pageId}>{(actor) => <Cart buyer={buyerOf(actor, pageId)} />}</ForActor>
    </Screen>
  );
}

function Cart({ buyer }: { buyer: ActiveActor }) {
  const colors = useColors();
  const { t } = useTranslation('marketplace');
  const query = useQuery({ ...cartQuery(buyer), subscribed: useIsFocused() });
  const { data: hasPhone = true } = useQuery(hasPhoneQuery(buyer));
  const [keptPrivateFrom, setKeptPrivateFrom] = useState<string[]>([]);
  const { isRemoving, isChanging, quantityOf, change } = useQuantities(buyer);
  const order = (shopId: string) =>
    router.push({
      pathname: '/(app)/(marketplace)/checkout/[pageId]',
      params: {
        pageId: shopId,
        sharePhone: !hasPhone || keptPrivateFrom.includes(shopId) ? '0' : '1',
        ...(buyer.kind === 'PAGE' && { buyerPageId: buyer.pageId }),
      },
    });

  const contentOf = (item: CartItem) => {
    if (item.kind === 'shop') return <ShopLink shop={item.shop} />;
    if (item.kind === 'line') {
      const { line } = item;
      return (
        <CartRow
          line={line}
          quantity={quantityOf(line)}
          busy={isRemoving}
          onChange={(by) => change(line, by)}
        />
      );
    }
    const { id, name } = item.shop;
    return (
      <>
        <CheckRow
          label={t('cart.sharePhoneLabel')}
          checked={hasPhone && !keptPrivateFrom.includes(id)}
          disabled={!hasPhone}
          onChange={(shares) =>
            setKeptPrivateFrom((ids) => (shares ? ids.filter((one) => one !== id) : [...ids, id]))
          }
        />
        <Button
          title={t('cart.checkoutButton')}
          // The order would be of what is saved.
          disabled={query.data?.some((line) => isChanging(line) && line.products.pages?.id === id)}
          aria-label={t('cart.checkoutButtonLabel', { shop: name })}
          onPress={() => order(id)}
        />
      </>
    );
  };

  return (
    <PagedList
      query={query}
      items={cartItems(query.data ?? [])}
      keyOf={({ key }) => key}
      kindOf={({ kind }) => kind}
      loading={
        <Card style={styles.coming}>
          <RowSkeletons photos />
        </Card>
      }
      empty={<EmptyState icon="cart-outline" title={t('cart.empty')} />}
      renderItem={(item) => (
        // The items of a shop form one card.
        <View
          style={[
            styles.item,
            { backgroundColor: colors.surface, borderColor: colors.border },
            item.kind !== 'line' && styles[item.kind],
          ]}
        >
          {contentOf(item)}
        </View>
      )}
    />
  );
}

function ShopLink({ shop }: { shop: Shop }) {
  const colors = useColors();
  return (
    <Tap
      aria-label={shop.name}
      onPress={() =>
        router.push({ pathname: '/(app)/(marketplace)/shop/[id]', params: { id: shop.id } })
      }
      style={styles.link}
    >
      <Avatar uri={shop.avatar_url} name={shop.name} seed={shop.id} size={32} />
      <Txt heading={2} weight="semibold" numberOfLines={1} style={styles.fill}>
        {shop.name}
      </Txt>
      <Icon name="chevron-forward" size={iconSize.sm} color={colors.textSecondary} />
    </Tap>
  );
}

const styles = StyleSheet.create({
  item: {
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.sm,
    borderLeftWidth: 1,
    borderRightWidth: 1,
  },
  coming: { marginTop: spacing.sm },
  shop: {
    marginTop: spacing.sm,
    paddingTop: spacing.md,
    borderTopWidth: 1,
    borderTopLeftRadius: radius.lg,
    borderTopRightRadius: radius.lg,
  },
  order: {
    gap: spacing.sm,
    marginBottom: spacing.sm,
    paddingBottom: spacing.md,
    borderBottomWidth: 1,
    borderBottomLeftRadius: radius.lg,
    borderBottomRightRadius: radius.lg,
  },
  link: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: minTouchTarget },
  fill: { flex: 1 },
});
