import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { PageManageGate } from '#/features/pages/components/PageManageGate';
import { usePageManageAccess } from '#/features/pages/manage-access';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { StatTiles } from '#/ui/StatTiles';
import { EmptyState } from '#/ui/states';
import { formatRating } from './product-cards';
import { productStatsQuery } from './product-stats';
import { productPageQuery } from './products';

/** How a product does, for the Page that sells it. */
export function ProductStatsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  const goBack = () => goBackOr({ pathname: '/(app)/produit/[id]', params: { id } });
  const pageId = useQuery(productPageQuery(id));
  const access = usePageManageAccess(pageId.data ?? undefined);
  if (!pageId.data) {
    return (
      <Screen title={t('productStats.title')} onBack={goBack}>
        <Loaded query={pageId}>
          {() => <EmptyState icon="pricetag-outline" title={t('productDetail.notFound')} />}
        </Loaded>
      </Screen>
    );
  }
  return (
    <PageManageGate access={access}>
      <Screen title={t('productStats.title')} onBack={goBack}>
        <Figures productId={id} />
      </Screen>
    </PageManageGate>
  );
}

function Figures({ productId }: { productId: string }) {
  const { t } = useTranslation('beauty');
  const query = useQuery(productStatsQuery(productId));
  return (
    <Loaded query={query}>
      {({ viewCount, interestCount, reviewCount, reviewAvg }) => (
        <StatTiles
          stats={[
            { label: t('productStats.views'), value: viewCount },
            { label: t('productStats.interests'), value: interestCount },
            { label: t('productStats.reviews'), value: reviewCount },
            {
              label: t('productStats.reviewAvg'),
              value: reviewCount > 0 ? formatRating(reviewAvg) : '—',
            },
          ]}
        />
      )}
    </Loaded>
  );
}
