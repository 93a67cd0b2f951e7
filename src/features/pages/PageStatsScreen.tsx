import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { CountList } from '#/ui/CountList';
import { withoutBreaks } from '#/ui/fold-text';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { StatTiles } from '#/ui/StatTiles';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ManageScreen } from './components/ManageScreen';
import { type PageStats, pageStatsQuery } from './stats';

/** How a Page does, for its whole team. */
export function PageStatsScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('pageStats.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      {(pageId) => <Stats pageId={pageId} />}
    </ManageScreen>
  );
}

function Stats({ pageId }: { pageId: string }) {
  const { t } = useTranslation('pages');
  const query = useQuery(pageStatsQuery(pageId));
  return (
    <Loaded query={query}>
      {(stats) => (
        <>
          <StatTiles
            stats={[
              { value: stats.postCount, label: t('pageStats.posts') },
              { value: stats.followerCount, label: t('followers.title') },
              { value: stats.totalReactions, label: t('pageStats.reactions') },
              { value: stats.totalComments, label: t('pageStats.comments') },
              { value: stats.totalShares, label: t('pageStats.shares') },
              { value: stats.totalViews, label: t('pageStats.views') },
            ]}
          />
          <TopCities cities={stats.topCities} />
          <TopPosts posts={stats.topPosts} />
        </>
      )}
    </Loaded>
  );
}

function TopCities({ cities }: { cities: PageStats['topCities'] }) {
  const { t } = useTranslation('pages');
  return (
    <View style={styles.block}>
      <Txt heading={2} weight="semibold">
        {t('pageStats.topCitiesTitle')}
      </Txt>
      {cities.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('pageStats.noCityData')}
        </Txt>
      )}
      <CountList counts={cities.map(({ city, count }) => ({ name: city, count }))} />
    </View>
  );
}

function TopPosts({ posts }: { posts: PageStats['topPosts'] }) {
  const { t } = useTranslation('pages');
  const title = t('pageStats.topPostsTitle');
  return (
    <View style={styles.block}>
      <Txt heading={2} weight="semibold">
        {title}
      </Txt>
      {posts.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('pageStats.noTopPosts')}
        </Txt>
      )}
      {posts.map(({ id, body, totalInteractions }) => (
        <Tap
          key={id}
          aria-label={body || title}
          onPress={() => router.push({ pathname: '/(app)/(feed)/post/[id]', params: { id } })}
        >
          <Card>
            {body ? <Txt numberOfLines={2}>{withoutBreaks(body)}</Txt> : null}
            <Txt size="sm" color="textSecondary">
              {t('pageStats.topPostInteractions', { count: totalInteractions })}
            </Txt>
          </Card>
        </Tap>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
});
