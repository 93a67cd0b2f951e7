import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { cardShadow, radius, spacing, wideScreenBreakpoint } from '#/ui/tokens';

/** The frame of the screens that lead into an account: one calm column, a card in a wide window. */
export function AuthScreen({
  icon,
  tone = 'primary',
  emblem,
  title,
  subtitle,
  onBack,
  corner,
  children,
}: {
  icon?: IconName;
  tone?: ColorRole;
  /** In place of the icon. */
  emblem?: ReactNode;
  title: string;
  subtitle?: string;
  onBack?: () => void;
  /** Stands in the top right corner. */
  corner?: ReactNode;
  children?: ReactNode;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('common');
  const wide = useWindowDimensions().width >= wideScreenBreakpoint;
  const card = { backgroundColor: colors.background, borderColor: colors.border };
  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: wide ? colors.surface : colors.background }}>
      <View style={[styles.glow, { backgroundColor: colors.primaryTint }]} />
      <View style={[styles.glow, styles.innerGlow, { backgroundColor: colors.primaryTint }]} />
      <View style={[styles.bar, { paddingTop: insets.top + spacing.sm }]}>
        {onBack ? <IconButton icon="arrow-back" label={t('back')} onPress={onBack} /> : <View />}
        {corner}
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.scroll,
          wide && styles.centered,
          { paddingBottom: insets.bottom + spacing.xl },
        ]}
      >
        <View style={[styles.column, wide && [styles.card, card]]}>
          <View style={styles.head}>
            {emblem}
            {icon && (
              <View style={[styles.badge, { backgroundColor: `${colors[tone]}1A` }]}>
                <Icon name={icon} size={30} color={colors[tone]} />
              </View>
            )}
            <Txt heading={1} size={emblem ? 'xxl' : 'xl'} weight="bold" center>
              {title}
            </Txt>
            {subtitle && (
              <Txt color="textSecondary" center>
                {subtitle}
              </Txt>
            )}
          </View>
          {children}
        </View>
      </ScrollView>
    </KeyboardAvoidingScreen>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 60,
    paddingHorizontal: spacing.sm,
  },
  // A light from above, the same on every screen of the way in.
  glow: {
    position: 'absolute',
    alignSelf: 'center',
    top: -1040,
    width: 1300,
    height: 1300,
    borderRadius: radius.full,
    pointerEvents: 'none',
  },
  innerGlow: { top: -1120 },
  // At its top, so that the head stays in its place while the form below it grows.
  scroll: { flexGrow: 1, alignItems: 'center', padding: spacing.lg },
  centered: { justifyContent: 'center' },
  column: { width: '100%', maxWidth: 440, gap: spacing.md },
  card: { padding: spacing.xl, borderWidth: 1, borderRadius: radius.xl, ...cardShadow },
  head: { alignItems: 'center', gap: spacing.sm, marginBottom: spacing.sm },
  badge: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    marginBottom: spacing.xs,
  },
});
