import { useEffect, useId } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';
import { useFirstTexts } from '#/i18n/first-texts';
import { Icon } from './Icon';
import { IconButton } from './IconButton';
import { usePresence } from './motion';
import { Txt } from './Txt';
import { useColors } from './theme';
import { cardShadow, iconSize, minTouchTarget, radius, spacing } from './tokens';
import { type Tone, toneIcon } from './tones';
import { useLast } from './use-last';

interface Toast {
  text: string;
  tone: Tone;
}

const useToast = create<{ toast: Toast | null }>(() => ({ toast: null }));

export const hideToast = () => useToast.setState({ toast: null });

/** Shows a short message for a few seconds, in place of the one before. */
export function showToast(text: string, tone: Tone = 'success') {
  useToast.setState({ toast: { text, tone } });
}

/** How long a message is shown, by its length. */
const readingTime = (text: string) => 3000 + text.length * 50;

/** Where messages can show, the top one last: only that one shows them. */
const useHosts = create<{ ids: string[] }>(() => ({ ids: [] }));

/** Displays the messages of `showToast`: in the root layout, and in what covers the whole screen. */
export function ToastHost() {
  const id = useId();
  useEffect(() => {
    useHosts.setState(({ ids }) => ({ ids: [...ids, id] }));
    return () => useHosts.setState(({ ids }) => ({ ids: ids.filter((other) => other !== id) }));
  }, [id]);
  const isOnTop = useHosts(({ ids }) => ids.at(-1) === id);
  return isOnTop && <ShownToast />;
}

function ShownToast() {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useFirstTexts('common');
  const { toast } = useToast();
  const { mounted, progress } = usePresence(toast !== null);
  const last = useLast(toast);

  useEffect(() => {
    if (!toast) return;
    const timer = setTimeout(hideToast, readingTime(toast.text));
    return () => clearTimeout(timer);
  }, [toast]);

  if (!mounted || !last) return null;
  const slide = progress.interpolate({ inputRange: [0, 1], outputRange: [-16, 0] });
  return (
    <Animated.View
      role={last.tone === 'danger' ? 'alert' : 'status'}
      aria-live={last.tone === 'danger' ? 'assertive' : 'polite'}
      style={[
        styles.toast,
        {
          top: insets.top + HEADER + spacing.sm,
          backgroundColor: colors.surface,
          borderColor: colors.border,
          opacity: progress,
          transform: [{ translateY: slide }],
        },
      ]}
    >
      <View style={styles.message}>
        <Icon name={toneIcon[last.tone]} size={iconSize.md} color={colors[last.tone]} />
        <Txt size="sm" weight="medium" style={styles.text}>
          {last.text}
        </Txt>
      </View>
      <IconButton
        icon="close"
        label={t('close')}
        size={iconSize.sm}
        color="textSecondary"
        onPress={hideToast}
      />
    </Animated.View>
  );
}

/** Leaves the buttons at the top of the screen free. */
const HEADER = minTouchTarget + 2 * spacing.sm;

const styles = StyleSheet.create({
  toast: {
    position: 'absolute',
    alignSelf: 'center',
    width: '92%',
    maxWidth: 420,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: spacing.md,
    paddingVertical: spacing.xs,
    borderWidth: 1,
    borderRadius: radius.lg,
    ...cardShadow,
    // What lies below can be pressed through it, all but its own button.
    pointerEvents: 'box-none',
  },
  message: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    pointerEvents: 'none',
  },
  text: { flex: 1 },
});
