/*
 * Shows the menu from which a Page is managed. The loaded Page gives the title and fills `Menu`,
 * while `ManageScreen` passes on the member's role. Category and role together decide what
 * appears: the category opens the shop rows, the role opens verification and deletion. Rows push
 * their route, so going back leads to the menu again; deletion alone happens on this screen, in a
 * card.
 */
import { useQuery } from '@tanstack/react-query';
import { type Href, router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import type { TextKey } from '#/i18n/text-keys';
import { Icon, type IconName } from '#/ui/Icon';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { MANAGERS, ManageScreen } from '../components/ManageScreen';
import type { PageMemberRole } from '../manage-access';
import { type Page, pageQuery } from '../page';
import { pageHasShopFeatures } from '../page-categories';
import { DeletePageCard } from './DeletePageCard';

/** The menu of all screens that manage a Page. */
export function PageManageHomeScreen() {
  const { t } = useTranslation('pages');
  const { id } = useLocalSearchParams<{ id: string }>();
  // Waits for the id from the route. Until the Page has loaded, the screen shows a general title
  // instead of its name.
  const query = useQuery({ ...pageQuery(id), enabled: Boolean(id) });
  return (
    <ManageScreen
      title={query.data?.name ?? t('manage.homeTitle')}
      onBack={() => goBackOr(pageRoute(id))}
    >
      {(_, role) => (
        <Loaded query={query}>{(page) => page && <Menu page={page} role={role} />}</Loaded>
      )}
    </ManageScreen>
  );
}

function Menu({ page, role }: { page: Page; role: PageMemberRole }) {
  const { t } = useTranslation('pages');
  // The card is mounted only while this is true, so whoever cancels and opens it again has to type
  // the name anew.
  const [isDeleting, setDeleting] = useState(false);
  const { id } = page;
  const params = { id };
  // True for the categories BOUTIQUE and MARQUE. A MEDIA Page, for example, gets none of the five
  // rows that depend on it.
  const sells = pageHasShopFeatures(page.category);
  // Holds the title's key under `manage.`, the icon and the route of each row, in the order on
  // screen. The key also identifies the row to React, so it must be unique. A row that doesn't
  // apply is `false` and is skipped when rendering. `as const` keeps the keys literal for `t`,
  // while `satisfies` checks them, the icons and the routes. The routes for plans and cart have no
  // `[id]` segment and take the Page as `pageId`.
  const rows = [
    ['editRow', 'create-outline', { pathname: '/(app)/page/[id]/manage/edit', params }],
    ['membersRow', 'people-outline', { pathname: '/(app)/page/[id]/manage/members', params }],
    ['privacyRow', 'lock-closed-outline', { pathname: '/(app)/page/[id]/manage/privacy', params }],
    ['languageRow', 'language-outline', { pathname: '/(app)/page/[id]/manage/language', params }],
    [
      'followCodeRow',
      'person-add-outline',
      { pathname: '/(app)/page/[id]/manage/follow-code', params },
    ],
    ['proSpaceRow', 'medkit-outline', { pathname: '/(app)/page/[id]/manage/pro-space', params }],
    [
      'subscriptionRow',
      'star-outline',
      { pathname: '/(app)/(billing)/plans', params: { for: 'page', pageId: id } },
    ],
    MANAGERS.includes(role) && [
      'verificationRow',
      'ribbon-outline',
      { pathname: '/(app)/page/[id]/verification', params },
    ],
    sells && [
      'productsRow',
      'cube-outline',
      { pathname: '/(app)/page/[id]/manage/products', params },
    ],
    sells && [
      'rangesRow',
      'albums-outline',
      { pathname: '/(app)/page/[id]/manage/ranges', params },
    ],
    sells && [
      'editShopRow',
      'color-palette-outline',
      { pathname: '/(app)/page/[id]/manage/edit-shop', params },
    ],
    sells && [
      'reservationsRow',
      'receipt-outline',
      { pathname: '/(app)/page/[id]/reservations', params },
    ],
    sells && [
      'promotionsRow',
      'pricetags-outline',
      { pathname: '/(app)/page/[id]/manage/promotions', params },
    ],
    ['cartsRow', 'cart-outline', { pathname: '/(app)/(marketplace)/cart', params: { pageId: id } }],
    ['viewPageRow', 'eye-outline', { pathname: '/(app)/page/[id]', params }],
  ] as const satisfies (false | readonly [TextKey<'pages', 'manage'>, IconName, Href])[];
  // Deletion stays out of `rows` because it opens a card and not a route. Only an OWNER is offered
  // it, which is narrower than the `MANAGERS` check for verification if that list holds other
  // roles.
  return (
    <>
      <View>
        {rows.map(
          (row) =>
            row && (
              <ListRow
                key={row[0]}
                icon={row[1]}
                title={t(`manage.${row[0]}`)}
                onPress={() => router.push(row[2])}
              />
            ),
        )}
      </View>
      {role === 'OWNER' && (
        <DeleteRow label={t('manage.deletePageRow')} onPress={() => setDeleting(true)} />
      )}
      {isDeleting && <DeletePageCard page={page} onClose={() => setDeleting(false)} />}
    </>
  );
}

/**
 * The border is the danger colour with two hex digits appended as its alpha: 47 is 71 of 255,
 * about 28% opaque. That works only while `colors.danger` is a six-digit hex code; a named or
 * `rgb()` colour would make the string invalid.
 */
function DeleteRow({ label, onPress }: { label: string; onPress: () => void }) {
  const colors = useColors();
  return (
    <Tap
      aria-label={label}
      onPress={onPress}
      style={[styles.delete, { borderColor: `${colors.danger}47` }]}
    >
      <Icon name="trash-outline" size={iconSize.lg} color={colors.danger} />
      <Txt color="danger">{label}</Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  delete: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: 56,
    marginTop: spacing.lg,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
