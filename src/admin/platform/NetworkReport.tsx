import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { localeOf } from '#/i18n/languages';
import type { IconName } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { breakable } from '../kit/breakable';
import { Card, KpiTile, ListRow, Pill, ResponsiveRow, SectionHeader } from '../kit/dashboard-kit';
import { figure, latestHours, type NetworkHealthReport, percent, shareOf } from './network-health';

export function NetworkReport({ report }: { report: NetworkHealthReport }) {
  const { t } = useTranslation('admin');
  const { by_colo, by_platform, top_routes, by_hour } = report;
  const requests = ({ total, stalled, avg_ms: avg }: Requests) =>
    avg == null
      ? t('networkHealth.rowSubtitleShort', { total, stalled })
      : t('networkHealth.rowSubtitle', { total, stalled, avg });
  return (
    <View style={styles.report}>
      <State report={report} />
      <Totals totals={report.totals} />
      <Group title={t('networkHealth.byColo')} hint={t('networkHealth.coloHint')}>
        {by_colo.map((row) => (
          <Row
            key={row.colo}
            icon="location-outline"
            title={row.colo === 'UNK' ? t('networkHealth.unknownColo') : row.colo}
            subtitle={`${requests(row)} · ${t('networkHealth.devices', { count: row.reporters })}`}
            requests={row}
          />
        ))}
      </Group>
      <Group title={t('networkHealth.byPlatform')}>
        {by_platform.map((row) => (
          <Row
            key={row.platform}
            icon="phone-portrait-outline"
            title={t(`networkHealth.platform.${row.platform}`)}
            subtitle={requests(row)}
            requests={row}
          />
        ))}
      </Group>
      <Group title={t('networkHealth.topRoutes')}>
        {top_routes.map((row) => (
          <Row
            key={row.route}
            icon="git-network-outline"
            title={breakable(row.route)}
            subtitle={`${requests(row)} · ${t('networkHealth.maxMs', { max: row.max_ms })}`}
            requests={row}
          />
        ))}
      </Group>
      <Group title={t('networkHealth.byHour')}>
        {latestHours(by_hour).map((row) => (
          <Hour key={row.hour} row={row} />
        ))}
      </Group>
    </View>
  );
}

interface Requests {
  total: number;
  stalled: number;
  avg_ms?: number | null;
}

function State({ report: { totals, alert_state } }: { report: NetworkHealthReport }) {
  const { t } = useTranslation('admin');
  return (
    <Card style={styles.card}>
      <View style={styles.state}>
        {alert_state?.is_down ? (
          <Pill label={t('networkHealth.status.degraded')} tone="danger" icon="close-circle" />
        ) : totals.total > 0 ? (
          <Pill label={t('networkHealth.status.normal')} tone="success" icon="checkmark-circle" />
        ) : (
          <Pill label={t('networkHealth.status.noData')} icon="help-circle-outline" />
        )}
        {alert_state?.is_down && alert_state.updated_at && (
          <>
            <Txt size="sm">{t('networkHealth.degradedSince')}</Txt>
            <RelativeTime iso={alert_state.updated_at} />
          </>
        )}
      </View>
      <Txt size="sm" color="textSecondary">
        {t('networkHealth.explain')}
      </Txt>
    </Card>
  );
}

function Totals({ totals }: { totals: NetworkHealthReport['totals'] }) {
  const { t, i18n } = useTranslation('admin');
  const { total, stalled, slow, failed, avg_ms: avg, max_ms: max, reporters } = totals;
  const tiles = [
    ['total', 'pulse-outline', figure(total, i18n.language)],
    ['stalled', 'refresh-outline', percent(stalled, total, i18n.language)],
    ['slow', 'time-outline', percent(slow, total, i18n.language)],
    ['failed', 'alert-circle-outline', figure(failed, i18n.language)],
  ] as const;
  return (
    <>
      <ResponsiveRow desktopColumns={4} tabletColumns={2}>
        {tiles.map(([key, icon, value]) => (
          <KpiTile
            key={key}
            icon={icon}
            label={t(`networkHealth.kpi.${key}`)}
            value={value}
            accessibilityLabel={`${t(`networkHealth.kpi.${key}`)} : ${value}`}
          />
        ))}
      </ResponsiveRow>
      <Txt size="sm" color="textSecondary">
        {t('networkHealth.footnote', { avg, max, reporters })}
      </Txt>
    </>
  );
}

/** Nothing where there are no rows. */
function Group({ title, hint, children }: { title: string; hint?: string; children: ReactNode[] }) {
  if (children.length === 0) return null;
  return (
    <View>
      <SectionHeader title={title} />
      <Card>{children}</Card>
      {hint && (
        <Txt size="sm" color="textSecondary" style={styles.hint}>
          {hint}
        </Txt>
      )}
    </View>
  );
}

function Row({
  requests: { total, stalled },
  ...row
}: {
  icon: IconName;
  title: string;
  subtitle: string;
  requests: Requests;
}) {
  const { i18n } = useTranslation();
  return (
    <ListRow
      {...row}
      titleLines={3}
      subtitleLines={4}
      trailing={<Txt weight="semibold">{percent(stalled, total, i18n.language)}</Txt>}
    />
  );
}

const HOUR = { day: '2-digit', month: '2-digit', hour: '2-digit', minute: '2-digit' } as const;

function Hour({ row: { hour, total, stalled } }: { row: NetworkHealthReport['by_hour'][number] }) {
  const { i18n } = useTranslation();
  const colors = useColors();
  const language = localeOf(i18n.language);
  return (
    <View style={styles.hour}>
      <Txt size="sm" style={styles.time}>
        {new Date(hour).toLocaleString(language, HOUR)}
      </Txt>
      <View style={[styles.track, { backgroundColor: colors.border }]}>
        <View
          style={[
            styles.bar,
            {
              backgroundColor: colors.primary,
              width: `${Math.min(shareOf(stalled, total), 100)}%`,
            },
          ]}
        />
      </View>
      <Txt size="sm" weight="semibold" style={styles.share}>
        {percent(stalled, total, i18n.language)}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  report: { gap: spacing.md },
  card: { gap: spacing.sm },
  state: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  hint: { marginTop: spacing.sm },
  hour: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 32 },
  time: { width: 96 },
  track: { flex: 1, height: 8, borderRadius: radius.full, overflow: 'hidden' },
  bar: { height: 8 },
  share: { width: 60, textAlign: 'right' },
});
