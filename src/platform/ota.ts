import {
  checkForUpdateAsync,
  fetchUpdateAsync,
  isEnabled,
  reloadAsync,
  useUpdates,
} from 'expo-updates';

/** The platform's update service; off in builds without an update address and certificate. */
export const ota = {
  isEnabled,
  async download(): Promise<void> {
    const { isAvailable } = await checkForUpdateAsync();
    if (isAvailable) await fetchUpdateAsync();
  },
  reload: () => reloadAsync(),
  usePending: () => useUpdates().isUpdatePending,
  /** Gets the newest version without a store, where that is possible. */
  renew: undefined as (() => void) | undefined,
};
