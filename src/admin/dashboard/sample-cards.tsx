/*
 * Shows the dashboard cards whose figures are fixed samples. Numbers come from `./samples` and
 * sentences, names and weekday labels from the translations; where a card needs both, they are
 * matched by position, so the two lists must keep the same order. The cards turn them into shares
 * and totals and hand those to the charts and to `ShareLine`. Several lead to the moderation
 * queue, by the way that `useWays` gives.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { localeOf } from '#/i18n/languages';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useNow } from '#/ui/use-now';
import { Card, LegendDot, ListRow, SectionHeader } from '../kit/dashboard-kit';
import { useWays } from '../shell/use-ways';
import { BarChart, DonutChart, ProgressRing, ResponsiveLineChart } from './charts';
import { minutesAgo, percentOf, ShareLine } from './parts';
import {
  ACTIVITY_MINUTES,
  CASES,
  GROWTH,
  PRIORITIES,
  ROLES,
  TODAY,
  UPCOMING,
  WEEK,
} from './samples';

export function CasesCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.reports' });
  const colors = useColors();
  const { open, resolved, escalated, dismissed, hoursToResolve } = CASES;
  // Resolved cases as a part of all four groups: 32 of 5 + 32 + 2 + 9 = 48 gives 67. The donut
  // gets the raw counts and works out its own shares, so its arcs aren't affected by this
  // rounding.
  const percent = percentOf(resolved / (open + resolved + escalated + dismissed));
  // Names the colour by its role, which also serves as the key, so no two entries may share one.
  // The roles have to match the colours of the donut's segments below, which are listed separately
  // and begin with the resolved cases.
  const legend = [
    ['info', `${t('legend.open')} · ${open}`],
    ['success', `${t('legend.resolved')} · ${resolved}`],
    ['danger', `${t('legend.escalated')} · ${escalated}`],
    ['textSecondary', `${t('legend.dismissed')} · ${dismissed}`],
  ] as const;
  // The whole card is the button, so its hint repeats the subtitle and the legend in words.
  const openQueue = useWays()('moderationQueue');
  return (
    <Card
      onPress={openQueue}
      accessibilityLabel={t('title')}
      accessibilityHint={[t('subtitle'), ...legend.map(([, text]) => text)].join(', ')}
    >
      <SectionHeader title={t('title')} />
      <Txt size="sm" color="textSecondary">
        {t('subtitle')}
      </Txt>
      <View style={styles.chart}>
        <View role="img" aria-label={t('accessibilityLabel', { percent })}>
          <DonutChart
            size={140}
            strokeWidth={18}
            trackColor={colors.border}
            centerLabel={`${percent}%`}
            segments={[
              { value: resolved, color: colors.success },
              { value: open, color: colors.info },
              { value: escalated, color: colors.danger },
              { value: dismissed, color: colors.textSecondary },
            ]}
          />
        </View>
        <View style={styles.legend}>
          {legend.map(([color, text]) => (
            <LegendDot key={color} color={colors[color]} label={text} />
          ))}
        </View>
      </View>
      <Txt size="sm" color="textSecondary">
        {t('avgResolution', { value: hoursToResolve })}
      </Txt>
    </Card>
  );
}

function Clock() {
  // The hook for the time sits in this small component so that an update of it renders only the
  // text again, and not the card with its ring. Hour and minute have two digits each, in the form
  // of the chosen language.
  const { i18n } = useTranslation();
  const time = useNow((now) =>
    new Date(now).toLocaleTimeString(localeOf(i18n.language), {
      hour: '2-digit',
      minute: '2-digit',
    }),
  );
  return (
    <Txt size="xxl" weight="bold">
      {time}
    </Txt>
  );
}

export function TodayCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.today' });
  const colors = useColors();
  // For the texts only, 0.72 becoming 72. The ring takes the fraction itself, since it expects 0
  // to 1 and would show anything above as full.
  const percent = percentOf(TODAY.resolutionRate);
  // Without a way to the queue the button is left out, while the figures stay.
  const openQueue = useWays()('moderationQueue');
  return (
    <Card style={{ borderColor: colors.primary, backgroundColor: `${colors.primary}0D` }}>
      <View style={styles.between}>
        <View>
          <Txt heading={2} weight="bold">
            {t('title')}
          </Txt>
          <Clock />
        </View>
        <View role="img" aria-label={t('accessibilityLabel', { percent })}>
          <ProgressRing
            size={112}
            strokeWidth={12}
            progress={TODAY.resolutionRate}
            color={colors.primary}
            trackColor={colors.border}
          />
          <View style={styles.over}>
            <Txt size="lg" weight="bold">{`${percent}%`}</Txt>
          </View>
        </View>
      </View>
      <View style={styles.figures}>
        <Figure value={TODAY.open} label={t('openLabel')} />
        <View style={[styles.divider, { backgroundColor: colors.border }]} />
        <Figure value={TODAY.resolved} label={t('resolvedLabel')} />
      </View>
      {openQueue && <Button title={t('cta')} onPress={openQueue} />}
    </Card>
  );
}

/**
 * Being a `const`, this isn't defined yet where `TodayCard` is declared above. That works because
 * it is looked up on rendering, after the module has run.
 */
