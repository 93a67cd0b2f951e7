import { Stack } from 'expo-router';

/** A stack whose screens draw their own header. */
export function PlainStack() {
  return <Stack screenOptions={{ headerShown: false }} />;
}

/** A stack whose screens come up over the one that opened them. */
export function ModalStack() {
  return <Stack screenOptions={{ headerShown: false, presentation: 'modal' }} />;
}
