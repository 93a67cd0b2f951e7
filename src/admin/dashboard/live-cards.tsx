/*
 * Shows the admin's profile, and cards, tiles and banners with figures counted live. Everything
 * counted reads the one `dashboardCountsQuery`, whose cache entry the components share, so they
 * show the same numbers without asking separately. Until an answer is there the figures are
 * dashes, and `CountsError` alone offers the retry. Where a card leads is asked of `useWays`,
 * while the profile comes from the session.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSessionStore } from '#/core/session';
import { Avatar } from '#/ui/Avatar';
import { formatDateTime } from '#/ui/dates';
import { QueryError } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Card, KpiTile, ListRow, ResponsiveRow, SectionHeader } from '../kit/dashboard-kit';
import { useWays } from '../shell/use-ways';
import { dashboardCountsQuery } from './dashboard';
import { countText, QuickLinkBanner } from './parts';

/**
 * Undefined while loading or after a first failure, hence the `?.` at each use. Callers must keep
 * that apart from a count of 0, which is a real answer.
 */
const useCounts = () => useQuery(dashboardCountsQuery).data;

/** Stands above the figures when they couldn't be read, and asks for them again. */
export function CountsError() {
  // Reads the same cache entry as the cards, so a retry from here also refreshes their figures.
  // When a later fetch fails, the query keeps its last data, and the error can then stand above
  // older numbers.
  const counts = useQuery(dashboardCountsQuery);
  return counts.isError ? <QueryError query={counts} /> : null;
}

function ProfileField({ label, value }: { label: string; value: string }) {
  return (
    <View>
      <Txt size="xs" color="textSecondary">
        {label}
      </Txt>
      <Txt weight="semibold">{value}</Txt>
    </View>
  );
}

export function ProfileCard({ name }: { name: string }) {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'SCREEN-178.profile' });
  // The session can be missing, so each field has to cope without a user. Of the phone number the
  // first four characters are shown, followed by a fixed row of dots that doesn't tell its length.
  // The `||` on the email also turns an empty string into a dash, which `??` would not.
  const user = useSessionStore((state) => state.session?.user);
  return (
    <Card>
      <View style={styles.person}>
        <Avatar name={name} seed={user?.id} size={56} />
        <View style={styles.words}>
          <Txt weight="bold">{name}</Txt>
          <Txt size="sm" color="textSecondary">
            {t('role')}
          </Txt>
        </View>
      </View>
      <ProfileField
        label={t('phoneLabel')}
        value={user?.phone ? `${user.phone.slice(0, 4)} •• •• •• ••` : '—'}
      />
      <ProfileField label={t('emailLabel')} value={user?.email || '—'} />
      <ProfileField
        label={t('memberSinceLabel')}
        value={formatDateTime(user?.created_at, i18n.language, 'shortDate')}
      />
    </Card>
  );
}

export function AppealsCard() {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'SCREEN-178.appeals' });
  const counts = useCounts();
  const ways = useWays();
  // Pairs a translation key with its count, in the order of display. The last two have no count to
  // read and therefore show a dash. `as const` keeps the keys as literal types instead of plain
  // strings.
  const figures = [
    ['total', counts?.week_appeals],
    ['pending', counts?.week_appeals_pending],
    ['accepted', counts?.week_appeals_accepted],
    ['rejected', counts?.week_appeals_rejected],
    ['avgDelay', undefined],
    ['resolutionRate', undefined],
  ] as const;
  // The card carries a label of its own, so its figures are repeated as one hint, for example `…
  // 12, … 3`, with the same dashes as on screen.
  const inWords = figures.map(([key, count]) => `${t(key)} ${countText(count, i18n.language)}`);
  return (
    <Card
      onPress={ways('appealsQueue')}
      accessibilityLabel={t('title')}
      accessibilityHint={inWords.join(', ')}
    >
      <SectionHeader title={t('title')} />
      <Txt size="sm" color="textSecondary">
        {t('subtitle')}
      </Txt>
      <View style={styles.figures}>
        {figures.map(([key, count]) => (
          <View key={key} style={styles.figure}>
            <Txt size="xl" weight="bold">
              {countText(count, i18n.language)}
            </Txt>
            <Txt size="sm" color="textSecondary">
              {t(key)}
            </Txt>
          </View>
        ))}
      </View>
    </Card>
  );
}

export function KpiTiles() {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'SCREEN-178.kpis' });
  const counts = useCounts();
  // These are the overall counts, unlike the `week_` ones in `AppealsCard`, so the two pending
  // figures may differ.
  const tiles = [
    ['accounts', 'people-outline', counts?.accounts],
    ['verifiedPages', 'storefront-outline', counts?.verified_pages],
    ['openReports', 'flag-outline', counts?.open_reports],
    ['pendingAppeals', 'swap-horizontal-outline', counts?.appeals_pending],
  ] as const;
  return (
    <ResponsiveRow desktopColumns={4} phoneColumns={2}>
      {tiles.map(([key, icon, count]) => {
        // Formatted once, so that the tile and its spoken label can't disagree.
        const value = countText(count, i18n.language);
        return (
          <KpiTile
            key={key}
            label={t(key)}
            icon={icon}
            value={value}
            accessibilityLabel={`${t(key)} : ${value}`}
          />
        );
      })}
    </ResponsiveRow>
  );
}

export function QueuesCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.queues' });
  const counts = useCounts();
  const ways = useWays();
  // Each row holds the translation key, the icon, the count and the place it leads to. The key is
  // used twice: plain for the title, and with `Count` added for the subtitle, where `count` also
  // lets i18next choose the plural form. A new row needs both texts.
  const queues = [
    ['moderation', 'shield-checkmark-outline', counts?.open_reports, 'moderationQueue'],
    ['appeals', 'swap-horizontal-outline', counts?.appeals_pending, 'appealsQueue'],
    ['verification', 'checkmark-done-outline', counts?.verification_pending, 'verificationQueue'],
  ] as const;
  return (
    <Card>
      <SectionHeader title={t('title')} />
      {queues.map(([key, icon, count, place]) => (
        <ListRow
          key={key}
          icon={icon}
          title={t(key)}
          subtitle={count == null ? '—' : t(`${key}Count`, { count })}
          onPress={ways(place)}
        />
      ))}
    </Card>
  );
}

export function Banners() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.banners' });
  // Compared with `== null` below, so 0 still gets its sentence and only an unknown count becomes
  // a dash.
  const pending = useCounts()?.pending_pages;
  // May be missing, and the audit banner is then left out. The pages banner has a fixed route and
  // is shown either way.
  const openAudit = useWays()('auditLog');
  return (
    <ResponsiveRow desktopColumns={2}>
      {openAudit && (
        <QuickLinkBanner
          tone="info"
          icon="document-text-outline"
          title={t('audit.title')}
          subtitle={t('audit.subtitle')}
          cta={t('audit.cta')}
          onPress={openAudit}
        />
      )}
      <QuickLinkBanner
        tone="warning"
        icon="storefront-outline"
        title={t('pages.title')}
        subtitle={pending == null ? '—' : t('pages.subtitle', { count: pending })}
        cta={t('pages.cta')}
        onPress={() => router.push('/(admin)/pages/search')}
      />
    </ResponsiveRow>
  );
}

const styles = StyleSheet.create({
  person: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  words: { flex: 1 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  // As many side by side as have room for their longest word.
  figure: { flexGrow: 1, flexBasis: '30%', minWidth: 88, paddingRight: spacing.xs },
});
