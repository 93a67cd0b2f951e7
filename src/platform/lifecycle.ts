import { focusManager, onlineManager } from '@tanstack/react-query';
import { addNetworkStateListener } from 'expo-network';
import { AppState } from 'react-native';

/** Lets server state reload when the app comes to the front and when the network comes back. */
export function connectQueriesToDevice(): void {
  focusManager.setEventListener((setFocused) => {
    const listener = AppState.addEventListener('change', (state) => setFocused(state === 'active'));
    return () => listener.remove();
  });
  onlineManager.setEventListener((setOnline) => {
    const listener = addNetworkStateListener(({ isConnected }) => setOnline(isConnected !== false));
    return () => listener.remove();
  });
}

/** Refreshes tokens only in front: behind, it would cost battery and data for nothing. */
export function refreshTokensInFront(auth: {
  startAutoRefresh: () => Promise<void>;
  stopAutoRefresh: () => Promise<void>;
}): void {
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void auth.startAutoRefresh();
    else void auth.stopAutoRefresh();
  });
}
