import type { ReactNode } from 'react';
import { type ScrollViewProps, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CenteredContainer } from './CenteredContainer';
import { KeyboardAvoidingScreen } from './KeyboardAvoidingScreen';
import { ScreenHeader, type ScreenHeaderProps } from './ScreenHeader';
import { useColors } from './theme';
import { spacing, webContentMaxWidth } from './tokens';

export interface ScreenProps extends Omit<ScreenHeaderProps, 'onBack' | 'wide' | 'style'> {
  children: ReactNode;
  /** Draws the top bar with its back button; see `goBackOr`. */
  onBack?: () => void;
  /** Stays at the bottom, above the keyboard: the screen's main button. */
  footer?: ReactNode;
  /** False for a screen that scrolls itself, such as a list: no scroll view and no padding. */
  scrollable?: boolean;
  /** For what has columns in a wide window, in place of the content column. */
  wide?: boolean;
  refreshControl?: ScrollViewProps['refreshControl'];
}

/** The frame of nearly every screen: background, top bar, content column and footer. */
export function Screen({
  children,
  onBack,
  footer,
  scrollable = true,
  wide = false,
  refreshControl,
  ...header
}: ScreenProps) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: colors.background }}>
      {onBack && <ScreenHeader {...header} wide={wide} onBack={onBack} />}
      <CenteredContainer
        scrollable={scrollable}
        wide={wide}
        keyboardShouldPersistTaps="handled"
        refreshControl={refreshControl}
        style={!onBack && { paddingTop: insets.top }}
        contentContainerStyle={[
          styles.content,
          { paddingBottom: spacing.lg + (footer ? 0 : insets.bottom) },
        ]}
      >
        {children}
      </CenteredContainer>
      {footer && (
        <View style={[styles.footer, { borderTopColor: colors.border }]}>
          <View style={[styles.footerColumn, { paddingBottom: spacing.md + insets.bottom }]}>
            {footer}
          </View>
        </View>
      )}
    </KeyboardAvoidingScreen>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.md, gap: spacing.md },
  footer: { borderTopWidth: 1, alignItems: 'center' },
  footerColumn: {
    width: '100%',
    maxWidth: webContentMaxWidth,
    paddingHorizontal: spacing.md,
    paddingTop: spacing.md,
    gap: spacing.sm,
  },
});
