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

export interface LayerProps {
  visible: boolean;
  onClose: () => void;
  /** Names the dialog for screen readers. */
  label?: string;
  children: ReactNode;
}

/** A panel over the dimmed screen: the base of `BottomSheet` and `CenteredCard`. */
export function Layer({
  visible,
  onClose,
  label,
  placement,
  offset,
  panelStyle,
  children,
}: LayerProps & {
  placement: 'bottom' | 'center';
  /** How far a finger has pulled the panel down. */
  offset?: Animated.Value;
  panelStyle?: StyleProp<ViewStyle> | Animated.WithAnimatedValue<ViewStyle>;
}) {
  const colors = useColors();
  const { mounted, progress } = usePresence(visible);
  useCloseOnBrowserBack(visible, onClose);
  if (!mounted) return null;

  const atBottom = placement === 'bottom';
  const entrance = atBottom
    ? { translateY: progress.interpolate({ inputRange: [0, 1], outputRange: [320, 0] }) }
    : { scale: progress.interpolate({ inputRange: [0, 1], outputRange: [0.96, 1] }) };
  return (
    <Modal {...layerModal} aria-label={label}>
      <KeyboardAvoidingView
        behavior="padding"
        style={[styles.frame, atBottom ? styles.bottom : styles.center]}
      >
        <Animated.View
          onStartShouldSetResponder={() => true}
          onResponderRelease={onClose}
          style={[styles.veil, { backgroundColor: colors.overlay, opacity: progress }]}
        />
        <Animated.View
          // Takes the focus as the layer opens, so that its name and content are read from the top.
          tabIndex={-1}
          style={[
            styles.panel,
            atBottom ? styles.sheet : styles.card,
            {
              backgroundColor: colors.background,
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
  frame: { flex: 1, alignItems: 'center' },
  bottom: { justifyContent: 'flex-end' },
  center: { justifyContent: 'center', padding: spacing.lg },
  veil: StyleSheet.absoluteFill,
  panel: { width: '100%', maxHeight: '90%' },
  sheet: { borderTopLeftRadius: radius.xl, borderTopRightRadius: radius.xl, overflow: 'hidden' },
  card: { borderRadius: radius.lg, overflow: 'hidden' },
});
