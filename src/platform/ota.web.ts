/** A page is always the newest one: reloading it is the update. */
export const ota = {
  isEnabled: false,
  download: async () => {},
  reload: async () => {},
  usePending: () => false,
  renew: () => window.location.reload(),
};
