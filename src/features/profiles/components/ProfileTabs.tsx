/*
 * Switches between posts that the caller hands over ready-made and reposts that are read here. The
 * posts stay mounted on both tabs, while the reposts mount when their tab is chosen and unmount
 * when it is left, so their query has no observer here until somebody looks at them.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Loaded } from '#/ui/Loaded';
import { SectionTabs } from '#/ui/SectionTabs';
import { EmptyState } from '#/ui/states';
import { spacing } from '#/ui/tokens';
import type { Profile } from '../profile';
import { repostsQuery } from '../reposts';
import { PostRow } from './PostRow';

/** What a person wrote, and what they shared. */
export function ProfileTabs({
  profile,
  postsTitle,
  posts,
}: {
  profile: Profile;
  postsTitle: string;
  posts: ReactNode;
}) {
  const { t } = useTranslation('pages');
  const [tab, setTab] = useState<'posts' | 'reposts'>('posts');
  return (
    <View style={styles.section}>
      <SectionTabs
        tabs={[
          { key: 'posts', label: postsTitle },
          { key: 'reposts', label: t('myProfile.repostsSectionTitle') },
        ]}
        activeKey={tab}
        onChange={setTab}
      />
      {/* Hidden instead of unmounted, to keep its filter. */}
      <View style={tab !== 'posts' && styles.hidden}>{posts}</View>
      {tab === 'reposts' && <Reposts by={profile} />}
    </View>
  );
}

function Reposts({ by }: { by: Profile }) {
  const { t } = useTranslation(['pages', 'feed']);
  // Out of focus, the query lets go of the cache, so a screen lying under others neither renders
  // nor fetches again for it. It subscribes again once the screen is back in focus.
  const query = useQuery({ ...repostsQuery(by.account_id), subscribed: useIsFocused() });
  return (
    <Loaded query={query}>
      {(reposts) =>
        reposts.length === 0 ? (
          <EmptyState icon="arrow-redo-outline" title={t('myProfile.emptyReposts')} />
        ) : (
          <View style={styles.list}>
            {reposts.map(({ id, created_at, post, authorName }) => (
              <PostRow
                key={id}
                post={{ ...post, created_at }}
                heading={t('feed:main.repostedBy', { name: by.display_name })}
                author={authorName ?? t('feed:main.unknownAuthor')}
              />
            ))}
          </View>
        )
      }
    </Loaded>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  hidden: { display: 'none' },
  list: { gap: spacing.sm },
});
