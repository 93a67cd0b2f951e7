/*
 * Shows a panel in a modal above a dimmed veil, mounted for as long as `usePresence` says so, not
 * just while `visible` is true. One `progress` value drives the veil's opacity, the panel's
 * opacity and its entrance, which keeps the three in step. Closing is only asked for here: a tap
 * on the veil calls `onClose`, and the owner has to turn `visible` off.
 */
import type { ReactNode } from 'react';
import {
  Animated,
  KeyboardAvoidingView,
  Modal,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';
import { layerModal, useCloseOnBrowserBack } from './layers';
import { usePresence } from './motion';
import { useColors } from './theme';
import { radius, spacing } from './tokens';
import { useReady } from './use-ready';

export interface LayerProps {
  visible: boolean;
  onClose: () => void;
  /** Names the dialog for screen readers. */
  label?: string;
  children: ReactNode;
}

/** How the panel moves as it comes, from where and to where. */
const ENTRANCE = {
  bottom: ['translateY', 320, 0],
  center: ['scale', 0.96, 1],
  left: ['translateX', -320, 0],
} as const;

/** A panel over the dimmed screen: the base of `BottomSheet`, `CenteredCard` and `Drawer`. */
export function Layer({
  visible,
  onClose,
  label,
  placement,
  offset,
  panelStyle,
  children,
}: LayerProps & {
  placement: keyof typeof ENTRANCE;
  /** How far a finger has pulled the panel down. */
  offset?: Animated.Value;
  /**
   * Comes last in the panel's style list, so it can replace the background and border, but also
   * the animated `opacity` and `transform`.
   */
  panelStyle?: StyleProp<ViewStyle> | Animated.WithAnimatedValue<ViewStyle>;
}) {
  const colors = useColors();
  const { mounted, progress } = usePresence(visible);
  useCloseOnBrowserBack(visible, onClose);
  const isReady = useReady(visible);
  // Stands below the hooks, because React needs the same hooks to run in every render, mounted or
  // not.
  if (!mounted) return null;

  const [movement, from, to] = ENTRANCE[placement];
  // The movement's name becomes the key of the transform. For `bottom`, progress 0 gives a
  // `translateY` of 320, 0.5 gives 160 and 1 gives 0. The cast names `scale` just to satisfy the
  // type of a transform: the real key may be a translation.
  const entrance = {
    [movement]: progress.interpolate({ inputRange: [0, 1], outputRange: [from, to] }),
  } as { scale: Animated.AnimatedInterpolation<number> };
  return (
    <Modal {...layerModal} aria-label={label}>
      <KeyboardAvoidingView behavior="padding" style={[styles.frame, frames[placement]]}>
        <Animated.View
          onStartShouldSetResponder={() => true}
          onResponderRelease={() => {
            // The veil claims the touches on it, so one that is released before `isReady` does
            // nothing.
            if (isReady) onClose();
          }}
          style={[styles.veil, { backgroundColor: colors.overlay, opacity: progress }]}
        />
        <Animated.View
          // Takes the focus as the layer opens, so that its name and content are read from the top.
          tabIndex={-1}
          style={[
            styles.panel,
            panels[placement],
            {
              backgroundColor: colors.background,
              borderColor: colors.border,
              opacity: progress,
              transform: offset ? [entrance, { translateY: offset }] : [entrance],
            },
            panelStyle,
          ]}
        >
          {children}
        </Animated.View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  veil: StyleSheet.absoluteFill,
  panel: { width: '100%', maxHeight: '90%' },
});

const frames = StyleSheet.create({
  bottom: { alignItems: 'center', justifyContent: 'flex-end' },
  center: { alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  left: { alignItems: 'flex-start' },
});

/**
 * These come after `styles.panel` in the style list, which is how `left` lifts the height limit of
 * 90% set there.
 */
const panels = StyleSheet.create({
  bottom: {
    borderWidth: 1,
    borderBottomWidth: 0,
    borderTopLeftRadius: radius.xl,
    borderTopRightRadius: radius.xl,
    overflow: 'hidden',
  },
  center: { borderWidth: 1, borderRadius: radius.lg, overflow: 'hidden' },
  left: { height: '100%', maxHeight: '100%', borderRightWidth: 1 },
});
