/** Push messages go to phones. */
export function usePushRegistration(_onLost: unknown) {}
