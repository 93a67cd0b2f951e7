/*
 * Greets somebody by name at the bottom of the screen for a few seconds. The name comes from the
 * session store, and clearing it there is what takes the toast away.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSessionStore } from '#/core/session';
import { useFirstTexts } from '#/i18n/first-texts';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing, webContentMaxWidth } from '#/ui/tokens';

const SHOWN_MS = 3000;

export function WelcomeToast() {
  const { welcomeName: name, clearWelcome } = useSessionStore();
  const { t } = useFirstTexts('auth');
  const colors = useColors();
  const insets = useSafeAreaInsets();
  useEffect(() => {
    if (!name) return;
    // A different name restarts the time: one set 2000 ms after the first stays until 5000 ms. The
    // cleanup stops the old timer from clearing the new name early.
    const timer = setTimeout(clearWelcome, SHOWN_MS);
    return () => clearTimeout(timer);
  }, [name, clearWelcome]);
  if (!name) return null;
  return (
    <View style={[styles.place, { bottom: insets.bottom + spacing.md }]}>
      <View
        role="alert"
        aria-live="polite"
        style={[styles.toast, { backgroundColor: colors.primary }]}
      >
        <Txt color="primaryContrast" weight="semibold" center>
          {t('signin.welcomeBack', { name })}
        </Txt>
      </View>
    </View>
  );
}

/**
 * pointerEvents 'none' lets touches through to the screen beneath.
 */
const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    left: spacing.md,
    right: spacing.md,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  toast: {
    width: '100%',
    maxWidth: webContentMaxWidth,
    padding: spacing.md,
    borderRadius: radius.md,
  },
});
