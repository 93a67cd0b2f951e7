/*
 * Shows a Page to visitors, found by the `handle` in the route. `PublicPageScreen` runs the query
 * and passes it to `VisitorScreen`, which deals with loading, errors and a missing page and calls
 * the child function only when there is data. `PageView` can therefore count on a page, and draws
 * its header, notice and products from that one answer.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { CachedImage } from '#/ui/CachedImage';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { type PublicPage, publicPageQuery } from './public-views';
import { VisitorScreen } from './VisitorScreen';

/** A shared Page or shop, for visitors without an account. */
export function PublicPageScreen() {
  const { t } = useFirstTexts('pages');
  const { handle } = useLocalSearchParams<{ handle: string }>();
  const query = useQuery(publicPageQuery(handle));
  return (
    <VisitorScreen
      query={query}
      loading={t('publicPage.loading')}
      notFound={t('publicPage.notFound')}
    >
      {(page) => <PageView page={page} />}
    </VisitorScreen>
  );
}

function PageView({ page }: { page: PublicPage }) {
  const colors = useColors();
  const { t } = useFirstTexts('pages');
  // `product_count` is taken as the total and `products` as the part sent along: with a count of
  // 30 and 24 products, the last line speaks of 6 more. At zero or below the line is left out.
  const hidden = page.product_count - page.products.length;
  // The `14` joined to the warning colour is a hex alpha, 20 of 255 or about 8%, so that colour
  // has to be in six-digit hex form. A product whose price is missing or the number 0 shows a
  // dash.
  return (
    <>
      {page.cover_url && (
        <CachedImage source={{ uri: resolveStoredImageUrl(page.cover_url) }} style={styles.cover} />
      )}
      <View style={styles.head}>
        {page.avatar_url && (
          <CachedImage
            source={{ uri: resolveStoredImageUrl(page.avatar_url) }}
            style={styles.avatar}
          />
        )}
        <View style={styles.fill}>
          <Txt heading={1} size="lg" weight="bold">
            {page.name}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {t(`createPage.categories.${page.category}`)}
          </Txt>
        </View>
      </View>
      {page.description && <Txt>{page.description}</Txt>}
      {!page.is_indexable && (
        <Txt size="sm" style={[styles.notice, { backgroundColor: `${colors.warning}14` }]}>
          {t('publicPage.degradedNotice')}
        </Txt>
      )}
      {page.products.map((product) => (
        <View
          key={product.id}
          style={[styles.product, { backgroundColor: colors.surface, borderColor: colors.border }]}
        >
          <Txt weight="medium" style={styles.fill}>
            {product.name}
          </Txt>
          <Txt weight="semibold">
            {product.price_amount ? `${product.price_amount} ${product.price_currency}` : '—'}
          </Txt>
        </View>
      ))}
      {page.products.length === 0 && (
        <Txt color="textSecondary" center>
          {t('publicPage.emptyProducts')}
        </Txt>
      )}
      {hidden > 0 && (
        <Txt size="sm" color="textSecondary" center>
          {t('publicPage.moreProducts', { count: hidden })}
        </Txt>
      )}
    </>
  );
}

/**
 * In `cover`, `marginBottom` wins over the shorthand `margin`, so the picture reaches outwards on
 * three sides but doesn't pull up what follows. `fill` gives a text the width that the avatar or
 * the price leaves in its row.
 */
const styles = StyleSheet.create({
  // To the edges of the column, which has its own room.
  cover: { height: 140, margin: -spacing.md, marginBottom: 0 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  avatar: { width: 56, height: 56, borderRadius: radius.full },
  fill: { flex: 1 },
  notice: { padding: 12, borderRadius: radius.md },
  product: {
    flexDirection: 'row',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
