/** Push messages go to phones. */
export function usePushRegistration() {}
