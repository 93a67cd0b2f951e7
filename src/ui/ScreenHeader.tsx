import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { IconButton } from './IconButton';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, spacing, webContentMaxWidth } from './tokens';

/** The bar at the top of a screen. It never navigates by itself: see `goBackOr`. */
export function ScreenHeader({
  title,
  onBack,
  badge,
  leading,
  trailing,
  wide,
  style,
}: {
  title?: string;
  /** Right after the title. */
  badge?: ReactNode;
  onBack: () => void;
  leading?: ReactNode;
  trailing?: ReactNode;
  /** As wide as the window, above something that is too; else above the content column. */
  wide?: boolean;
  style?: StyleProp<ViewStyle>;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('common');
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
        <View style={[styles.middle, !!leading && styles.besideLeading]}>
          <Txt heading={1} weight="semibold" center numberOfLines={1} style={styles.title}>
            {title}
          </Txt>
          {badge}
        </View>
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
  middle: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
  },
  besideLeading: { marginLeft: spacing.sm },
  title: { flexShrink: 1 },
  spacer: { width: minTouchTarget, height: minTouchTarget },
});