const Figure = ({ value, label }: { value: number; label: string }) => (
  <View style={styles.figure}>
    <Txt size="xl" weight="bold">
      {value}
    </Txt>
    <Txt size="sm" color="textSecondary">
      {label}
    </Txt>
  </View>
);

export function PrioritiesCard() {
  // The prefix stops at the screen because the card borrows `upcoming.priority` from another
  // card's texts.
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178' });
  const openQueue = useWays()('moderationQueue');
  // The same labels and counts as in the lines below, joined into the card's hint.
  const inWords = PRIORITIES.map(
    ({ priority, count }) => `${t('upcoming.priority', { value: priority })} : ${count}`,
  );
  // Each line is measured against `TODAY.open`: counts of 1, 2 and 1 out of 4 fill 25, 50 and 25
  // %. The counts add up to that number, so change the two samples together, or the lines no
  // longer make a whole.
  return (
    <Card
      onPress={openQueue}
      accessibilityLabel={t('todayPriority.title')}
      accessibilityHint={inWords.join(', ')}
    >
      <SectionHeader title={t('todayPriority.title')} />
      <Txt size="sm" color="textSecondary">
        {t('todayPriority.subtitle')}
      </Txt>
      {PRIORITIES.map(({ priority, count, tone }) => (
        <ShareLine
          key={priority}
          label={t('upcoming.priority', { value: priority })}
          value={String(count)}
          share={count / TODAY.open}
          color={tone}
        />
      ))}
    </Card>
  );
}

export function WeekCard() {
  const { t, i18n } = useTranslation('screens', { keyPrefix: 'SCREEN-178.weeklyActivity' });
  const colors = useColors();
  // With `returnObjects` the translation is a list, and the cast is not checked at run time. It
  // has to begin with Monday like `WEEK`; a day without a name gets an empty label.
  const weekdays = t('weekdays', { returnObjects: true }) as string[];
  // One sum for each day, 30 + 4 + 6 = 40 for the first. The largest, 63, sets the scale, so that
  // day's bar fills its track of 150 and the first reaches about 95. All seven add up to the 312
  // in the text.
  const totals = WEEK.map((day) => day.reduce((sum, count) => sum + count, 0));
  const total = totals.reduce((sum, count) => sum + count, 0);
  // In the order of the numbers within a day: posts, reports, reviews. The legend repeats the
  // colours by hand, so a new kind needs a shade here, a dot there and a number in each day.
  const shades = [colors.primary, colors.danger, colors.info];
  return (
    <Card>
      <SectionHeader title={t('title')} />
      <Txt size="sm" color="textSecondary">
        {t('total', { value: total.toLocaleString(i18n.language) })}
      </Txt>
      <View style={styles.bars}>
        <BarChart
          height={150}
          barWidth={26}
          maxValue={Math.max(...totals)}
          trackColor={colors.border}
          bars={WEEK.map((day, i) => ({
            label: weekdays[i] ?? '',
            segments: day.map((value, kind) => ({ value, color: shades[kind]! })),
          }))}
        />
      </View>
      <View style={styles.legendLine}>
        <LegendDot color={colors.primary} label={t('legend.posts')} />
        <LegendDot color={colors.danger} label={t('legend.reports')} />
        <LegendDot color={colors.info} label={t('legend.reviews')} />
      </View>
    </Card>
  );
}

export function GrowthCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.growth' });
  const colors = useColors();
  // Spread from edge to edge beneath the curve. Nothing ties their number to that of the points,
  // so a change in `GROWTH` may call for one in the translations. Each name is also a key and must
  // occur once.
  const months = t('months', { returnObjects: true }) as string[];
  // The area under the curve is the line's own colour with `22` added as opacity, 34 of 255 or
  // about 13 %, which needs a colour written as `#rrggbb`.
  return (
    <Card>
      <SectionHeader title={t('title')} />
      <Txt weight="bold" color="success">
        {t('trend', { value: GROWTH.trend })}
      </Txt>
      <View role="img" aria-label={t('title')}>
        <ResponsiveLineChart
          points={GROWTH.points}
          height={110}
          color={colors.primary}
          fillColor={`${colors.primary}22`}
        />
      </View>
      <View style={styles.between}>
        {months.map((month) => (
          <Txt key={month} size="xs" color="textSecondary">
            {month}
          </Txt>
        ))}
      </View>
    </Card>
  );
}

