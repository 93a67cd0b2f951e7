import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFirstTexts } from '#/i18n/first-texts';
import { IconButton } from './IconButton';
import { usePageTitle } from './page-title';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, radius, spacing, webContentMaxWidth } from './tokens';

export interface ScreenHeaderProps {
  /** Also names the page in browsers. */
  title?: string;
  /** Before the title: whose screen it is. */
  picture?: ReactNode;
  /** Right after the title. */
  badge?: ReactNode;
  /** Opens whom picture, title and badge stand for. */
  onPressTitle?: () => void;
  onBack: () => void;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** As wide as the window, above something that is too; else above the content column. */
  wide?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The bar at the top of a screen. It never navigates by itself: see `goBackOr`. */
export function ScreenHeader({
  title,
  picture,
  badge,
  onPressTitle,
  onBack,
  leading,
  trailing,
  wide,
  style,
}: ScreenHeaderProps) {
  usePageTitle(title);
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useFirstTexts('common');
  const name = (
    <>
      {picture}
      <Txt weight="semibold" numberOfLines={1} style={styles.title}>
        {title}
      </Txt>
      {badge}
    </>
  );
  return (
    <View
      style={[
        styles.bar,
        { borderBottomColor: colors.border, paddingTop: insets.top + spacing.sm },
        style,
      ]}
    >
      <View style={[styles.row, !wide && styles.column]}>
        <IconButton icon="arrow-back" label={t('back')} onPress={onBack} />
        {leading}
        {title ? (
          <View role="heading" aria-level={1} style={[styles.middle, !!picture && styles.start]}>
            {onPressTitle ? (
              <Tap aria-label={title} onPress={onPressTitle} style={styles.name}>
                {name}
              </Tap>
            ) : (
              <View style={styles.name}>{name}</View>
            )}
          </View>
        ) : (
          <View style={styles.middle} />
        )}
        {trailing ?? <View style={styles.spacer} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { alignItems: 'center', paddingBottom: spacing.sm, borderBottomWidth: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    width: '100%',
    paddingHorizontal: spacing.sm,
  },
  column: { maxWidth: webContentMaxWidth },
  middle: { flex: 1, alignItems: 'center' },
  start: { alignItems: 'flex-start' },
  name: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    maxWidth: '100%',
    minHeight: minTouchTarget,
    borderRadius: radius.md,
  },
  title: { flexShrink: 1 },
  spacer: { width: minTouchTarget, height: minTouchTarget },
});
