import { useInfiniteQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, View } from 'react-native';
import { authorRoute } from '#/core/author-route';
import { authorId } from '#/core/authors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ListRow } from '#/ui/ListRow';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { type PromotionUse, promotionUsesQuery } from './promotions';

/** Who ordered with a code. */
export function PromotionUses({ pageId, code }: { pageId: string; code: string }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  const query = useInfiniteQuery(promotionUsesQuery(pageId, code));
  if (!query.data) {
    if (query.error) return <ErrorTooltip message={t('promotions.usageError')} />;
    return <ActivityIndicator size="small" color={colors.primary} />;
  }
  const count = query.data.pages[0]?.total ?? 0;
  if (count === 0) return <Txt color="textSecondary">{t('promotions.usageEmpty')}</Txt>;
  return (
    <View>
      <Txt size="sm" color="textSecondary">
        {t('promotions.usageCount', { count })}
      </Txt>
      {query.data.pages
        .flatMap(({ uses }) => uses)
        .map((use) => (
          <Use key={use.id} use={use} />
        ))}
      {query.hasNextPage && (
        <Button
          compact
          kind="ghost"
          title={t('promotions.usageLoadMore')}
          busy={query.isFetchingNextPage}
          onPress={() => query.fetchNextPage()}
        />
      )}
    </View>
  );
}

function Use({ use: { buyer, info, created_at } }: { use: PromotionUse }) {
  const { t } = useTranslation('pages');
  const name = info?.name ?? t('promotions.unknownBuyer');
  const route = authorRoute(buyer);
  return (
    <ListRow
      title={name}
      accessibilityLabel={name}
      avatar={{ uri: info?.avatarUrl, name, seed: authorId(buyer), size: 36 }}
      trailing={<RelativeTime iso={created_at} />}
      onPress={route ? () => router.push(route) : undefined}
    />
  );
}