export function RolesCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.roles' });
  // The same fraction gives the text and the length of the line, 0.25 showing as `25%` and filling
  // a quarter. Each `key` in the samples must have a translation of that name.
  return (
    <Card>
      <SectionHeader
        title={t('title')}
        actionLabel={t('seeAll')}
        onActionPress={() => router.push('/(admin)/roles')}
      />
      {ROLES.map(({ key, share }) => (
        <ShareLine key={key} label={t(key)} value={`${percentOf(share)}%`} share={share} />
      ))}
      <Txt size="xs" color="textSecondary">
        {t('updatedToday')}
      </Txt>
    </Card>
  );
}

export function SpotlightCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.spotlight' });
  // Text and background swap roles here: the card is filled with the text colour and written on in
  // the background colour, so it stands out in whatever theme is set.
  const colors = useColors();
  return (
    <Card
      onPress={() => router.push('/(admin)/accounts/search')}
      accessibilityLabel={t('cta')}
      accessibilityHint={`${t('title')} : ${t('name')}, ${t('subtitle')}`}
      style={{ backgroundColor: colors.textPrimary, borderColor: colors.textPrimary }}
    >
      <Txt size="sm" weight="bold" color="background" style={styles.quiet}>
        {t('title')}
      </Txt>
      <View style={styles.person}>
        <Avatar name={t('name')} seed="spotlight-preview" size={48} />
        <View style={styles.words}>
          <Txt weight="bold" color="background" numberOfLines={2}>
            {t('name')}
          </Txt>
          <Txt size="sm" color="background" numberOfLines={2} style={styles.quiet}>
            {t('subtitle')}
          </Txt>
        </View>
      </View>
      <View style={styles.cta}>
        <Txt size="sm" weight="bold" color="background">
          {t('cta')}
        </Txt>
        <Icon name="arrow-forward" size={iconSize.sm} color={colors.background} />
      </View>
    </Card>
  );
}

export function TeamCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.team' });
  // The people come from the translations, so each language has its own list. The name is the key,
  // and two members of the same name would clash.
  const members = t('members', { returnObjects: true }) as { name: string; role: string }[];
  return (
    <Card>
      <SectionHeader
        title={t('title')}
        actionLabel={t('seeAll')}
        onActionPress={() => router.push('/(admin)/roles')}
      />
      {members.map(({ name, role }) => (
        <ListRow key={name} avatar={{ name, size: 36 }} title={name} subtitle={role} />
      ))}
    </Card>
  );
}

export function ActivityCard() {
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178.activity' });
  const colors = useColors();
  // Each sentence takes its age from `ACTIVITY_MINUTES` at the same position, the third one 1440
  // minutes or a day. A sentence beyond that list counts as happening now. The moments are worked
  // out anew on each render, so these ages are relative to the last render and not to a fixed
  // date.
  const items = t('items', { returnObjects: true }) as string[];
  return (
    <Card>
      <SectionHeader title={t('title')} />
      {items.map((sentence, i) => (
        <View key={sentence} style={styles.event}>
          <View style={[styles.dot, { backgroundColor: colors.primary }]} />
          <Txt size="sm" numberOfLines={2} style={styles.words}>
            {sentence}
          </Txt>
          <RelativeTime iso={minutesAgo(ACTIVITY_MINUTES[i] ?? 0)} />
        </View>
      ))}
    </Card>
  );
}

export function UpcomingCard() {
  // The wide prefix gives access to `roles.seeAll`, which the header reuses.
  const { t } = useTranslation('screens', { keyPrefix: 'SCREEN-178' });
  const colors = useColors();
  const items = t('upcoming.items', { returnObjects: true }) as string[];
  // Serves the header's action and each row. Without it the header's label is dropped too, so no
  // action is named that leads nowhere.
  const openQueue = useWays()('moderationQueue');
  return (
    <Card>
      <SectionHeader
        title={t('upcoming.title')}
        actionLabel={openQueue && t('roles.seeAll')}
        onActionPress={openQueue}
      />
      {items.map((title, i) => {
        // Undefined when the translations hold more titles than there are samples; the row then
        // shows its title without priority or time.
        const sample = UPCOMING[i];
        return (
          <ListRow
            key={title}
            leading={<Icon name="alert-circle-outline" size={iconSize.lg} color={colors.warning} />}
            title={title}
            titleLines={3}
            subtitle={sample && t('upcoming.priority', { value: sample.priority })}
            trailing={sample && <RelativeTime iso={minutesAgo(sample.minutes)} />}
            onPress={openQueue}
          />
        );
      })}
    </Card>
  );
}

/**
 * `over` lays the percentage across the ring, and `words` takes the room left in its row, which
 * keeps the time of an activity at the far end.
 */
const styles = StyleSheet.create({
  chart: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  legend: { flex: 1, minWidth: 140, gap: spacing.sm },
  legendLine: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  between: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  over: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
  },
  figures: { flexDirection: 'row', gap: spacing.md },
  figure: { flex: 1 },
  divider: { width: 1 },
  bars: { paddingTop: spacing.md },
  quiet: { opacity: 0.7 },
  person: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  words: { flex: 1 },
  cta: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  event: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: 40 },
  dot: { width: 4, height: 4, borderRadius: radius.full },
});
