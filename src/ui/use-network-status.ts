/*
 * Reads the network state once, then follows its changes until unmount.
 */
import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import { useEffect, useState } from 'react';

/** `online` is null until it is known. Only `false` means offline. */
export function useNetworkStatus(): { online: boolean | null } {
  const [online, setOnline] = useState<boolean | null>(null);
  useEffect(() => {
    let mounted = true;
    const apply = ({ isConnected, isInternetReachable }: NetworkState) => {
      // An unknown `isConnected` keeps the earlier value; an unknown `isInternetReachable` counts
      // as reachable.
      if (mounted && isConnected != null) setOnline(isConnected && isInternetReachable !== false);
    };
    // A failed read leaves `online` null until the listener reports.
    getNetworkStateAsync().then(apply, () => {});
    const subscription = addNetworkStateListener(apply);
    return () => {
      mounted = false;
      subscription.remove();
    };
  }, []);
  return { online };
}
