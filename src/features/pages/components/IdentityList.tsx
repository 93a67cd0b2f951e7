import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { profileQuery } from '#/features/profiles/profile';
import { Loaded } from '#/ui/Loaded';
import { useBackToFeed } from '#/ui/navigation';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { hiddenPagesQuery, type ManagedPage, managedPagesQuery } from '../managed-pages';
import { PageRow, ProfileRow } from './IdentityRows';
import { PageLimitCard } from './PageLimitCard';

/** Whom a person can act as: themselves, or one of their Pages. */
export function IdentityList({
  accountId,
  onProfile,
  onPage,
}: {
  accountId: string;
  /** Called after a switch to the person. */
  onProfile: () => void;
  /** Called after a switch to a Page, before the feed opens. */
  onPage?: () => void;
}) {
  const { t } = useTranslation('pages');
  const { active, setActive } = useIdentityStore();
  const profile = useQuery(profileQuery(accountId));
  const pages = useQuery(managedPagesQuery(accountId));
  const [hidden, setHidden] = useState<ManagedPage | null>(null);
  const backToFeed = useBackToFeed();

  const actAsProfile = () => {
    setActive({ type: 'PROFILE' });
    onProfile();
  };
  const actAs = ({ id, name, avatar_url }: ManagedPage) => {
    setActive({ type: 'PAGE', pageId: id, pageName: name, pageAvatarUrl: avatar_url });
    onPage?.();
    backToFeed();
  };

  return (
    <>
      <View>
        <SectionTitle text={t('switchProfile.personalSectionTitle')} />
        <Loaded query={profile}>
          {(own) => (
            <ProfileRow
              accountId={accountId}
              profile={own}
              isActive={active.type === 'PROFILE'}
              onPress={actAsProfile}
            />
          )}
        </Loaded>
      </View>
      <View>
        <SectionTitle text={t('switchProfile.pagesSectionTitle')} />
        <Loaded query={pages}>
          {(managed) => <PageRows pages={managed} onChoose={actAs} onHidden={setHidden} />}
        </Loaded>
      </View>
      <PageLimitCard page={hidden} onClose={() => setHidden(null)} />
    </>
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
  onHidden: (page: ManagedPage) => void;
}) {
  const { t } = useTranslation('pages');
  const active = useIdentityStore((state) => state.active);
  // Until this is known every Page can be chosen; one that is hidden says so then, too.
  const { data: hidden = [] } = useQuery(hiddenPagesQuery(pages.map(({ id }) => id)));
  if (pages.length === 0) return <Txt color="textSecondary">{t('switchProfile.emptyPages')}</Txt>;
  return pages.map((page) => {
    const isHidden = hidden.includes(page.id);
    return (
      <PageRow
        key={page.id}
        page={page}
        isHidden={isHidden}
        isActive={isActingAsPage(active, page.id)}
        onPress={() => (isHidden ? onHidden(page) : onChoose(page))}
      />
    );
  });
}

const styles = StyleSheet.create({ title: { paddingVertical: spacing.sm } });
