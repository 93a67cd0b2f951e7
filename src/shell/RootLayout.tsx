/*
 * Starts the app and decides which areas can be reached. The splash screen is held from import
 * time until the session, the texts and the icon font are done; only then do the providers, the
 * update gate and the navigation mount. Areas reads the session store to open or close the sign-in
 * and app areas, and runs the guard that redirects.
 */
import './console-filter';
import './page-setup';
import { QueryClientProvider } from '@tanstack/react-query';
import { DefaultTheme, Stack, ThemeProvider } from 'expo-router';
import * as SplashScreen from 'expo-splash-screen';
import { useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { queryClient } from '#/core/query';
import { mayEnterApp, mayReadDecisions, maySignIn, useSessionStore } from '#/core/session';
import { textsReady } from '#/i18n';
import { useIconFont } from '#/platform/icon-font';
import { configureMediaBaseUrls } from '#/ui/media/stored-media';
import { screenBoundary } from '#/ui/ScreenBoundary';
import { useColors } from '#/ui/theme';
import { UiHost } from '#/ui/UiHost';
import { config } from '../config';
import { AppUpdateGate } from './AppUpdateGate';
import { useAuthGuard } from './auth-guard';
import { useSingleTaps } from './open-once';

// Runs on import, so the media addresses are set before a component renders.
configureMediaBaseUrls(config.mediaBaseUrls, config.resizesImages);
// Must come before the first render, or the splash screen could hide by itself while RootLayout
// still returns null.
SplashScreen.preventAutoHideAsync().catch(() => undefined);

/** The root component: it stays mounted while the app runs. */
export function RootLayout() {
  const init = useSessionStore((state) => state.init);
  const [isStarted, setStarted] = useState(false);
  const hasIcons = useIconFont();
  const isReady = isStarted && hasIcons;

  useEffect(() => {
    // allSettled lets the app start even if the session or the texts fail to load, but it waits
    // until both have finished one way or the other.
    void Promise.allSettled([init(), textsReady]).then(() => setStarted(true));
  }, [init]);
  useEffect(() => {
    // As an effect, this runs after the first real content is committed, so no empty screen shows
    // in between.
    if (isReady) SplashScreen.hideAsync().catch(() => undefined);
  }, [isReady]);

  if (!isReady) return null;
  // UiHost sits beside the gate, not inside it, so it stays mounted when the gate shows only the
  // required update.
  return (
    <QueryClientProvider client={queryClient}>
      <SafeAreaProvider>
        <AppUpdateGate>
          <Areas />
        </AppUpdateGate>
        <UiHost />
      </SafeAreaProvider>
    </QueryClientProvider>
  );
}

/**
 * The app area opens for either of two reasons: with mayEnter false and mayReadDecision true it is
 * reachable, while AppLayout leaves its background work off.
 */
function Areas() {
  const { background } = useColors();
  const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background } };
  const mayEnter = useSessionStore(mayEnterApp);
  const isSignInOpen = useSessionStore(maySignIn);
  const mayReadDecision = useSessionStore(mayReadDecisions);
  useAuthGuard();
  useSingleTaps();
  return (
    <ThemeProvider value={theme}>
      <Stack screenLayout={screenBoundary} screenOptions={{ headerShown: false }}>
        <Stack.Screen name="index" />
        <Stack.Screen name="(public)" />
        <Stack.Protected guard={isSignInOpen}>
          <Stack.Screen name="(auth)" />
        </Stack.Protected>
        <Stack.Protected guard={mayEnter || mayReadDecision}>
          <Stack.Screen name="(app)" />
        </Stack.Protected>
        <Stack.Screen name="(admin)" />
        <Stack.Screen name="otp" />
        <Stack.Screen name="email-reverify" />
        <Stack.Screen name="device-reverify" />
        <Stack.Screen name="auth-callback" />
        <Stack.Screen name="reset-password" />
        <Stack.Screen name="forgot-password" />
        <Stack.Screen name="account-recovery" />
      </Stack>
    </ThemeProvider>
  );
}
