/*
 * Lays out the dashboard of the console as a header, a notice that can be closed, and rows of
 * cards. The screen finds out the name of the signed-in account and hands it to the header and the
 * profile card; the other cards get no props. Cards from `live-cards` and `sample-cards` stand
 * side by side in the same rows.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { profileQuery } from '#/features/profiles/profile';
import { localeOf } from '#/i18n/languages';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useNow } from '#/ui/use-now';
import { DASHBOARD_MAX_WIDTH, Pill, ResponsiveRow } from '../kit/dashboard-kit';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { AppealsCard, Banners, CountsError, KpiTiles, ProfileCard, QueuesCard } from './live-cards';
import {
  ActivityCard,
  CasesCard,
  GrowthCard,
  PrioritiesCard,
  RolesCard,
  SpotlightCard,
  TeamCard,
  TodayCard,
  UpcomingCard,
  WeekCard,
} from './sample-cards';

/** The console's first screen: what waits, and the ways to it. */
export function AdminDashboardScreen() {
  // Undefined without a session, which is why the id and the name below have fallbacks.
  const user = useSessionStore((state) => state.session?.user);
  // Held back until there is a user, so that no profile is asked for with the fallback id.
  const profile = useQuery({ ...profileQuery(user?.id ?? ''), enabled: !!user });
  // With `||` an empty display name gives way to the e-mail as well, which `??` would not do. The
  // e-mail also stands in while the profile loads, and the dash where there is neither.
  const name = profile.data?.display_name || user?.email || '—';
  // In each row `desktopColumns` equals the number of cards inside, so adding or taking out a card
  // calls for a new count. The tiles, the banners and the error stand between the rows.
  return (
    <AdminSidebarShell activeKey="dashboard" sidebarMode="toggle" defaultOpen>
      <ScrollView contentContainerStyle={styles.content}>
        <Header name={name} accountId={user?.id} />
        <SamplesNotice />
        <CountsError />
        <ResponsiveRow desktopColumns={3}>
          <ProfileCard name={name} />
          <CasesCard />
          <AppealsCard />
        </ResponsiveRow>
        <ResponsiveRow desktopColumns={2}>
          <TodayCard />
          <PrioritiesCard />
        </ResponsiveRow>
        <KpiTiles />
        <ResponsiveRow desktopColumns={2}>
          <WeekCard />
          <QueuesCard />
        </ResponsiveRow>
        <ResponsiveRow desktopColumns={3}>
          <GrowthCard />
          <RolesCard />
          <SpotlightCard />
        </ResponsiveRow>
        <Banners />
        <ResponsiveRow desktopColumns={3}>
          <TeamCard />
          <ActivityCard />
          <UpcomingCard />
        </ResponsiveRow>
      </ScrollView>
    </AdminSidebarShell>
  );
}

/**
 * `accountId` may be missing for want of a user; the avatar takes it as its seed, beside the name.
 */
function Header({ name, accountId }: { name: string; accountId?: string }) {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178' });
  const colors = useColors();
  // The two digits after the colour are its alpha in hex: 0D is 13 of 255, about 5 percent. This
  // needs `colors.primary` to be a hex colour of six digits; any other notation would give an
  // invalid one.
  return (
    <View style={[styles.header, { backgroundColor: `${colors.primary}0D` }]}>
      <View style={styles.greeting}>
        <Avatar name={name} seed={accountId} size={52} />
        <View style={styles.words}>
          <Pill label={t('breadcrumb')} icon="shield-outline" tone="primary" />
          <Txt size="sm" weight="bold" color="primary">
            {t('greeting', { name })}
          </Txt>
          <Txt heading={1} size="xxl" weight="bold">
            {t('title')}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {t('description')}
          </Txt>
        </View>
      </View>
      <View style={styles.aside}>
        <View>
          <DateOfToday />
        </View>
        <Button
          title={t('exportButton')}
          kind="secondary"
          icon="download-outline"
          compact
          onPress={() => {}}
        />
      </View>
    </View>
  );
}

/**
 * Kept apart from the header, so that a new date redraws this pill alone.
 */
function DateOfToday() {
  const { i18n } = useTranslation();
  // The text is made inside the hook's callback from the moment it passes in. Order and separators
  // follow the locale: the fifth of March starts with 05/03 under fr-FR and with 03/05 under
  // en-US.
  const date = useNow((now) =>
    new Date(now).toLocaleDateString(localeOf(i18n.language), {
      day: '2-digit',
      month: '2-digit',
      year: 'numeric',
    }),
  );
  return <Pill label={date} icon="calendar-outline" />;
}

/** Says which figures are real, until it is closed. */
function SamplesNotice() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.notice' });
  const colors = useColors();
  // Lives in this component only, so a closed notice is back when the screen is mounted anew.
  const [isOpen, setOpen] = useState(true);
  if (!isOpen) return null;
  // The same way of tinting as in the header: 14 in hex is 20 of 255, about 8 percent.
  return (
    <View style={[styles.notice, { backgroundColor: `${colors.info}14` }]}>
      <Icon name="information-circle-outline" size={iconSize.md} color={colors.info} />
      <Txt size="sm" style={styles.words}>
        {t('text')}
      </Txt>
      <IconButton icon="close" label={t('dismissLabel')} onPress={() => setOpen(false)} />
    </View>
  );
}

/**
 * The greeting starts from a width of 280 and grows, so on a narrow screen the date and button
 * wrap below it, and `maxWidth` keeps it from running over where there is less than 280. `words`
 * serves header and notice alike: its `flex: 1` gives the text the room left beside its
 * neighbours, where it wraps.
 */
const styles = StyleSheet.create({
  content: {
    width: '100%',
    maxWidth: DASHBOARD_MAX_WIDTH,
    alignSelf: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    paddingBottom: spacing.xl,
  },
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: radius.lg,
  },
  greeting: {
    flexDirection: 'row',
    gap: spacing.md,
    flexGrow: 1,
    flexBasis: 280,
    maxWidth: '100%',
  },
  words: { flex: 1, gap: 2 },
  aside: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: radius.md,
  },
});
