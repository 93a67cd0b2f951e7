/*
 * Shows one product with its photos, facts and actions. `ProductDetail` fetches it and chooses
 * between the page, the loading or error state and the not-found message. `ProductPage` then works
 * out whether the actor manages the product or may buy it, and this decides which bar and buttons
 * appear. The chosen variant, the cart addition and the notify action live in `ProductPage`,
 * because the body and the bottom bar both depend on them.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { type ActiveActor, actorPageId } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { createSendingIds } from '#/core/sending-ids';
import { buildProductShareUrl, shareLink } from '#/core/share-links';
import { CartButton } from '#/features/marketplace/CartButton';
import { addToCart, shopIsClosedQuery } from '#/features/marketplace/cart';
import { FLOATING_BUTTON_ROOM } from '#/features/marketplace/FloatingButton';
import { contactSeller } from '#/features/marketplace/seller-contacts';
import { isCatalogTeam, pageMembershipQuery } from '#/features/pages/manage-access';
import { Button } from '#/ui/Button';
import { Chip } from '#/ui/Chip';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RoundButton } from '#/ui/RoundButton';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { useColors } from '#/ui/theme';
import { minTouchTarget, spacing, webContentMaxWidth } from '#/ui/tokens';
import { useTopStrip } from '#/ui/top-strip';
import { useAction } from '#/ui/use-action';
import { AddToCartButton } from '../components/AddToCartButton';
import { Fact } from '../components/Facts';
import { type Product, productQuery, productVariantsQuery } from '../products';
import { useAddToCart } from '../use-add-to-cart';
import { BookmarkButton } from './components/BookmarkButton';
import { BuyerBar } from './components/BuyerBar';
import { ManagerBar } from './components/ManagerBar';
import { PhotoPager, usePhotoSize } from './components/PhotoPager';
import { ProductBody } from './components/ProductBody';

/**
 * The same way back for the loading, not-found and loaded states, so they cannot drift apart.
 */
const goBack = () => goBackOr('/(app)/(feed)');

/**
 * The key remounts the page for another product, which clears the chosen variant and the sign that
 * the shop was notified.
 */
export function ProductDetailScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ForActor key={id}>{(actor) => <ProductDetail id={id} actor={actor} />}</ForActor>;
}

function ProductDetail({ id, actor }: { id: string; actor: ActiveActor }) {
  const { t } = useTranslation(['beauty', 'common']);
  // Out of focus the screen stays mounted under others but stops following the query, so changes
  // in the cache do not redraw a page nobody sees.
  const query = useQuery({ ...productQuery(id, actor), subscribed: useIsFocused() });
  // Data that is already there is shown even when a later refetch fails.
  if (query.data) return <ProductPage product={query.data} actor={actor} />;
  // Undefined data means loading or failed, and the screen has its back arrow. Null means that
  // there is no such product, and the arrow gives way to the button inside the message.
  return (
    <Screen onBack={query.data === null ? undefined : goBack}>
      <Loaded query={query}>
        {() => (
          <EmptyState icon="pricetag-outline" heading={1} title={t('productDetail.notFound')}>
            <Button kind="ghost" title={t('common:back')} onPress={goBack} />
          </EmptyState>
        )}
      </Loaded>
    </Screen>
  );
}

