/*
 * Lets the user choose a start and an end day, by preset chips or in a calendar that opens in a
 * card. The range lives with the caller as string day keys: every chip, the clear button and the
 * month grid report through `onChange`, and the new `value` comes back to be shown. The picker
 * itself remembers only whether the card is open, and `Calendar` only which month it shows. Keys
 * become `Date` objects just for display and for reckoning.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from './Button';
import { CenteredCard } from './CenteredCard';
import { Chip } from './Chip';
import {
  type DateRange,
  type DateRangePreset,
  dateOfKey,
  localDateKey,
  NO_DATES,
  presetRange,
} from './date-range';
import { formatNumericDate } from './dates';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { MonthGrid } from './parts/MonthGrid';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { iconSize, radius, spacing } from './tokens';
import { useNow } from './use-now';

/** A range of calendar days: by presets, or drawn over a calendar. `onChange` is called with every change. */
export function DateRangePicker({
  value,
  onChange,
  presets = [],
  presetDirection = 'forward',
}: {
  /**
   * A start without an end is valid and shown as open-ended. Without a start the field shows its
   * placeholder, whatever `end` holds.
   */
  value: DateRange;
  /**
   * Called while the card is still open, so closing it neither commits nor reverts anything.
   */
  onChange: (range: DateRange) => void;
  /**
   * The label is also the React key, so labels must differ.
   */
  presets?: DateRangePreset[];
  /** Whether presets begin or end today. */
  presetDirection?: 'forward' | 'backward';
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation('common');
  const [isOpen, setOpen] = useState(false);
  const dayText = (key: string) => formatNumericDate(dateOfKey(key), i18n.language);
  const { start, end } = value;
  // Today as a day key in local time. Presets are counted from it, not from an exact moment.
  const today = useNow((now) => localDateKey(new Date(now)));
  return (
    <View style={styles.picker}>
      {presets.length > 0 && (
        <View style={styles.presets}>
          {presets.map(({ label, days }) => {
            // Built anew on each render, so the chip compares the two keys rather than the object.
            // A range drawn by hand that equals a preset therefore marks its chip as well.
            const range = presetRange(days, presetDirection, dateOfKey(today));
            return (
              <Chip
                key={label}
                label={label}
                selected={start === range.start && end === range.end}
                onPress={() => onChange(range)}
              />
            );
          })}
        </View>
      )}
      <View style={[styles.field, { borderColor: colors.border, backgroundColor: colors.surface }]}>
        <Tap
          aria-label={t('dateRangePicker.openLabel')}
          onPress={() => setOpen(true)}
          style={styles.open}
        >
          <Icon name="calendar-outline" size={iconSize.md} color={colors.textSecondary} />
          <Txt numberOfLines={1} color={start ? 'textPrimary' : 'textSecondary'}>
            {start
              ? [
                  dayText(start),
                  t('dateRangePicker.rangeSeparator'),
                  end ? dayText(end) : t('dateRangePicker.noEndLabel'),
                ].join(' ')
              : t('dateRangePicker.placeholder')}
          </Txt>
        </Tap>
        {start && (
          <IconButton
            icon="close"
            size={iconSize.md}
            color="textSecondary"
            label={t('dateRangePicker.clearLabel')}
            onPress={() => onChange(NO_DATES)}
          />
        )}
      </View>
      <CenteredCard
        visible={isOpen}
        onClose={() => setOpen(false)}
        label={t('dateRangePicker.openLabel')}
      >
        <Calendar value={value} onChange={onChange} />
        <Button title={t('dateRangePicker.confirmLabel')} onPress={() => setOpen(false)} />
      </CenteredCard>
    </View>
  );
}

/**
 * For languages that write months and weekdays in lower case: French "janvier 2024" becomes
 * "Janvier 2024". An empty text stays empty.
 */
const capitalised = (text: string) => text.charAt(0).toLocaleUpperCase() + text.slice(1);

/** Opens on the month in which the range begins. */
function Calendar({ value, onChange }: { value: DateRange; onChange: (range: DateRange) => void }) {
  const { t, i18n } = useTranslation('common');
  // The initialiser runs once per mount, so choosing days later doesn't turn the page under the
  // user's finger. Without a start it opens on the current month.
  const [month, setMonth] = useState(() => {
    const first = value.start ? dateOfKey(value.start) : new Date();
    // Pinned to the first of the month, which `turn` relies on: adding a month to 31 January would
    // overflow into March.
    return new Date(first.getFullYear(), first.getMonth(), 1);
  });
  // `Date` carries over the year by itself: December is month 11, and month 12 becomes January of
  // the next year. Likewise -1 becomes December of the year before.
  const turn = (months: number) =>
    setMonth(new Date(month.getFullYear(), month.getMonth() + months, 1));
  // Follows the language chosen in the app, which may differ from the device's.
  const title = month.toLocaleDateString(i18n.language, { month: 'long', year: 'numeric' });
  return (
    <View>
      <View style={styles.month}>
        <IconButton
          icon="chevron-back"
          label={t('dateRangePicker.previousMonthLabel')}
          onPress={() => turn(-1)}
        />
        <Txt weight="semibold" aria-live="polite">
          {capitalised(title)}
        </Txt>
        <IconButton
          icon="chevron-forward"
          label={t('dateRangePicker.nextMonthLabel')}
          onPress={() => turn(1)}
        />
      </View>
      <View aria-hidden style={styles.weekdays}>
        {Array.from({ length: 7 }, (_, i) => {
          // The first of January 2024 was a Monday.
          const name = new Date(2024, 0, i + 1).toLocaleDateString(i18n.language, {
            weekday: 'short',
          });
          // `i` runs from 0 to 6, giving 1 to 7 January, so the names go from Monday to Sunday.
          // They line up with the days only as long as `MonthGrid` begins its weeks on Monday too.
          return (
            <Txt key={name} size="xs" color="textSecondary" center style={styles.weekday}>
              {capitalised(name)}
            </Txt>
          );
        })}
      </View>
      <MonthGrid month={month} value={value} onChange={onChange} />
    </View>
  );
}

/**
 * `open` is 46 high because the field's border adds 1 above and 1 below, which makes the field's
 * 48. `weekday` shares the width equally, giving seven columns whatever the length of the names.
 */
const styles = StyleSheet.create({
  picker: { gap: spacing.sm },
  presets: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.sm },
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  open: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 46,
    paddingHorizontal: 12,
  },
  month: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  weekdays: { flexDirection: 'row', paddingBottom: spacing.xs },
  weekday: { flex: 1 },
});
