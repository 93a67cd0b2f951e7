/*
 * Shows one product range with its photos, seller, facts and products, and lets the viewer either
 * edit it or buy it. The id from the route loads the range, and the range's Page then decides
 * which membership to look up for the acting account. From that role come two flags that are never
 * both true: canEdit puts an edit button in the header, canBuy brings the button that adds
 * everything to the cart and the floating cart button. The body is drawn only for a range that was
 * found, so it can rely on its data being there.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { CartButton } from '#/features/marketplace/CartButton';
import { addAllToCart } from '#/features/marketplace/cart';
import { FLOATING_BUTTON_ROOM } from '#/features/marketplace/FloatingButton';
import { isCatalogTeam, pageMembershipQuery } from '#/features/pages/manage-access';
import { Button } from '#/ui/Button';
import { IconButton } from '#/ui/IconButton';
import { Loaded } from '#/ui/Loaded';
import { ModeratedImage } from '#/ui/ModeratedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { goBackOr } from '#/ui/navigation';
import { PhotoViewer } from '#/ui/PhotoViewer';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { AddToCartButton } from '../components/AddToCartButton';
import { CollapsibleText } from '../components/CollapsibleText';
import { CategoryTags, Fact, SuitedFacts } from '../components/Facts';
import { ProductCard } from '../components/ProductCard';
import { SellerRow } from '../components/SellerRow';
import { useAddToCart } from '../use-add-to-cart';
import { useTileGrid } from '../use-tile-grid';
import { type ProductRange, rangeQuery } from './ranges';

/**
 * Shared by the header and the button of the not-found state, so both leave the same way.
 */
const goBack = () => goBackOr('/(app)/(feed)');

export function ProductRangeDetailScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // The key remounts everything below when the route changes to another id, so state such as the
  // opened photo does not carry over from one range to the next.
  return <ForActor key={id}>{(actor) => <RangeDetail id={id} actor={actor} />}</ForActor>;
}

function RangeDetail({ id, actor }: { id: string; actor: ActiveActor }) {
  const { t } = useTranslation(['beauty', 'common']);
  // The data is undefined until the range has loaded and null when there is none. The optional
  // reads of range cover both, and Loaded hands the null on to the empty state.
  const query = useQuery(rangeQuery(id));
  const range = query.data;
  // Waits for the range because the Page id comes from it; the empty string only fills the
  // argument until then. A disabled query without data counts as pending, so canBuy stays false
  // during the wait as well.
  const membership = useQuery({
    ...pageMembershipQuery(actor.accountId, range?.page_id ?? ''),
    enabled: Boolean(range),
  });
  const canEdit = isCatalogTeam(membership.data?.role);
  // Until the role is known, nobody is taken for a buyer.
  const canBuy = !canEdit && !membership.isPending;
  // The cart button is a sibling of Screen inside a filling View, not part of the page's content,
  // so it does not depend on where the reader has scrolled.
  return (
    <View style={styles.fill}>
      <Screen
        title={range?.name}
        onBack={goBack}
        trailing={
          range && canEdit ? (
            <IconButton
              icon="create-outline"
              color="primary"
              label={t('productDetail.editLabel')}
              onPress={() =>
                router.push({
                  pathname: '/(app)/page/[id]/products/new-range/info',
                  params: { id: range.page_id, rangeId: range.id },
                })
              }
            />
          ) : undefined
        }
      >
        <Loaded query={query}>
          {(shown) =>
            shown ? (
              <RangeBody range={shown} actor={actor} canBuy={canBuy} />
            ) : (
              <EmptyState icon="albums-outline" heading={1} title={t('addRange.notFound')}>
                <Button kind="secondary" title={t('common:back')} onPress={goBack} />
              </EmptyState>
            )
          }
        </Loaded>
      </Screen>
      {range && canBuy && <CartButton actor={actor} shopId={range.page_id} />}
    </View>
  );
}