function ProductPage({ product, actor }: { product: Product; actor: ActiveActor }) {
  const colors = useColors();
  const { t } = useTranslation(['beauty', 'common']);
  const { id, page_id } = product;
  // It is the acting identity that counts. Someone on the shop's team who acts as anything other
  // than the Page is treated as a buyer.
  const isOwnPage = actorPageId(actor) === page_id;
  // Switched off for other actors. A query that is off and has no data stays pending for good,
  // which is why `isBuyer` below looks at `isPending` only together with `isOwnPage`.
  const membership = useQuery({
    ...pageMembershipQuery(actor.accountId, page_id),
    enabled: isOwnPage,
  });
  // Three outcomes follow. Another actor is a buyer at once; the own Page is neither while the
  // role loads; then it becomes a manager, or a buyer if the role is not one of the catalog team.
  const isManager = isOwnPage && isCatalogTeam(membership.data?.role);
  // Until the role is known, neither set of buttons shows.
  const isBuyer = !isManager && !(isOwnPage && membership.isPending);

  // Counts as open until the answer comes. It is asked for buyers alone, since the result goes
  // only to buttons that they see.
  const isClosed =
    useQuery({
      ...shopIsClosedQuery(actor, page_id),
      enabled: isBuyer,
      subscribed: useIsFocused(),
    }).data ?? false;

  // Empty while loading, so the variants block stays away until there is something to choose.
  const { data: variants = [] } = useQuery(productVariantsQuery(id));
  // Null means no variant chosen, which is allowed. Pressing the selected chip returns to it.
  const [chosenId, setChosenId] = useState<string | null>(null);
  // Looked up in the current list rather than stored, so a variant that disappears in a refetch
  // counts as not chosen instead of being sent with stale data.
  const variant = variants.find((option) => option.id === chosenId);
  // One addition serves both the button in the body and the one in the bar, so the two show the
  // same progress. Without a chosen variant the third argument is undefined.
  const addition = useAddToCart(() => addToCart(actor, id, variant?.id));

  // The three results belong together: `scrolling` goes on the ScrollView, `strip` is drawn after
  // it, and `top` places the round buttons.
  const { top, strip, scrolling } = useTopStrip(usePhotoSize());

  // Known to this page only and not read from the server. It covers the whole product, so choosing
  // another variant afterwards does not bring the button back.
  const [isNotified, setNotified] = useState(false);
  // The function is passed uncalled, so React runs it once and the same object lasts across
  // renders. A second try for the same source therefore asks the same object for its id.
  const [ids] = useState(createSendingIds);
  const notify = useAction(async () => {
    // With a variant labelled "50 ml" the source is "PRODUCT_DETAIL_NOTIFY:50 ml", so each variant
    // has a source of its own.
    const source = variant ? `PRODUCT_DETAIL_NOTIFY:${variant.label}` : 'PRODUCT_DETAIL_NOTIFY';
    await contactSeller(actor, id, source, ids.idOf(source));
    // Reached only when the message went through. After a failure the button stays usable and the
    // error shows above the bar.
    setNotified(true);
  });

  // Later siblings are drawn over earlier ones, so the strip must follow the ScrollView and the
  // buttons must follow the strip. The bars stand outside the inner View and take their own
  // height, so they shorten the scrolling area instead of covering its end.
  return (
    <View role="main" style={[styles.fill, { backgroundColor: colors.background }]}>
      <View style={styles.fill}>
        <ScrollView {...scrolling} contentContainerStyle={styles.page}>
          <PhotoPager photos={product.product_media} />
          <ProductBody
            product={product}
            isManager={isManager}
            buy={
              isBuyer && (
                <View style={styles.buy}>
                  <AddToCartButton
                    addition={addition}
                    available={product.in_stock}
                    isClosed={isClosed}
                  />
                </View>
              )
            }
            variants={
              variants.length > 0 && (
                <Fact title={t('productDetail.variantsLabel')}>
                  <View style={styles.variants}>
                    {variants.map((option) => (
                      <Chip
                        key={option.id}
                        label={option.label}
                        selected={option.id === chosenId}
                        onPress={() => setChosenId(option.id === chosenId ? null : option.id)}
                      />
                    ))}
                  </View>
                </Fact>
              )
            }
          />
        </ScrollView>
        {strip}
        <TopButtons top={top} product={product} actor={actor} />
        {isBuyer && <CartButton actor={actor} shopId={page_id} />}
      </View>
      <ErrorTooltip message={notify.error} style={styles.error} />
      {isManager && <ManagerBar productId={id} />}
      {isBuyer && (
        <BuyerBar
          product={product}
          isClosed={isClosed}
          addition={addition}
          notify={notify}
          isNotified={isNotified}
        />
      )}
    </View>
  );
}

/** Over the photos, and there however far the page is scrolled. */
function TopButtons({
  top,
  product,
  actor,
}: {
  /**
   * Distance from the top, as worked out by `useTopStrip` in the page, and shared by the three
   * buttons so that they stand in line.
   */
  top: number;
  product: Product;
  actor: ActiveActor;
}) {
  const { t } = useTranslation('common');
  const share = () =>
    shareLink(buildProductShareUrl(product.id), t('share.productMessage', { name: product.name }));
  // The bookmark takes the right edge. Sharing sits one touch target and one small gap further in,
  // so a change to either place has to keep the two apart.
  return (
    <View style={styles.buttons}>
      <RoundButton
        icon="arrow-back"
        label={t('back')}
        onPress={goBack}
        style={{ top, left: spacing.md }}
      />
      <RoundButton
        icon="share-social-outline"
        label={t('share.buttonLabel')}
        onPress={share}
        style={{ top, right: spacing.md + minTouchTarget + spacing.sm }}
      />
      <BookmarkButton productId={product.id} actor={actor} style={{ top, right: spacing.md }} />
    </View>
  );
}

/**
 * The page and the buttons have the same maximum width and centring, so on a wide window the
 * buttons stay at the edges of the content and not of the window. The margin on `buy` leaves room
 * for the floating button at the right.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { width: '100%', maxWidth: webContentMaxWidth, alignSelf: 'center' },
  buy: { marginRight: FLOATING_BUTTON_ROOM },
  variants: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  buttons: {
    position: 'absolute',
    top: 0,
    width: '100%',
    maxWidth: webContentMaxWidth,
    alignSelf: 'center',
  },
  error: { marginHorizontal: spacing.md, marginBottom: spacing.sm },
});
