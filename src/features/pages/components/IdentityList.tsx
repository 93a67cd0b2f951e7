import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { queryClient } from '#/core/query';
import { ownProfileQuery } from '#/features/profiles/own-profile';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { fetchHiddenPageIds, fetchManagedPages, type ManagedPage } from '../managed-pages';
import { PageRow, ProfileRow } from './IdentityRows';
import { PageLimitCard } from './PageLimitCard';

async function fetchIdentities(accountId: string) {
  const [profile, pages] = await Promise.all([
    queryClient.fetchQuery(ownProfileQuery(accountId)),
    fetchManagedPages(accountId),
  ]);
  return { profile, pages };
}

/** Whom a person can act as: themselves, or one of their Pages. */
export function IdentityList({
  accountId,
  onProfile,
  onPage,
}: {
  accountId: string;
  /** Once they act as themselves. */
  onProfile: () => void;
  /** Once they act as a Page, before the feed opens. */
  onPage?: () => void;
}) {
  const { t } = useTranslation('pages');
  const { active, setActive } = useIdentityStore();
  const query = useQuery({
    queryKey: ['identities', accountId],
    queryFn: () => fetchIdentities(accountId),
  });
  const [isLimitShown, setLimitShown] = useState(false);

  const actAsProfile = () => {
    setActive({ type: 'PROFILE' });
    onProfile();
  };
  const actAs = ({ id, name, avatarUrl }: ManagedPage) => {
    setActive({ type: 'PAGE', pageId: id, pageName: name, pageAvatarUrl: avatarUrl });
    onPage?.();
    router.dismissTo('/(app)/(feed)');
  };

  return (
    <Loaded query={query}>
      {({ profile, pages }) => (
        <>
          <View>
            <SectionTitle text={t('switchProfile.personalSectionTitle')} />
            <ProfileRow
              accountId={accountId}
              profile={profile}
              isActive={active.type === 'PROFILE'}
              onPress={actAsProfile}
            />
          </View>
          <View>
            <SectionTitle text={t('switchProfile.pagesSectionTitle')} />
            <PageRows pages={pages} onChoose={actAs} onHidden={() => setLimitShown(true)} />
          </View>
          <PageLimitCard visible={isLimitShown} onClose={() => setLimitShown(false)} />
        </>
      )}
    </Loaded>
  );
}

const SectionTitle = ({ text }: { text: string }) => (
  <Txt heading={2} size="sm" weight="semibold" color="textSecondary" style={styles.title}>
    {text}
  </Txt>
);

function PageRows({
  pages,
  onChoose,
  onHidden,
}: {
  pages: ManagedPage[];
  onChoose: (page: ManagedPage) => void;
  onHidden: () => void;
}) {
  const { t } = useTranslation('pages');
  const active = useIdentityStore((state) => state.active);
  const ids = pages.map(({ id }) => id);
  // Until this is known every Page can be chosen; one that is hidden says so then, too.
  const { data: hidden = [] } = useQuery({
    queryKey: ['hidden-pages', ids],
    queryFn: () => fetchHiddenPageIds(ids),
    enabled: ids.length > 0,
  });
  if (pages.length === 0) return <Txt color="textSecondary">{t('switchProfile.emptyPages')}</Txt>;
  return pages.map((page) => {
    const isHidden = hidden.includes(page.id);
    return (
      <PageRow
        key={page.id}
        page={page}
        isHidden={isHidden}
        isActive={isActingAsPage(active, page.id)}
        onPress={() => (isHidden ? onHidden() : onChoose(page))}
      />
    );
  });
}

const styles = StyleSheet.create({ title: { paddingVertical: spacing.sm } });
