import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { isId } from '#/core/ids';
import { CountList } from '#/ui/CountList';
import { Icon } from '#/ui/Icon';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { StatTiles } from '#/ui/StatTiles';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { type PostStats, postStatsQuery, type StatsPerson } from './post-stats';

/** How a post did, for its author. */
export function PostStatsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('interactions');
  const query = useQuery(postStatsQuery(isId(id) ? id : null));
  return (
    <Screen title={t('postStats.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(stats) =>
          stats ? (
            <Stats stats={stats} />
          ) : (
            <EmptyState icon="lock-closed-outline" title={t('postStats.notAllowed')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

function Stats({ stats }: { stats: PostStats }) {
  const { t } = useTranslation('interactions');
  const advanced = stats.tier === 'ADVANCED' ? stats : null;
  return (
    <View style={styles.sections}>
      <StatTiles
        stats={[
          { label: t('postStats.likes'), value: stats.reactionCount },
          { label: t('postStats.comments'), value: stats.commentCount },
          { label: t('postStats.views'), value: stats.viewCount },
          ...(advanced ? [{ label: t('postStats.shares'), value: advanced.shareCount }] : []),
        ]}
      />
      {advanced && (
        <Section title={t('postStats.totalInteractions')}>
          <Txt size="xxl" weight="bold" color="primary">
            {advanced.totalInteractions}
          </Txt>
        </Section>
      )}
      <Section title={t('postStats.audienceTitle')}>
        <Audience stats={stats} />
      </Section>
      {advanced && (
        <Section title={t('postStats.topCitiesTitle')}>
          {advanced.topCities.length === 0 && <Nothing text={t('postStats.noCityData')} />}
          <CountList
            counts={advanced.topCities.map(({ city, count }) => ({ name: city, count }))}
          />
        </Section>
      )}
      <Section title={t('postStats.topCountriesTitle')}>
        {stats.topCountries.length === 0 && <Nothing text={t('postStats.noCountryData')} />}
        <CountList
          counts={stats.topCountries.map(({ country, count }) => ({ name: country, count }))}
        />
      </Section>
      {advanced && (
        <Section title={t('postStats.sharersTitle')}>
          <PersonList people={advanced.sharers} empty={t('postStats.noSharers')} />
        </Section>
      )}
      <Section title={t('postStats.likersTitle')}>
        <PersonList people={stats.likers} empty={t('postStats.noLikers')} />
      </Section>
    </View>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.section}>
      <Txt heading={2} weight="semibold">
        {title}
      </Txt>
      {children}
    </View>
  );
}

function Audience({ stats }: { stats: PostStats }) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  const { followerViewPercent, nonFollowerViewPercent } = stats;
  const followers = t('postStats.followersPercent', { percent: followerViewPercent });
  const others = t('postStats.nonFollowersPercent', { percent: nonFollowerViewPercent });
  return (
    <>
      <View style={[styles.bar, { backgroundColor: colors.border }]}>
        <View
          style={[
            styles.filled,
            { width: `${followerViewPercent}%`, backgroundColor: colors.primary },
          ]}
        />
      </View>
      <Txt size="sm" color="textSecondary">{`${followers} · ${others}`}</Txt>
    </>
  );
}

const Nothing = ({ text }: { text: string }) => (
  <Txt size="sm" color="textSecondary">
    {text}
  </Txt>
);

function PersonList({ people, empty }: { people: StatsPerson[]; empty: string }) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  if (people.length === 0) return <Nothing text={empty} />;
  return (
    <View>
      {people.map(({ id, displayName, handle, kind }) => (
        <ListRow
          key={id}
          title={displayName}
          subtitle={`@${handle}`}
          avatar={{ name: displayName, seed: id }}
          trailing={
            kind === 'PAGE' && (
              <View style={styles.tag}>
                <Icon name="storefront-outline" size={11} color={colors.primary} />
                <Txt weight="bold" color="primary" style={styles.tagText}>
                  {t('postStats.pageTag')}
                </Txt>
              </View>
            )
          }
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: spacing.lg },
  section: { gap: spacing.sm },
  bar: { height: 10, borderRadius: radius.full, overflow: 'hidden' },
  filled: { height: '100%' },
  tag: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  tagText: { fontSize: 11, lineHeight: 14 },
});
