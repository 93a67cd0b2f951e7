/*
 * Lays out what is told about a product from top to bottom: seller, name, price, description,
 * stock, facts, safety and links. It fetches nothing itself and works from the product it is
 * given. The buying button and the variants come in as ready-made nodes, because their state lives
 * in the page, which shares it with the bottom bar. Parts without content are left out.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { usePageTitle } from '#/ui/page-title';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { CollapsibleText } from '../../components/CollapsibleText';
import { CategoryTags, Fact, SuitedFacts } from '../../components/Facts';
import { ProductSafetyBadge } from '../../components/ProductSafetyBadge';
import { SellerRow } from '../../components/SellerRow';
import { formatRating } from '../../product-cards';
import type { Product } from '../../products';
import { PriceRow } from './PriceRow';

/** Everything that is told about a product, below its photos. */
export function ProductBody({
  product,
  isManager,
  buy,
  variants,
}: {
  product: Product;
  /**
   * Decides here on the pencil beside the name and nothing else; the page chooses the bars.
   */
  isManager: boolean;
  /** The button that buys, after the description. */
  buy: ReactNode;
  /**
   * May be false, as `buy` may, when the page has nothing to show there. React draws nothing for
   * it.
   */
  variants: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // Set here because the name is known only once the product has loaded.
  usePageTitle(product.name);
  const { id, page_id } = product;
  // The ratings are tested with `> 0` and not by the bare count, since a 0 left by `&&` would be
  // drawn as text, which React Native does not accept outside a Text. The pencil opens the same
  // route as a new product, with `productId` telling the form which one to edit. The composition
  // and reviews links show for every product, even one with no reviews yet.
  return (
    <View style={styles.body}>
      <SellerRow
        pageId={page_id}
        page={product.pages}
        trailing={
          product.rating_count > 0 && (
            <>
              <Icon name="star" size={iconSize.sm} color={colors.warning} />
              <Txt size="sm" weight="semibold">
                {formatRating(product.rating_avg ?? 0)}
              </Txt>
            </>
          )
        }
      />
      <View style={styles.name}>
        <Txt heading={1} size="xl" weight="bold" style={styles.fill}>
          {product.name}
        </Txt>
        {isManager && (
          <IconButton
            icon="create-outline"
            color="primary"
            label={t('productDetail.editLabel')}
            onPress={() =>
              router.push({
                pathname: '/(app)/page/[id]/products/new/info',
                params: { id: page_id, productId: id },
              })
            }
          />
        )}
      </View>
      {product.brand && (
        <Txt color="textSecondary">{t('productDetail.byBrand', { brand: product.brand })}</Txt>
      )}
      <PriceRow product={product} />
      {product.rating_count > 0 && (
        <Txt size="sm" color="textSecondary">
          {t('productDetail.reviewsCount', { count: product.rating_count })}
        </Txt>
      )}
      <CategoryTags categories={product.categories} />
      {product.description && (
        <Fact title={t('productDetail.descriptionLabel')}>
          <CollapsibleText text={product.description} />
        </Fact>
      )}
      {buy}
      {product.quantity && (
        <Txt>{t('productDetail.quantityValue', { quantity: product.quantity })}</Txt>
      )}
      <Stock product={product} />
      <SuitedFacts skinTypes={product.skin_types} ageGroups={product.age_groups} />
      {variants}
      <ProductSafetyBadge
        status={product.safety_status}
        labels={{
          ANALYZED: t('productDetail.safety.ANALYZED'),
          UNANALYZABLE: t('productDetail.safety.UNANALYZABLE'),
        }}
        describe={(label) => t('productDetail.safetyLabel', { label })}
      />
      {product.how_to_use && (
        <Fact title={t('productDetail.howToUseLabel')}>
          <CollapsibleText text={product.how_to_use} />
        </Fact>
      )}
      <View>
        <TextLink
          text={t('productDetail.compositionLink')}
          label={t('productDetail.compositionLinkLabel')}
          onPress={() =>
            router.push({ pathname: '/(app)/produit/[id]/composition', params: { id } })
          }
        />
        <TextLink
          text={t('productDetail.reviewsLink', { count: product.rating_count })}
          label={t('productDetail.reviewsLinkLabel')}
          onPress={() => router.push({ pathname: '/(app)/produit/[id]/reviews', params: { id } })}
        />
      </View>
    </View>
  );
}

/**
 * Says whether the product can be had, and how many there are when that is known.
 */
function Stock({ product }: { product: Product }) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  // Comes first, so `in_stock` outweighs the count: a product with 5 left but not in stock shows
  // as out of stock.
  if (!product.in_stock) {
    return (
      <View style={styles.stock}>
        <Icon name="close-circle" size={iconSize.md} color={colors.danger} />
        <Txt weight="semibold" color="danger">
          {t('productDetail.outOfStock')}
        </Txt>
      </View>
    );
  }
  // In stock but without a count, there is no number to tell, so the line is left out.
  if (product.stock_quantity === null) return null;
  return (
    <Txt color="success">
      {t('productDetail.stockAvailable', { count: product.stock_quantity })}
    </Txt>
  );
}

/**
 * The label is what a screen reader says in place of the short visible text, so it should make
 * sense on its own.
 */
function TextLink({ text, label, onPress }: { text: string; label: string; onPress: () => void }) {
  return (
    <Tap aria-label={label} onPress={onPress} style={styles.link}>
      <Txt weight="semibold" color="primary">
        {text}
      </Txt>
    </Tap>
  );
}

/**
 * The gap falls only between parts that are really drawn, so a missing one leaves no double space.
 * A link has the height of a touch target, and `flex-start` keeps its press area as narrow as its
 * text instead of the whole line.
 */
const styles = StyleSheet.create({
  body: { gap: 12, padding: spacing.md, paddingBottom: spacing.xxl + spacing.xl },
  name: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  stock: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  link: { minHeight: minTouchTarget, justifyContent: 'center', alignSelf: 'flex-start' },
});
