/*
 * Lays out a scrolling column with a bar on top, a head of emblem or icon, title and subtitle, and
 * then the caller's content. In a narrow window the column starts at the top, over a tinted arc.
 * From `wideScreenBreakpoint` on, the arc goes and the column becomes a centred card. The arc, the
 * bar and the emblem are placed by the same constants, so their sizes have to be changed together.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFirstTexts } from '#/i18n/first-texts';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { usePageTitle } from '#/ui/page-title';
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
  /**
   * Colours both the icon and the faint tint behind it.
   */
  tone?: ColorRole;
  /** In place of the icon. */
  emblem?: ReactNode;
  title: string;
  subtitle?: string;
  /**
   * Without it an empty view takes the button's place, so that `space-between` still pushes
   * `corner` to the right.
   */
  onBack?: () => void;
  /** Stands in the top right corner. */
  corner?: ReactNode;
  children?: ReactNode;
}) {
  usePageTitle(title);
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useFirstTexts('common');
  // Follows the window: resizing it across the breakpoint switches the layout while the screen is
  // open.
  const wide = useWindowDimensions().width >= wideScreenBreakpoint;
  // Theme colours are known only while rendering, so they stand apart from the static
  // `styles.card` and are applied with it.
  const card = { backgroundColor: colors.background, borderColor: colors.border };
  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: wide ? colors.surface : colors.background }}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingTop: insets.top }]}
      >
        {!wide && (
          <View
            style={[styles.arc, { top: insets.top - ARC, backgroundColor: colors.primaryTint }]}
          />
        )}
        <View style={styles.bar}>
          {onBack ? <IconButton icon="arrow-back" label={t('back')} onPress={onBack} /> : <View />}
          {corner}
        </View>
        <View style={[styles.place, wide && styles.centered, { paddingBottom: insets.bottom }]}>
          <View style={[styles.column, wide && [styles.card, card]]}>
            <View style={styles.head}>
              {emblem}
              {icon && (
                <View
                  style={[
                    styles.badge,
                    { backgroundColor: colors.background, borderColor: colors.background },
                  ]}
                >
                  <View style={[styles.badgeTint, { backgroundColor: colors[tone] }]} />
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
        </View>
      </ScrollView>
    </KeyboardAvoidingScreen>
  );
}

/**
 * Height of the top bar. The card has the same margin below it, which balances the bar and centres
 * the card between the safe area insets.
 */
const BAR = 60;
/**
 * Space the emblem takes in the layout. The badge is drawn 76 wide (64 + 12), but its margin of -6
 * on each side brings it back to 64. Its 6-wide border in the background colour separates it from
 * the arc.
 */
const EMBLEM = 64;
/**
 * Diameter of the circle, most of which lies above the window. Its `top` is the inset minus 1300
 * and its margin is 60 + `spacing.xl` + 32, so its lowest point lies that margin below the inset:
 * past the bar and the padding of `place`, halfway down the 64-high emblem.
 */
const ARC = 1300;

/**
 * Later styles override earlier ones: `centered` takes back the top padding of `place`, and `card`
 * replaces that of `column`. `card` has to name `paddingTop` itself, because the zero in `column`
 * would otherwise win over the general `padding`.
 */
const styles = StyleSheet.create({
  content: { flexGrow: 1 },
  // The foot of a great circle, on which the emblem sits.
  arc: {
    position: 'absolute',
    alignSelf: 'center',
    width: ARC,
    height: ARC,
    marginTop: BAR + spacing.xl + EMBLEM / 2,
    borderRadius: radius.full,
    pointerEvents: 'none',
  },
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: BAR,
    paddingHorizontal: spacing.sm,
  },
  // At the top, so that the head keeps its place while the form below it grows.
  place: { flexGrow: 1, alignItems: 'center', paddingTop: spacing.xl },
  centered: { justifyContent: 'center', paddingTop: 0 },
  column: { width: '100%', maxWidth: 440, gap: spacing.md, padding: spacing.lg, paddingTop: 0 },
  card: {
    marginBottom: BAR,
    padding: spacing.xl,
    paddingTop: spacing.xl,
    borderWidth: 1,
    borderRadius: radius.xl,
    ...cardShadow,
  },
  head: { alignItems: 'center', gap: spacing.sm, marginBottom: spacing.sm },
  badge: {
    width: EMBLEM + 12,
    height: EMBLEM + 12,
    margin: -6,
    borderWidth: 6,
    borderRadius: radius.full,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  badgeTint: { ...StyleSheet.absoluteFill, opacity: 0.12 },
});
