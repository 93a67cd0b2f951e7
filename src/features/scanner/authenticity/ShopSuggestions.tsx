/*
 * Leads from a result to where the product, or something like it, can be bought. ShopSuggestions
 * reads the matches of a scan and splits them into two rails, the very product and similar ones;
 * an empty answer turns into SearchCard. AuthenticityResultBody uses SearchCard directly for
 * doubtful verdicts, while the suggestions belong to an AUTHENTIC one, so a result doesn't show
 * both by these two ways.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { ProductCard } from '#/features/catalog/components/ProductCard';
import { Button } from '#/ui/Button';
import { RailArrowOverlay, useHorizontalRail } from '#/ui/rail';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import type { VerificationReport } from '../report';
import { SectionCard } from '../result/SectionCard';
import { type ScanSuggestion, scanSuggestionsQuery } from './authenticity-scans';

/** Where a product that seems genuine is sold; without any shop, the way to the search. */
export function ShopSuggestions({
  scanId,
  report,
}: {
  scanId: string;
  report: VerificationReport | null;
}) {
  const { t } = useTranslation('scanner');
  // Undefined while loading and after a failed first read, which is different from an empty list:
  // that is an answer, and it brings the search card.
  const { data: products } = useQuery(scanSuggestionsQuery(scanId));
  // Nothing is said of shops that couldn't be read.
  if (!products) return null;
  if (products.length === 0) return <SearchCard report={report} />;
  // Filtering keeps the order of the query, so each rail still begins with its highest similarity
  // score.
  const same = products.filter(({ is_same }) => is_same);
  const similar = products.filter(({ is_same }) => !is_same);
  return (
    <>
      {same.length > 0 && (
        <SectionCard icon="storefront-outline" title={t('authenticity.shopSuggestions.title')}>
          <ProductRail products={same} />
        </SectionCard>
      )}
      {similar.length > 0 && (
        <SectionCard icon="search-outline" title={t('authenticity.shopSuggestions.similarTitle')}>
          <Txt size="sm" color="textSecondary">
            {t('authenticity.shopSuggestions.similarHint')}
          </Txt>
          <ProductRail products={similar} />
        </SectionCard>
      )}
    </>
  );
}

/**
 * One hook drives both the scrolling and the arrows, so the props of the two have to come from the
 * same call. Each rail has its own.
 */
function ProductRail({ products }: { products: ScanSuggestion[] }) {
  const { railProps, arrows } = useHorizontalRail();
  return (
    <View>
      <ScrollView {...railProps} contentContainerStyle={styles.rail}>
        {products.map((product) => (
          <ProductCard
            key={product.id}
            item={product}
            width={140}
            onPress={() =>
              router.push({ pathname: '/(app)/produit/[id]', params: { id: product.id } })
            }
          />
        ))}
      </ScrollView>
      <RailArrowOverlay {...arrows} />
    </View>
  );
}

export function SearchCard({ report }: { report: VerificationReport | null }) {
  const { t } = useTranslation('scanner');
  // The report above may name a shop that has it, or one of nearly its name.
  const match = report?.checks.find(({ source }) => source === 'CATALOG_MATCH')?.detail ?? '';
  // The outcome is read from the key of the check, not from its status. PASS may stand in the
  // middle, SIMILAR has to end the key: "A.PASS.B" gives soldHere, "A.B.SIMILAR" gives
  // similarSoldHere, and "A.PASSED" gives noResults because no word ends after PASS. No report or
  // no such check leaves an empty string, and so noResults too.
  const text = /\.PASS\b/.test(match)
    ? 'soldHere'
    : /\.SIMILAR$/.test(match)
      ? 'similarSoldHere'
      : 'noResults';
  return (
    <SectionCard>
      <Txt size="sm">{t(`authenticity.shopSuggestions.${text}`)}</Txt>
      <Button
        kind="secondary"
        icon="search-outline"
        title={t('authenticity.shopSuggestions.searchButton')}
        onPress={() => router.push('/(app)/(discover)/discover')}
      />
    </SectionCard>
  );
}

const styles = StyleSheet.create({ rail: { gap: spacing.sm } });
