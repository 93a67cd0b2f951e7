/*
 * Draws the top of a Page: photos, name with its state, handle, category, contact details, tags
 * and counts. Empty optional parts are left out, and counts may arrive after the Page. Acting as
 * the Page adds two things, changing the photos and switching identity through IdentitySwitcher.
 * For everybody else the header only shows and links.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useAccountId } from '#/core/session';
import { ProfileCount } from '#/features/profiles/components/ProfileCount';
import { ProfileTop } from '#/features/profiles/photos/ProfileTop';
import { BottomSheet } from '#/ui/BottomSheet';
import { PremiumBadge } from '#/ui/badges';
import { ExpandableText, SINGLE_LINE_THRESHOLD } from '#/ui/ExpandableText';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { useBackToFeed } from '#/ui/navigation';
import { usePageTitle } from '#/ui/page-title';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { IdentityList } from '../components/IdentityList';
import { type Page, updatePage } from '../page';

/** A Page's cover, photo, name and counts. */
export function PageHeader({
  page,
  counts,
  isHidden,
  isActing,
}: {
  page: Page;
  /**
   * Missing until the counts are read; the header is drawn without waiting for them.
   */
  counts?: { followers: number; posts: number };
  isHidden: boolean;
  isActing: boolean;
}) {
  const { t } = useTranslation(['pages', 'feed']);
  const { id, name, category, description, email, verification_status: status } = page;
  usePageTitle(name);
  // Suspension outranks the rest beside the name: it suppresses the hidden warning and the premium
  // badge. A hidden Page in turn shows its warning in place of the badge, so at most one of the
  // three marks appears.
  const isSuspended = status === 'SUSPENDED';
  // An address of null becomes an empty object, which leaves all three parts undefined instead of
  // throwing.
  const { street, city, country } = page.address ?? {};
  // Empty parts drop out before joining: no street, city "Lyon" and country "France" give "Lyon,
  // France". With no parts at all the result is an empty text and the line is not drawn.
  const address = [street, city, country].filter(Boolean).join(', ');
  // The kind of photo picks the column, so 'cover' writes cover_url. Without onChoose, which is
  // passed only when acting as the Page, ProfileTop gets no way to change a photo. The posts label
  // uses 0 for its plural form while the count is unknown, but the value itself stays undefined.
  return (
    <View>
      <ProfileTop
        name={name}
        owner={{ authorPageId: id }}
        photos={page}
        isVerified={status === 'VERIFIED'}
        onChoose={
          isActing ? (kind, photo) => updatePage(id, { [`${kind}_url`]: photo }) : undefined
        }
      >
        {isActing && <IdentitySwitcher />}
      </ProfileTop>
      <View style={styles.content}>
        <View style={styles.line}>
          <Txt heading={1} size="xl" weight="bold" style={styles.shrink}>
            {name}
          </Txt>
          {isSuspended && <Warning color="danger" label={t('feed:main.suspendedAuthorWarning')} />}
          {!isSuspended && isHidden && (
            <Warning color="warning" label={t('switchProfile.quotaHiddenLabel')} />
          )}
          {page.subscription_tier !== 'FREE' && !isSuspended && !isHidden && (
            <PremiumBadge size={iconSize.lg} />
          )}
        </View>
        <Txt size="sm" color="textSecondary">
          {`@${page.handle}`}
        </Txt>
        <Tag
          text={t('myProfile.categoryBadge', { category: t(`createPage.categories.${category}`) })}
        />
        {description && (
          <ExpandableText text={description} collapseThreshold={SINGLE_LINE_THRESHOLD} />
        )}
        {email && <Contact icon="mail-outline" text={email} />}
        {address !== '' && <Contact icon="location-outline" text={address} />}
        {page.beauty_tags && page.beauty_tags.length > 0 && (
          <View style={styles.tags}>
            {page.beauty_tags.map((tag) => (
              <Tag key={tag} text={tag} />
            ))}
          </View>
        )}
        <View style={styles.counts}>
          <ProfileCount
            value={counts?.posts}
            label={t('myProfile.postsLabel', { count: counts?.posts ?? 0 })}
          />
          <ProfileCount
            value={counts?.followers}
            label={t('followers.title')}
            onPress={() =>
              router.push({ pathname: '/(app)/(me)/followers', params: { pageId: id } })
            }
          />
          <ProfileCount
            icon="images-outline"
            label={t('myProfile.albumButton')}
            onPress={() =>
              router.push({ pathname: '/(app)/album/[id]', params: { id, type: 'page' } })
            }
          />
        </View>
      </View>
    </View>
  );
}

/**
 * The icon alone says nothing to a screen reader, so the wrapper is announced as an image with the
 * label as its name.
 */
function Warning({ color, label }: { color: 'danger' | 'warning'; label: string }) {
  const colors = useColors();
  return (
    <View role="img" aria-label={label}>
      <Icon name="warning" size={iconSize.md} color={colors[color]} />
    </View>
  );
}

/**
 * The text can be selected, so an email or address can be copied, and it shrinks to wrap beside
 * its icon.
 */
function Contact({ icon, text }: { icon: IconName; text: string }) {
  const colors = useColors();
  return (
    <View style={styles.line}>
      <Icon name={icon} size={iconSize.sm} color={colors.textSecondary} />
      <Txt size="sm" color="textSecondary" selectable style={styles.shrink}>
        {text}
      </Txt>
    </View>
  );
}

function IdentitySwitcher() {
  const { t } = useTranslation('pages');
  // The list needs an account, so the sheet stays empty while there is none.
  const accountId = useAccountId();
  const [isOpen, setOpen] = useState(false);
  const backToFeed = useBackToFeed();
  // Choosing a Page only closes the sheet; choosing the own profile also leaves for the feed.
  const close = () => setOpen(false);
  return (
    <>
      <IconButton
        icon="chevron-down"
        label={t('switchProfile.title')}
        onPress={() => setOpen(true)}
      />
      <BottomSheet visible={isOpen} onClose={close} title={t('switchProfile.title')}>
        {accountId && (
          <IdentityList
            accountId={accountId}
            onProfile={() => {
              // The sheet is closed before the navigation, so it does not stay open over the feed.
              close();
              backToFeed();
            }}
            onPage={close}
          />
        )}
      </BottomSheet>
    </>
  );
}

/**
 * The shrink style is shared by the name and the contact texts, which sit in a row beside icons
 * and would otherwise push them out.
 */
const styles = StyleSheet.create({
  content: { gap: spacing.sm, paddingHorizontal: spacing.md, paddingTop: spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  // Browsers keep a text as wide as its longest word without a minimum.
  shrink: { flexShrink: 1, minWidth: 0 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  counts: { flexDirection: 'row', gap: spacing.xl, paddingTop: spacing.sm },
});
