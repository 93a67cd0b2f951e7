/*
 * Lays out the signed-in area: a spinner until the session and the identity store are loaded, then
 * the stack of screens with its overlays. Background hooks live in a component of their own, so
 * that they can be mounted and unmounted by session state without touching the stack.
 */
import { Stack } from 'expo-router';
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useIdentityStore } from '#/core/actor';
import { mayEnterApp, useSessionStore } from '#/core/session';
import { usePushRegistration } from '#/features/notifications/push-registration';
import { returnToLostPhoto } from '#/ui/media/lost-photo';
import { screenBoundary } from '#/ui/ScreenBoundary';
import { useColors } from '#/ui/theme';
import { LostTexts, showLostTexts } from './LostTexts';
import { usePageSuspensionGuard } from './page-suspension-guard';
import { usePlatformPresence } from './platform-presence';
import { useUnsentMessages } from './unsent-messages';
import { WelcomeToast } from './WelcomeToast';

/** Background work while somebody is signed in: it renders nothing. */
function SignedInEffects() {
  useUnsentMessages();
  usePageSuspensionGuard();
  // Push registration gets the function that opens the LostTexts card, which AppLayout mounts
  // below.
  usePushRegistration(showLostTexts);
  usePlatformPresence();
  useEffect(() => {
    // Runs once per mount, so again if isOpen turns false and later true. A failure is dropped.
    returnToLostPhoto().catch(() => undefined);
  }, []);
  return null;
}

export function AppLayout() {
  // Sanctioned people come here only to read the decision on them.
  const isOpen = useSessionStore(mayEnterApp);
  const isLoading = useSessionStore((state) => state.isLoading);
  const hydrated = useIdentityStore((state) => state.hydrated);
  const colors = useColors();

  // Both must be settled: a finished session with an unhydrated identity store still shows the
  // spinner, and no screen mounts.
  if (isLoading || !hydrated) {
    return (
      <View style={[styles.waiting, { backgroundColor: colors.background }]}>
        <ActivityIndicator color={colors.primary} />
      </View>
    );
  }
  return (
    <>
      <Stack screenLayout={screenBoundary} screenOptions={{ headerShown: false }}>
        <Stack.Screen name="(feed)" />
        <Stack.Screen name="(create)" />
        <Stack.Screen name="(me)" />
        <Stack.Screen name="(messages)" />
      </Stack>
      {isOpen && <SignedInEffects />}
      <WelcomeToast />
      <LostTexts />
    </>
  );
}

const styles = StyleSheet.create({
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
