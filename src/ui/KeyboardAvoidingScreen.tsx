import type { ReactNode } from 'react';
import { KeyboardAvoidingView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

/** The frame of a screen with text inputs: what stands at its bottom stays above the keyboard. */
export function KeyboardAvoidingScreen({
  children,
  style,
  keyboardVerticalOffset = 0,
}: {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  keyboardVerticalOffset?: number;
}) {
  return (
    <KeyboardAvoidingView
      role="main"
      behavior="height"
      keyboardVerticalOffset={keyboardVerticalOffset}
      style={[styles.frame, style]}
    >
      {children}
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({ frame: { flex: 1 } });
