import { focusManager, onlineManager } from '@tanstack/react-query';
import { addNetworkStateListener } from 'expo-network';
import { onForegroundChange } from './foreground';

/** Lets server state reload when the app comes to the front and when the network comes back. */
export function connectQueriesToDevice(): void {
  focusManager.setEventListener((setFocused) => onForegroundChange(setFocused));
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
  onForegroundChange((inFront) => {
    void (inFront ? auth.startAutoRefresh() : auth.stopAutoRefresh());
  });
}
