/*
 * Shows presence totals for a chosen number of days, as four tiles and a footnote. The period
 * lives in local state and is part of the query key, so each period has its own entry in the
 * cache. The tabs stand outside `Loaded`, which wraps just the figures that depend on the query.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { KpiTile, ResponsiveRow, SectionHeader } from '../kit/dashboard-kit';
import { figure, PRESENCE_DAYS, type PresenceDays, presenceSummaryQuery } from './network-health';
import { PeriodTabs } from './PeriodTabs';

/**
 * Each pair is a field of the totals and its icon. The field also picks the text under
 * `platformPresence.kpi`, so a new tile needs both. `as const` keeps the names literal, which lets
 * `countOf` accept them.
 */
const TILES = [
  ['total', 'people-outline'],
  ['webOnly', 'globe-outline'],
  ['appOnly', 'phone-portrait-outline'],
  ['both', 'swap-horizontal-outline'],
] as const;

/** How many people come by the website, and how many by the app. */
export function PlatformPresenceSummary() {
  const { t, i18n } = useTranslation('admin');
  const [days, setDays] = useState<PresenceDays>(30);
  const query = useQuery(presenceSummaryQuery(days));
  return (
    <View style={styles.section}>
      <SectionHeader title={t('platformPresence.summaryTitle')} />
      <PeriodTabs
        periods={PRESENCE_DAYS}
        value={days}
        onChange={setDays}
        labelOf={(count) => t('platformPresence.period', { count })}
      />
      <Loaded query={query} failure={t('platformPresence.loadError')}>
        {(totals) => {
          // Follows the language of the interface: 1234 reads "1,234" in English. Tiles, their
          // spoken labels and the footnote all use it, so they agree.
          const countOf = (key: keyof typeof totals) => figure(totals[key], i18n.language);
          return (
            <>
              <ResponsiveRow desktopColumns={4} tabletColumns={2}>
                {TILES.map(([key, icon]) => (
                  <KpiTile
                    key={key}
                    icon={icon}
                    label={t(`platformPresence.kpi.${key}`)}
                    value={countOf(key)}
                    accessibilityLabel={`${t(`platformPresence.kpi.${key}`)} : ${countOf(key)}`}
                  />
                ))}
              </ResponsiveRow>
              <Txt size="sm" color="textSecondary">
                {t('platformPresence.footnote', {
                  web: countOf('web'),
                  android: countOf('android'),
                  ios: countOf('ios'),
                })}
              </Txt>
            </>
          );
        }}
      </Loaded>
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: spacing.sm, marginTop: spacing.md } });
