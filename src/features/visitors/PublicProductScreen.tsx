/*
 * Shows one product to visitors, found by the `id` in the route. `PublicProductScreen` owns the
 * query, and `VisitorScreen` chooses between loading, error, not found and content, so
 * `ProductView` is drawn only with a product in hand. The ingredients keep the order in which they
 * came.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { ProductSafetyBadge } from '#/features/catalog/components/ProductSafetyBadge';
import { useFirstTexts } from '#/i18n/first-texts';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { type PublicProduct, publicProductQuery } from './public-views';
import { VisitorScreen } from './VisitorScreen';

/** A shared product, for visitors without an account. */
export function PublicProductScreen() {
  const { t } = useFirstTexts('pages');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(publicProductQuery(id));
  return (
    <VisitorScreen
      query={query}
      loading={t('publicProduct.loading')}
      notFound={t('publicProduct.notFound')}
    >
      {(product) => <ProductView product={product} />}
    </VisitorScreen>
  );
}

function ProductView({ product }: { product: PublicProduct }) {
  const colors = useColors();
  const { t } = useFirstTexts('pages');
  // The price uses a ternary with null because `&&` would hand a 0 on to be drawn, and React
  // Native refuses bare text or numbers outside a text element. An ingredient without an id is
  // keyed by its `inci_name`, which then has to be unique in the list. Only RED and ORANGE get a
  // risk word; at any other level the name stands alone.
  return (
    <>
      <View>
        <Txt heading={1} size="xl" weight="bold">
          {product.name}
        </Txt>
        {product.brand && <Txt color="textSecondary">{product.brand}</Txt>}
      </View>
      {product.price_amount ? (
        <Txt size="lg" weight="bold">
          {`${product.price_amount} ${product.price_currency}`}
        </Txt>
      ) : null}
      <ProductSafetyBadge
        status={product.safety_status}
        labels={{
          ANALYZED: t('publicProduct.safety.ANALYZED'),
          UNANALYZABLE: t('publicProduct.safety.UNANALYZABLE'),
        }}
        describe={(label) => t('publicProduct.safetyLabel', { label })}
      />
      <Txt heading={2} weight="semibold" style={styles.title}>
        {t('publicProduct.compositionTitle')}
      </Txt>
      {product.composition.length === 0 && (
        <Txt color="textSecondary">{t('publicProduct.emptyComposition')}</Txt>
      )}
      <View>
        {product.composition.map(({ ingredient_id, inci_name, risk_level: risk }) => (
          <View
            key={ingredient_id ?? inci_name}
            style={[styles.ingredient, { borderBottomColor: colors.border }]}
          >
            <Txt style={styles.fill}>{inci_name}</Txt>
            {(risk === 'RED' || risk === 'ORANGE') && (
              <Txt size="sm" weight="semibold" color={risk === 'RED' ? 'danger' : 'warning'}>
                {t(`publicProduct.risk.${risk}`)}
              </Txt>
            )}
          </View>
        ))}
      </View>
    </>
  );
}

/**
 * `fill` lets a long ingredient name wrap and keeps the risk word at the right edge of the row.
 */
const styles = StyleSheet.create({
  title: { paddingTop: spacing.sm },
  fill: { flex: 1 },
  ingredient: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingVertical: 12,
    borderBottomWidth: 1,
  },
});
