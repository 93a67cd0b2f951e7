import { Stack } from 'expo-router';
import { screenBoundary } from './ScreenBoundary';

/** A stack whose screens draw their own header. */
export function PlainStack() {
  return <Stack screenLayout={screenBoundary} screenOptions={{ headerShown: false }} />;
}

/** A stack whose screens come up over the one that opened them. */
export function ModalStack() {
  return (
    <Stack
      screenLayout={screenBoundary}
      screenOptions={{ headerShown: false, presentation: 'modal' }}
    />
  );
}
