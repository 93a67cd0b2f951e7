/*
 * Shows the time since `iso` as a short translated text, or as a numeric date when the unit comes
 * out as `date`.
 */
import { useTranslation } from 'react-i18next';
import type { StyleProp, TextStyle } from 'react-native';
import { formatNumericDate, relativeTimeFrom } from './dates';
import { Txt } from './Txt';
import { useNow } from './use-now';

/** How long ago something happened. What stands beside it gives way, as on phones. */
export function RelativeTime({ iso, style }: { iso: string; style?: StyleProp<TextStyle> }) {
  const { t, i18n } = useTranslation('common');
  // Worked out from the `now` that `useNow` hands in; a unit other than `date` names the
  // translation key, with the value as its count.
  const text = useNow((now) => {
    const { unit, value } = relativeTimeFrom(iso, now);
    return unit === 'date'
      ? formatNumericDate(iso, i18n.language)
      : t(`relativeTime.${unit}`, { count: value });
  });
  return (
    <Txt size="xs" color="textSecondary" numberOfLines={1} style={[{ flexShrink: 0 }, style]}>
      {text}
    </Txt>
  );
}