function RangeBody({
  range,
  actor,
  canBuy,
}: {
  range: ProductRange;
  actor: ActiveActor;
  canBuy: boolean;
}) {
  const { t } = useTranslation('beauty');
  const { tile } = useTileGrid();
  // An item whose product is null is dropped, since flatMap flattens the empty array to nothing:
  // items with A, null and B give [A, B]. The order of the items is kept.
  const products = range.product_range_items.flatMap(({ products: product }) => product ?? []);
  // Sends the ids of the products left in the list above, so dropped items never reach the cart.
  // The hook runs for editors too, because hooks cannot be called conditionally; only the button
  // is held back.
  const addition = useAddToCart(() =>
    addAllToCart(
      actor,
      products.map(({ id }) => id),
    ),
  );
  // The add button needs at least one product, but the products heading is drawn even for an empty
  // range.
  return (
    <>
      <PhotoRail photos={range.product_range_media} />
      <SellerRow pageId={range.page_id} page={range.pages} />
      {range.brand && (
        <Txt color="textSecondary">{t('productDetail.byBrand', { brand: range.brand })}</Txt>
      )}
      <CategoryTags categories={range.categories} />
      {range.description && (
        <Fact title={t('productDetail.descriptionLabel')}>
          <CollapsibleText text={range.description} />
        </Fact>
      )}
      <SuitedFacts skinTypes={range.skin_types} ageGroups={range.age_groups} />
      {canBuy && products.length > 0 && (
        <View style={styles.buy}>
          <AddToCartButton addition={addition} />
        </View>
      )}
      <Fact title={t('addRange.productsLabel')}>
        <View style={styles.grid}>
          {products.map((product) => (
            <ProductCard
              key={product.id}
              item={product}
              width={tile}
              onPress={() =>
                router.push({ pathname: '/(app)/produit/[id]', params: { id: product.id } })
              }
            />
          ))}
        </View>
      </Fact>
      {/* The cart button floats over the end of the page. */}
      <View style={styles.room} />
    </>
  );
}

/**
 * A row of thumbnails over a full viewer. Both are built from the same array in the same order, so
 * the index of a pressed thumbnail is also the viewer's index; filtering or sorting just one of
 * them would open the wrong photo.
 */
function PhotoRail({ photos }: { photos: ProductRange['product_range_media'] }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const { railProps, arrows } = useHorizontalRail();
  // Null means that the viewer is closed. Zero is a valid value, the first photo, so test against
  // null and not for truthiness.
  const [openIndex, setOpenIndex] = useState<number | null>(null);
  // Has to stay below the hooks, which must run in the same order on each render even when there
  // are no photos.
  if (photos.length === 0) return null;
  return (
    <View>
      <ScrollView {...railProps} contentContainerStyle={styles.rail}>
        {photos.map(({ id, url, moderation_action }, index) => (
          <Tap key={id} aria-label={t('addRange.photosLabel')} onPress={() => setOpenIndex(index)}>
            <ModeratedImage
              thumbnail
              uri={resolveStoredImageUrl(url)}
              actions={moderation_action}
              style={[styles.photo, { backgroundColor: colors.border }]}
            />
          </Tap>
        ))}
      </ScrollView>
      <RailArrowOverlay {...arrows} />
      <PhotoViewer
        visible={openIndex !== null}
        photos={photos.map(({ url, moderation_action }) => ({
          id: null,
          url,
          moderationAction: moderation_action,
        }))}
        initialIndex={openIndex ?? 0}
        onClose={() => setOpenIndex(null)}
      />
    </View>
  );
}

/**
 * The right margin of buy leaves the floating cart button's width free, so that the two buttons do
 * not overlap.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  buy: { marginRight: FLOATING_BUTTON_ROOM },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  room: { height: spacing.xxl },
  rail: { gap: spacing.sm },
  photo: { width: 160, height: 160, borderRadius: radius.lg },
});
